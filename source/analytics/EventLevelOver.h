#pragma once

#include <map>
#include <string>

#include "analytics/events/EventParameters.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

struct EventLevelOverEventArgs {
    int Level = 0;  // stages of the league from 100001 on
    std::string Difficulty;
    int RoundNo = 0;
    int Moves = 0;
    int MovesLeft = 0;
    std::string Result;  // "win", "lose" or "quit"
    int Score = 0;
    int Stars = 0;
    int Duration = 0;    // seconds
    int CoinsSpent = 0;  // on continuing
    std::map<BoostType, int> BoostersUsed;
    std::map<BoostType, int> InfiniteBoostersUsed;  // those of them that cost nothing
    GenericRewardData LevelReward;
    ItemMap GoalsList;  // counts by name, as the next two
    ItemMap GoalsCompletedList;
    ItemMap PowerupsDetonatedList;
    int AdditionalMoves = 0;
    int OutOfMoveShown = 0;
};

}  // namespace brisklane
