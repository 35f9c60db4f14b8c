#pragma once

#include "services/social/Teams.h"

namespace services {

// Who has bought the season's premium pass: the name is shown in gold, and the team gets a gift for it.
class SeasonPasses {
public:
    SeasonPasses(Store& store, Router& router, Teams& teams, const World& world);

private:
    // Lets the buyers' teams have their gifts for the purchases that the condition lets in.
    void Give(const std::string& condition, const std::vector<Value>& values);
    Value::List GiftsFor(const std::string& player, const std::string& team) const;

    Store& store;
    const World& world;
};

}  // namespace services
