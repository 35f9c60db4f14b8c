#pragma once

#include "server/social/Teams.h"

namespace server {

// Lets members of a team ask each other for lives and send them. Simulated members do both, too.
class Gifts {
public:
    Gifts(Database& database, Router& router, Teams& teams, SimulatedPlayers& simulation);

private:
    Response RequestLives(const Request& request);
    Response Help(const Request& request);
    Response Claim(const Request& request);
    Value::Map Describe(const std::string& player, const std::string& team);
    // Returns the open request of `requester` as `reader` sees it, or `nullopt`.
    std::optional<Value::Map> DescribeRequest(const std::string& requester, const std::string& reader) const;
    std::int64_t HelpsInThisHour(const std::string& player) const;

    void CatchUp(const std::string& team);
    void SendFromRivals(const Fields& request, const std::string& team, std::int64_t now);

    Database& database;
    const Teams& teams;
    const SimulatedPlayers& simulation;
};

}  // namespace server
