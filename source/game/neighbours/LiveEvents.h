// Facts and deeds of the live events and of the rooms for playing together.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Neighbour.h"
#include "game/BoardKinds.h"

namespace brisklane {

struct LivesInvertoryItemInfo;

class CurrentArea : public engine::Neighbour<CurrentArea> {
public:
    virtual std::string Name() { return {}; }
    virtual int Index() { return 0; }
};

class PowerRush : public engine::Neighbour<PowerRush> {
public:
    virtual bool IsRunning() { return false; }
    // What the player's tier brings to the level that begins.
    virtual std::vector<ItemsTypes> PowerupsForLevel() { return {}; }
    // 1 to 3; 0 without one, or while no event runs. A level that begins takes it, and a win gives back the next one.
    virtual int CurrentTier() { return 0; }
    virtual void DecreaseTier() {}
    virtual void ChangeTier(int /*tier*/) {}
    // The event started while a level was played, which then counts for nothing.
    virtual bool HasStartedInBetweenLevel() { return false; }
};

class StarTournament : public engine::Neighbour<StarTournament> {
public:
    virtual std::optional<std::string> Id() { return {}; }
};

class League : public engine::Neighbour<League> {
public:
    // The player has come that far.
    virtual bool IsActive() { return false; }
    // There is a league to play in now.
    virtual bool HasCurrent() { return false; }
    // The level text that a stage of the player's league plays.
    virtual int LevelOfStage(int stage) { return stage; }
};

class Team : public engine::Neighbour<Team> {
public:
    virtual std::optional<std::string> GiftBoxEventId() { return {}; }
    // Asks for a life that a team mate gave, and answers whether it was granted.
    virtual void ClaimLife(const LivesInvertoryItemInfo& /*gift*/, std::function<void(bool claimed)> answer) {
        answer(false);
    }
    // The texts of the team and its feed are fetched anew when they are next shown.
    virtual void Reset() {}
};

// Whoever pays for new players.
class Attribution : public engine::Neighbour<Attribution> {
public:
    virtual void TrackEvent(const std::string& /*eventName*/) {}
};

}  // namespace brisklane
