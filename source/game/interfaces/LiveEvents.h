#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"

namespace brisklane {

enum class ItemsTypes;
struct LivesInvertoryItemInfo;

class CurrentArea : public engine::ServiceInterface<CurrentArea> {
public:
    virtual std::string Name() { return {}; }
    virtual int Index() { return 0; }
};

class PowerRush : public engine::ServiceInterface<PowerRush> {
public:
    virtual bool UpdateRound() { return false; }
    // Returns the power-ups that the player's tier adds to a new level.
    virtual std::vector<ItemsTypes> PowerupsForLevel() { return {}; }
    // The player's tier from 1 to 3, or 0 if the player has none or there is no event. Starting a level resets it to 0.
    // Winning the level gives the next tier.
    virtual int CurrentTier() { return 0; }
    virtual void DecreaseTier() {}
    virtual void ChangeTier(int /*tier*/) {}
    void IncreaseTier() { ChangeTier(CurrentTier() + 1); }
    // True if the event started during the current level. Such a level doesn't count.
    virtual bool HasStartedInBetweenLevel() { return false; }
};

class StarTournament : public engine::ServiceInterface<StarTournament> {
public:
    virtual std::optional<std::string> Id() { return {}; }
    virtual void LevelStarted() {}
    virtual void PostScore(int /*stars*/) {}
};

class League : public engine::ServiceInterface<League> {
public:
    // True if the player has reached the level that unlocks the league.
    virtual bool IsActive() { return false; }
    // Returns the number of the level file for a stage of the player's league.
    virtual int LevelOfStage(int stage) { return stage; }
    virtual void PostScore(int /*stars*/) {}
};

class Leaderboard : public engine::ServiceInterface<Leaderboard> {
public:
    // Sends the player's new totals.
    virtual void PostScore() {}
};

struct TeamInfo {
    std::string Name;
    std::string Badge;
    std::string Type;
    int Members = 0;
};

class Team : public engine::ServiceInterface<Team> {
public:
    virtual std::optional<std::string> GiftBoxEventId() { return {}; }
    // True if the player has a team, even if it hasn't been loaded yet.
    virtual bool IsMember() { return false; }
    // Opens the team's screen, or the search for a team if the player has none.
    virtual void Visit() {}
    // Requests the player's team and the lives that it has sent.
    virtual engine::Task<> Fetch() { return engine::FinishedTask(); }
    // Claims a life from a teammate. Passes `true` to `answer` if the server has granted it. Add the life in `answer`:
    // then it is saved together with the end of the claim.
    virtual void ClaimLife(const LivesInvertoryItemInfo& /*gift*/, std::function<void(bool claimed)> answer) {
        answer(false);
    }
    // Reloads the team and its feed when they are next shown.
    virtual void Reset() {}
};

// An event in which teams fill a chest with stars.
class TeamChest : public engine::ServiceInterface<TeamChest> {
public:
    virtual std::optional<std::string> Id() { return {}; }
    virtual void PostScore(int /*stars*/) {}
};

// The attribution SDK, which finds out which ads bring new players.
class Attribution : public engine::ServiceInterface<Attribution> {
public:
    virtual void TrackEvent(const std::string& /*eventName*/) {}
};

}  // namespace brisklane
