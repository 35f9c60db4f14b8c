#pragma once

#include "services/frame/Router.h"

namespace services {

// What the game shows of the maker's other games: "services/campaigns.json" of the content, with pictures of its folder
// "media" and films of "films".
class Campaigns {
public:
    explicit Campaigns(Router& router);
};

}  // namespace services
