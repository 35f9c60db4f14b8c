#pragma once

#include "server/framework/Router.h"

namespace server {

// Serves campaigns for the publisher's games: "campaigns/campaigns.json" in the content, with images from the
// folder "media" and videos from "videos".
class Campaigns {
public:
    explicit Campaigns(Router& router);
};

}  // namespace server
