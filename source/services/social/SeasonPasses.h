#pragma once

#include "services/social/Teams.h"

namespace services {

// Who has bought the season's premium pass: the name is shown in gold, and the team gets a gift for it.
class SeasonPasses {
public:
    SeasonPasses(Store& store, Router& router, Teams& teams, const World& world);

private:
    // Lets the buyer's team have its gifts.
    void Give(const std::string& purchase);
    Value::List GiftsFor(const std::string& player, const std::string& team) const;

    Store& store;
    const World& world;
};

}  // namespace services
