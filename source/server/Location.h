#pragma once

#include <string>

#include "server/framework/Router.h"

namespace server {

// Returns which privacy laws apply to a player. The location is simulated: it is the last `SetRegion`.
class Location {
public:
    explicit Location(Router& router);
    // A country such as "DE", or empty for a country without such laws.
    void SetRegion(std::string country);

private:
    std::mutex lock;
    std::string region;
};

}  // namespace server
