#pragma once

#include <string>

#include "server/social/Teams.h"

namespace server {

// Returns the start of the running league, which is also that of the team chest.
std::int64_t LeagueStart();

// A weekly contest in which groups of players compete for stars. The game has two: the league and the star tournament.
// Players stay in a contest until their game ends it, however long that takes.
class Contest {
public:
    // `weekBegins` is the number of seconds from Thursday, 1970-01-01 00:00 UTC, to the start of the first contest.
    // On average, simulated players win `rivalPercent` of the stars that the real ones of their group won lately.
    Contest(std::string name, std::int64_t weekBegins, int rivalPercent, Database& database,
            SimulatedPlayers& simulation);

    struct Window {
        std::int64_t start;
        std::int64_t end;
        bool joined;
    };
    // Returns the oldest contest that the player has joined and not ended, otherwise the running one.
    Window WindowOf(const std::string& player) const;
    // Returns the player's group, sorted by stars, or null if the player hasn't joined.
    Value Standings(const std::string& player) const;
    // Adds stars. The first post joins the contest. Throws if the stars were won after the end.
    void Post(const std::string& player, const Fields& body);
    void End(const std::string& player);

private:
    std::optional<Fields> FindEntry(const std::string& player) const;
    // Returns a group of players who have won about as many stars lately.
    std::int64_t FindGroup(const std::string& player, std::int64_t start);
    // Returns the average of the player's last contests.
    std::int64_t StarsLately(const std::string& player) const;

    const std::string name;
    const std::int64_t weekBegins;
    const int rivalPercent;
    Database& database;
    SimulatedPlayers& simulation;
};

class Contests {
public:
    Contests(Database& database, Router& router, Teams& teams, SimulatedPlayers& simulation);

private:
    Contest league;
    Contest tournament;
};

}  // namespace server
