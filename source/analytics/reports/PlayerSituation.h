#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace brisklane {

// Facts from rooms above this one. Whoever owns one says how to get it; until then it counts as missing.
namespace ReportFacts {

struct QuestProgress {
    std::string Id;
    int MilestoneIndex;
    int PendingCollectedTarget;  // in the level just played
};

inline std::function<std::string()> CurrentAreaName;
inline std::function<bool()> IsPowerRushRunning;
inline std::function<std::optional<std::string>()> StarTournamentId;
inline std::function<std::optional<std::string>()> TeamGiftBoxEventId;
inline std::function<std::optional<QuestProgress>()> WeeklyQuest;
// Sends an event to whoever pays for new players; does nothing while that service is not initialised.
inline std::function<void(const std::string& eventName)> TrackAttribution;

}  // namespace ReportFacts

// Where the player stands, as the reports of levels and of purchases tell it.
struct PlayerSituation {
    static PlayerSituation Now();

    int Level = 0;  // the next one; stages of the league count from 100000 on
    std::string Location;
    int Lives = 0;
    bool HasInfiniteLives = false;
    int ThunderTier = 0;
    std::vector<std::string> ActiveEvents;
    std::string ActiveEventsText() const;  // as a JSON list
    int RoundNo = 0;                       // levels begun since the last one won
};

}  // namespace brisklane
