#pragma once

#include "server/framework/Router.h"

namespace server {

// What the game shows of the maker's other games: "services/campaigns.json" of the content, with pictures of its folder
// "media" and films of "films".
class Campaigns {
public:
    explicit Campaigns(Router& router);
};

}  // namespace server
