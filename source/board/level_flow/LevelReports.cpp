/*
 * Collects the state of a level from its parts and hands it to `LevelAnalytics` as reports of the
 * start, the halfway point and the result. `Describe` builds the common record for a win, a loss
 * and a quit, and each caller adjusts what differs. A loss is reported in two steps: `NoteLoss`
 * stores the record while the player can still continue, and `LogLose` sends it later. League
 * levels get an offset, which keeps their numbers apart from those of the main progression.
 */
#include "board/level_flow/LevelReports.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "analytics/EventLevelOver.h"
#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/interfaces/LevelAnalytics.h"
#include "board/interfaces/LevelScreens.h"
#include "board/interfaces/PlayerState.h"
#include "board/level_flow/Continues.h"
#include "board/moves/MoveInput.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "engine/data/Preferences.h"
#include "game/MetaIngameDataBridge.h"

namespace brisklane {

namespace {

constexpr int leagueLevels = 100000;
// The last level for which each step is reported.
constexpr int lastFunnelLevel = 5;

// Gives the name of an enum value, or an empty string if the value has no described name.
template <class Member>
std::string NameOf(Member member) {
    return boost::describe::enum_to_string(member, "");
}
template <class Member>
std::string LowerNameOf(Member member) {
    return boost::to_lower_copy(NameOf(member));
}

bool IsLeague() { return MetaIngameDataBridge::Instance().CurrentModeType == eGameMode::LEAGUE_PROGRESSION; }

}  // namespace

// Level 3 is reported as 3 in the main progression and as 100003 in the league. The offset also
// puts league levels above `lastFunnelLevel`, so no steps are reported for them.
int LevelReports::ReportedLevel() const { return level.currentLevel + (IsLeague() ? leagueLevels : 0); }

void LevelReports::LogLevelStartEvent() {
    const std::string difficulty = LowerNameOf(level.LC.levelDifficulty);
    PlayerState::Get().OnLevelStarted(difficulty);
    // The count holds the losses before this try, so 2 losses in a row make this round 3.
    LevelAnalytics::Get().LogLevelStart(level.currentLevel, difficulty,
                                        Preferences::GetInt("ConsecutiveLossCount") + 1);
}

void LevelReports::LogHalfWay() {
    if (ReportedLevel() <= lastFunnelLevel)
        LevelAnalytics::Get().LogLevelStep(fmt::format("level_{}_50_complete", ReportedLevel()));
}

// Although const, this writes to the level's boosters: it copies the current counts into
// `boostersUsedList`. The counts are assigned, not added, so describing the same level twice
// doesn't double them. The stars come from the bridge, where `SaveWonLevel` puts them, so a win
// has to be saved before it is described.
EventLevelOverEventArgs LevelReports::Describe(const char* result) const {
    for (const auto& [booster, count] : level.boosters->nBoostUsed) level.boosters->boostersUsedList[booster] = count;
    EventLevelOverEventArgs over{.Level = ReportedLevel(),
                                 .Difficulty = NameOf(level.LC.levelDifficulty),
                                 .RoundNo = Preferences::GetInt("ConsecutiveLossCount"),
                                 .Moves = level.LC.limit,
                                 .MovesLeft = level.MovesLeft,
                                 .Result = result,
                                 .Score = level.score->points,
                                 .Stars = MetaIngameDataBridge::Instance().StarsEarned,
                                 .Duration = static_cast<int>(level.moves->levelTimeSpent),
                                 .CoinsSpent = level.continues->nRetryCoinsSpent,
                                 .BoostersUsed = level.boosters->boostersUsedList,
                                 .InfiniteBoostersUsed = level.boosters->infiniteBoostersUsedList,
                                 .AdditionalMoves = level.continues->nAdditionalMoves,
                                 .OutOfMoveShown = level.continues->nRetryAttempt};
    for (const auto& [name, count] : level.score->powerupsDetonatedList) over.PowerupsDetonatedList.Set(name, count);
    for (const TargetData& target : level.goals->GetTargets()) {
        // Goals are keyed by the name of their type. Both lists use the same key, so the wanted
        // and the collected count of a goal can be matched.
        const std::string name = LowerNameOf(target.type);
        over.GoalsList.Set(name, target.count);
        over.GoalsCompletedList.Set(name, target.Collected());
    }
    return over;
}

void LevelReports::LogWin(const WonLevel& won) {
    EventLevelOverEventArgs over = Describe("win");
    // The final score of the win takes the place of the points that `Describe` read from the
    // board.
    over.Score = won.score;
    over.LevelReward = {.CoinReward = won.coins, .SuppliesReward = won.supplies};
    LevelAnalytics& analytics = LevelAnalytics::Get();
    analytics.LogLevelUp();
    analytics.LogLevelOver(over);
    analytics.LogFreeItems(over.LevelReward, "level_end_reward");
    // Uses the reported number, so a win in the league sends no step.
    if (over.Level <= lastFunnelLevel) analytics.LogLevelStep(fmt::format("level_{}_end", over.Level));
}

void LevelReports::NoteLoss() {
    EventLevelOverEventArgs over = Describe("lose");
    // The count of retries doesn't include the offer for this loss yet, so it is added here. After
    // 1 earlier retry, the record says 2.
    ++over.OutOfMoveShown;
    // The record is a copy, so the report shows the level as it was at the moment of the loss. A
    // newer loss replaces one that wasn't sent. A `shared_ptr` can be declared with an incomplete
    // type, so the header needs only a forward declaration.
    loss = std::make_shared<EventLevelOverEventArgs>(std::move(over));
}

void LevelReports::LogLose() {
    // Taking the record out makes a second call do nothing, as does a call without a noted loss.
    if (const auto noted = std::exchange(loss, nullptr)) LevelAnalytics::Get().LogLevelOver(*noted);
}

void LevelReports::LevelSkipEvent() {
    level.difficulty->CountLostLevel();
    LevelAnalytics::Get().LogLevelOver(Describe("quit"));
    MetaIngameDataBridge::Instance().ClearItemsCollectionData();
    level.pause.reset();  // the player left from the pause menu
    LevelScreens::Get().OfferRetry();
}

}  // namespace brisklane
