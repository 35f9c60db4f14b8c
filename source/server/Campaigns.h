#pragma once

#include "server/framework/Router.h"

namespace server {

// Serves campaigns for the publisher's other games: "services/campaigns.json" in the content, with images from the
// folder "media" and videos from "films".
class Campaigns {
public:
    explicit Campaigns(Router& router);
};

}  // namespace server
