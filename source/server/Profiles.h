#pragma once

#include "server/Accounts.h"

namespace server {

class Profiles {
public:
    // While `isDiskFull(1)` returns true, players can only replace a saved game that they already have. While
    // `isDiskFull(0.5)` returns true, guests can't do that either, because strangers can be any number of guests.
    Profiles(Database& database, Router& router, Accounts& accounts, std::function<bool(double reserves)> isDiskFull);
};

}  // namespace server
