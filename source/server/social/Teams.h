#pragma once

#include <functional>
#include <string>
#include <vector>

#include "server/Accounts.h"
#include "server/simulation/SimulatedPlayers.h"

namespace server {

// Who plays with whom: founding, joining and leaving a team, and what its owner decides.
class Teams {
public:
    Teams(Database& database, Router& router, Accounts& accounts, SimulatedPlayers& world);

    // Empty for a player without one.
    std::string TeamOf(const std::string& player) const;

    // Told before a player looks at a team.
    std::vector<std::function<void(const std::string& team)>> lookedAt;
    // Asked for what else the game reads beside a player's own team.
    std::vector<std::function<void(const std::string& player, const std::string& team, Value::Map& answer)>> ownTeam;
    // Told when a player goes on with the progress of a former account.
    std::vector<std::function<void(const std::string& player, const std::string& former)>> replaced;

private:
    Response Create(const Request& request);
    Response Edit(const Request& request);
    Response Join(const Request& request);
    Response Apply(const Request& request);
    Response Applications(const Request& request) const;
    Response Respond(const Request& request);
    Response LeaveByChoice(const Request& request);
    Response Kick(const Request& request);
    Response Replace(const Request& request);
    Response Own(const Request& request) const;
    Response Show(const Request& request) const;
    Response Page(const Request& request) const;
    Response Search(const Request& request) const;

    void Look(const std::string& team) const;
    Value::Map Describe(const std::string& team) const;
    Value::List Members(const std::string& team) const;
    void RequireOwner(const std::string& player, const std::string& team) const;
    // Refuses a player whom the team does not take. Whoever is in another one can change to open teams only.
    Fields RequireRoom(const std::string& player, const std::string& team) const;
    void Enter(const std::string& player, const std::string& team, std::int64_t when);
    void Leave(const std::string& player);

    // What has happened meanwhile to who asks and to the team that is asked for.
    void CatchUp(const Request& request);
    // Simulated owners let everybody in, after a while.
    void AnswerApplications(const std::string& applicant, std::int64_t now);
    // Simulated players find the teams of real ones.
    void SendNewcomers(const Fields& team, std::int64_t now);

    Database& database;
    Accounts& accounts;
    SimulatedPlayers& world;
};

}  // namespace server
