#pragma once

#include <string>

#include "server/simulation/SimulatedPlayers.h"

namespace server {

// A week in which groups of players win stars against each other. The game has two: the league and the star tournament.
// Who has joined one stays in it until the game ends it, however long that takes.
class Contest {
public:
    // The week begins so long after Thursday, 1970-01-01 00:00 UTC, and a multiple of weeks.
    Contest(std::string name, std::int64_t weekBegins, Database& database, SimulatedPlayers& world);

    struct Window {
        std::int64_t start;
        std::int64_t end;
        bool joined;
    };
    // What concerns the player: the oldest contest that is joined and not ended, else the one that runs.
    Window WindowOf(const std::string& player) const;
    // The player's group, the best first; none without one.
    Value Standings(const std::string& player) const;
    // The first post joins the contest, too. Refuses stars that were won after the end.
    void Post(const std::string& player, const Fields& body);
    void End(const std::string& player);

private:
    std::optional<Fields> Seat(const std::string& player) const;
    std::int64_t FreeGroup(std::int64_t start) const;

    const std::string name;
    const std::int64_t weekBegins;
    Database& database;
    SimulatedPlayers& world;
};

// The paths by which the game reaches them.
class Contests {
public:
    Contests(Database& database, Router& router, SimulatedPlayers& world);

private:
    Contest league;
    Contest tournament;
};

}  // namespace server
