#pragma once

#include "server/framework/Router.h"

namespace server {

class Profiles {
public:
    Profiles(Database& database, Router& router);
};

}  // namespace server
