#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "server/Accounts.h"
#include "server/simulation/SimulatedPlayers.h"

namespace server {

constexpr Reason noTeam{404, "no such team"};

class Teams {
public:
    Teams(Database& database, Router& router, Accounts& accounts, SimulatedPlayers& simulation);

    // Returns the id of the player's team, or an empty string.
    std::string TeamOf(const std::string& player) const;

    // Called before a player reads data of a team.
    std::vector<std::function<void(const std::string& team)>> beforeRead;
    // Called to add fields to the reply to `GET /v1.0/teams/user`. `team` is empty for a player without a team.
    std::vector<std::function<void(const std::string& player, const std::string& team, Value::Map& response)>>
        extendOwnTeam;
    // Called when a player continues with the progress of a former account.
    std::vector<std::function<void(const std::string& player, const std::string& former)>> onAccountReplaced;

private:
    Response Create(const Request& request);
    Response Edit(const Request& request);
    Response Join(const Request& request);
    Response Apply(const Request& request);
    Response Applications(const Request& request) const;
    Response Respond(const Request& request);
    Response LeaveByChoice(const Request& request);
    Response Kick(const Request& request);
    Response ReplaceAccount(const Request& request);
    Response Own(const Request& request) const;
    Response Show(const Request& request) const;
    Response Page(const Request& request) const;
    Response Search(const Request& request) const;

    void NotifyBeforeRead(const std::string& team) const;
    Value::Map Describe(const std::string& team) const;
    Value::List Members(const std::string& team) const;
    std::int64_t LevelOf(const std::string& player) const;
    // Returns the `player` who leads the team, or `nullopt` if there is no such team.
    std::optional<Fields> FindOwner(const std::string& team) const;
    bool IsOwner(const std::string& player, const std::string& team) const;
    bool IsOwnerAway(const std::string& team) const;  // true if nobody can ask the owner, such as a simulated one
    void RequireOwner(const std::string& player, const std::string& team) const;
    // Throws if the team can't take the player. Players who are in a team can only change to an open one. Returns the
    // row of the team.
    Fields CheckCanJoin(const std::string& player, const std::string& team) const;
    void Enter(const std::string& player, const std::string& team, std::int64_t when);
    // Stores a request to join a closed team. Returns false if the player has already sent one.
    bool AddApplication(const std::string& player, const std::string& team, std::int64_t when);
    void Leave(const std::string& player);
    // If the team is full, a simulated member leaves, or else the newest one who has been away for long.
    void MakeRoom(const std::string& team);
    // The player continues with the progress of the former account, so everything that belongs to it follows.
    void MoveProgress(const std::string& former, const std::string& player);

    // Simulates what has happened since the last request: owners reply to the player's applications, and the team that
    // the request is about gets members or loses one.
    void CatchUp(const Request& request);
    // Accepts a player after ten minutes if the team's owner is simulated or away, and if there is a place.
    void AcceptApplications(const std::string& applicant);
    // Newcomers join an open team, and ask to join a closed one.
    void SendNewcomers(const Fields& team);

    Database& database;
    Accounts& accounts;
    SimulatedPlayers& simulation;
};

}  // namespace server
