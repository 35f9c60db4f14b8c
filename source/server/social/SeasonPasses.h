#pragma once

#include "server/social/Teams.h"

namespace server {

// Records who has bought the season pass. The game shows the buyers' names in gold, and their teammates get a gift.
class SeasonPasses {
public:
    SeasonPasses(Database& database, Router& router, Teams& teams, const SimulatedPlayers& simulation);

private:
    // Gives a gift to each teammate of the buyer.
    void Give(const std::string& purchase);
    // Returns this season's gifts.
    Value::List GiftsFor(const std::string& player) const;

    Database& database;
    const SimulatedPlayers& simulation;
};

}  // namespace server
