// Facts and deeds of the live events and of the rooms for playing together.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ServiceInterface.h"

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
    // What the player's tier brings to the level that begins.
    virtual std::vector<ItemsTypes> PowerupsForLevel() { return {}; }
    // The player's tier, 1 to 3; 0 for none, and without an event. A level that begins takes it, a win gives the next.
    virtual int CurrentTier() { return 0; }
    virtual void DecreaseTier() {}
    virtual void ChangeTier(int /*tier*/) {}
    void IncreaseTier() { ChangeTier(CurrentTier() + 1); }
    // The event started while a level was played, which then counts for nothing.
    virtual bool HasStartedInBetweenLevel() { return false; }
};

class StarTournament : public engine::ServiceInterface<StarTournament> {
public:
    virtual std::optional<std::string> Id() { return {}; }
    virtual void PostScore(int /*stars*/) {}
};

class League : public engine::ServiceInterface<League> {
public:
    // Whether the player has come far enough for the league.
    virtual bool IsActive() { return false; }
    // The level text that a stage of the player's league plays.
    virtual int LevelOfStage(int stage) { return stage; }
    virtual void PostScore(int /*stars*/) {}
};

class Leaderboard : public engine::ServiceInterface<Leaderboard> {
public:
    // Sends the player's totals, which have grown.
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
    virtual std::optional<TeamInfo> MyTeam() { return {}; }
    // Opens the team's screen, or the one to find a team.
    virtual void Visit() {}
    // Asks for the player's team and the lives that it gave; answers in any case.
    virtual void Fetch(std::function<void()> answered) { answered(); }
    // Asks for a life that a team mate gave, and answers whether it was granted.
    virtual void ClaimLife(const LivesInvertoryItemInfo& /*gift*/, std::function<void(bool claimed)> answer) {
        answer(false);
    }
    // The texts of the team and its feed are fetched anew when they are next shown.
    virtual void Reset() {}
};

// An event in which a team fills a chest with its stars.
class TeamChest : public engine::ServiceInterface<TeamChest> {
public:
    struct Event {
        std::string Id;
        bool IsTargetAchieved = false;
    };
    // None while none runs.
    virtual std::optional<Event> Running() { return {}; }
    // `counted` is called once they are, and never when they are lost on the way.
    virtual void SendStars(int /*stars*/, std::function<void()> /*counted*/) {}
};

// Whoever pays for new players.
class Attribution : public engine::ServiceInterface<Attribution> {
public:
    virtual void TrackEvent(const std::string& /*eventName*/) {}
};

}  // namespace brisklane
