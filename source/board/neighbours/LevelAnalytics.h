#pragma once

#include <map>
#include <string>

#include "board/neighbours/Neighbour.h"
#include "game/BoostType.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// How a level ended. Goals and power-ups go by their names in lower case.
struct LevelOver {
    std::string Result;  // "win", "lose" or "quit"
    int Level = 0;       // stages of the league from 100001 on
    std::string Difficulty;
    int RoundNo = 0;  // the attempt
    int Moves = 0;
    int MovesLeft = 0;
    int AdditionalMoves = 0;
    int Score = 0;
    int Stars = 0;
    int Duration = 0;  // seconds
    int OutOfMoveShown = 0;
    int CoinsSpent = 0;
    std::map<BoostType, int> BoostersUsed;
    std::map<BoostType, int> InfiniteBoostersUsed;
    GenericRewardData LevelReward;
    std::map<std::string, int> GoalsList;
    std::map<std::string, int> GoalsCompletedList;
    std::map<std::string, int> PowerupsDetonatedList;
};

// Where the reports of a level go. The player's situation is known there.
class LevelAnalytics : public Neighbour<LevelAnalytics> {
public:
    virtual void LogLevelStart(int /*level*/, const std::string& /*difficulty*/, int /*roundNo*/) {}
    virtual void LogLevelOver(const LevelOver& /*over*/) {}
    virtual void LogFreeItems(const GenericRewardData& /*reward*/, const std::string& /*source*/) {}
    // A step of the first levels: "level_3_50_complete".
    virtual void LogLevelStep(const std::string& /*step*/) {}
};

}  // namespace brisklane
