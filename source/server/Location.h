#pragma once

#include <string>

#include "server/framework/Router.h"

namespace server {

// Tells a game in which region of the law its player is. Here that is whatever it was told last.
class Location {
public:
    explicit Location(Router& router);
    // A country such as "DE"; empty for none that matters.
    void SetRegion(std::string country);

private:
    std::mutex lock;
    std::string region;
};

}  // namespace server
