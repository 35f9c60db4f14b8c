// What the home screens ask of the rooms above them.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/Clock.h"
#include "engine/core/Event.h"
#include "engine/core/ServiceInterface.h"

namespace brisklane {

class LeagueSeasons : public engine::ServiceInterface<LeagueSeasons> {
public:
    struct Season {
        engine::Moment StartTime, EndTime;
        int Rank = 0;           // 0 until it is known
        bool HasReward = true;  // for that rank; until then there may be one
    };
    // The season to play in now.
    virtual std::optional<Season> Current() { return {}; }
    // A season that is over and whose reward waits.
    virtual std::optional<Season> Finished() { return {}; }
    // Answers in any case.
    virtual void GetLeagueDetails(std::function<void()> answered) { answered(); }
    // The table of the current season, else of the finished one with its reward.
    virtual void OpenTable() {}
    // `entered` follows when the player joins.
    virtual void OpenIntro(std::function<void()> /*entered*/) {}
};

class TeamNews : public engine::ServiceInterface<TeamNews> {
public:
    virtual int NotificationCount() { return 0; }
    // Answers in any case.
    virtual void Fetch(std::function<void()> answered) { answered(); }
};

// Accounts of other services with which the player is signed in.
class SignIns : public engine::ServiceInterface<SignIns> {
public:
    virtual bool IsSignedInWithFacebook() { return false; }
    virtual bool IsSignedInWithGoogle() { return false; }
    virtual bool IsSignedInWithApple() { return false; }
    // Whether the player's account is linked with it, also while nobody is signed in there.
    virtual bool IsLinkedWithFacebook() { return false; }
    virtual bool IsLinkedWithGoogle() { return false; }
    // Links those that the player's account lacks.
    virtual void LinkAgain() {}
};

// The maker's other games.
class Campaigns : public engine::ServiceInterface<Campaigns> {
public:
    // Whether one runs at "SessionStart" or "HomeIcon"; it then counts as seen.
    virtual bool Find(const std::string& /*placement*/) { return false; }
    // Shows the one that was found last.
    virtual void Open(const std::string& /*placement*/) {}
    // Other campaigns may run now.
    engine::Event<> Changed;
};

// What stands behind the home screens: the player's area, or the league's picture.
class Murals : public engine::ServiceInterface<Murals> {
public:
    // Brings the one that belongs there now; answers in any case.
    virtual void LoadHomeMural(std::function<void()> loaded) { loaded(); }
};

}  // namespace brisklane
