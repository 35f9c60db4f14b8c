#pragma once

#include "server/social/Teams.h"

namespace server {

// Each week, the members of a team fill a chest with stars. Once it is full, every member can open it.
//
// Simulated members together win half of them.
class TeamChests {
public:
    TeamChests(Database& database, Router& router, Teams& teams);

private:
    Response Post(const Request& request);
    // Returns the chests that the player can see, this week's last. `team` is empty for a player without a team.
    Value::List ChestsOf(const std::string& player, const std::string& team);
    // Only lists members and the reader, because any number of strangers can win a star and leave.
    Value::Map Describe(const Fields& chest, const std::string& reader) const;

    std::optional<Fields> Find(const std::string& team, std::int64_t start) const;
    // Returns the team's chest of this week. Its target follows the members of the team until it is full.
    Fields FindOrStart(const std::string& team);
    // Adds the stars that simulated members have won since the last call.
    void CatchUp(const Fields& chest);
    void AddStars(const Fields& chest, const std::string& player, std::int64_t stars);

    Database& database;
    const Teams& teams;
};

}  // namespace server
