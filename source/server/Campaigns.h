#pragma once

#include <map>
#include <string>

#include "server/framework/Router.h"

namespace server {

// Serves campaigns for the publisher's games: "campaigns/campaigns.json" in the content, with images from the
// folder "media" and videos from "videos".
class Campaigns {
public:
    explicit Campaigns(Router& router);

private:
    // Returns the path at which games download an image or video.
    const std::string& PathOf(const std::string& name);

    std::map<std::string, std::string> paths;  // by name. Needs no lock, because POST requests run one at a time
};

}  // namespace server
