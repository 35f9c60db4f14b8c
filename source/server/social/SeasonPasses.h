#pragma once

#include "server/social/Teams.h"

namespace server {

// Who has bought the season's premium pass: the name is shown in gold, and the team gets a gift for it.
class SeasonPasses {
public:
    SeasonPasses(Database& database, Router& router, Teams& teams, const SimulatedPlayers& world);

private:
    // Lets the buyer's team have its gifts.
    void Give(const std::string& purchase);
    Value::List GiftsFor(const std::string& player, const std::string& team) const;

    Database& database;
    const SimulatedPlayers& world;
};

}  // namespace server
