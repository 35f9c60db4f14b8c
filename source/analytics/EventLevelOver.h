#pragma once

#include <map>
#include <string>

#include "analytics/events/EventParameters.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct EventLevelOverEventArgs {
    int Level = 0;  // stages of the league start at 100001
    std::string Difficulty;
    int RoundNo = 0;
    int Moves = 0;
    int MovesLeft = 0;
    std::string Result;  // "win", "lose" or "quit"
    int Score = 0;
    int Stars = 0;
    int Duration = 0;    // seconds
    int CoinsSpent = 0;  // to continue the level
    std::map<BoostType, int> BoostersUsed;
    std::map<BoostType, int> InfiniteBoostersUsed;  // the free ones among BoostersUsed
    GenericRewardData LevelReward;
    ItemMap GoalsList;  // name -> count
    ItemMap GoalsCompletedList;
    ItemMap PowerupsDetonatedList;
    int AdditionalMoves = 0;
    int OutOfMoveShown = 0;
};

}  // namespace brisklane
