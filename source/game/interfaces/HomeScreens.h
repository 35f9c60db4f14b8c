// Interfaces through which the home screens call higher layers.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"
#include "engine/core/Task.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

class LeagueSeasons : public engine::ServiceInterface<LeagueSeasons> {
public:
    struct Season {
        engine::UtcTime StartTime, EndTime;
        int Rank = 0;           // 0 until known
        bool HasReward = true;  // for this rank; true until the rank is known
    };
    virtual std::optional<Season> Current() { return {}; }
    // Returns a finished season with a reward to collect.
    virtual std::optional<Season> Finished() { return {}; }
    virtual engine::Task<> GetLeagueDetails() { return engine::FinishedTask(); }
    // Opens the leaderboard of the current season or of a finished one with a reward.
    virtual void OpenTable() {}
    virtual void OpenIntro(std::function<void()> /*entered*/) {}
};

class TeamNews : public engine::ServiceInterface<TeamNews> {
public:
    virtual int NotificationCount() { return 0; }
    virtual engine::Task<> Fetch() { return engine::FinishedTask(); }
};

// The third-party accounts that the player has signed in with.
class SignIns : public engine::ServiceInterface<SignIns> {
public:
    virtual bool IsSignedInWithFacebook() { return false; }
    virtual bool IsSignedInWithGoogle() { return false; }
    // True if the player's game account is linked, even if the player is signed out of the third-party account.
    virtual bool IsLinkedWithFacebook() { return false; }
    virtual bool IsLinkedWithGoogle() { return false; }
    // Links all third-party accounts that aren't linked with the player's game account yet.
    virtual void LinkAgain() {}
};

// Campaigns that promote other games of the publisher.
class Campaigns : public engine::ServiceInterface<Campaigns> {
public:
    // True if there is a campaign for this placement ("SessionStart" or "HomeIcon"). Marks the campaign as seen.
    virtual bool Find(const std::string& /*placement*/) { return false; }
    // Opens the campaign that `Find` found last.
    virtual void Open(const std::string& /*placement*/) {}
    engine::Event<> Changed;
};

// The background of the home screens: the player's area or the league's image.
class Murals : public engine::ServiceInterface<Murals> {
public:
    // Loads the current background. Always calls `loaded`, even if loading fails.
    virtual void LoadHomeMural(std::function<void()> loaded) { loaded(); }
    // The gardener, if she is part of the background. Otherwise `nullptr`.
    virtual engine::SceneObject* Gardener() { return nullptr; }
};

}  // namespace brisklane
