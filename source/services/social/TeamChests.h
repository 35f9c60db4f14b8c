#pragma once

#include "services/social/Teams.h"

namespace services {

// Every week each team has a chest that opens once its members have won enough stars together. It then stays for a day
// behind the end, for those who come late.
class TeamChests {
public:
    TeamChests(Store& store, Router& router, const Teams& teams);

private:
    Answer Describe(const Request& request);
    Answer AddStars(const Request& request);
    // Fixed when the first member looks.
    std::int64_t Target(const std::string& team, std::int64_t start);
    // Simulated members win theirs while nobody looks.
    void CatchUp(const std::string& team, std::int64_t start);

    Store& store;
    const Teams& teams;
};

}  // namespace services
