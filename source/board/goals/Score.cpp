/*
 * Counts the points and stars of a level, picks words of praise, and reports destroyed pieces to
 * the player's state and the weekly quest. Points reach `Add` through `PopupScore` or
 * `AddLatePoints` until `Close` fixes `total`. From then on, both leave `points` alone, and
 * `AddBonusPoints` and `ShowTotal` raise it up to `total`, so the animation can't change the
 * result. Words of praise appear one after another, with a coroutine that takes the next one from
 * a queue.
 */
#include "board/goals/Score.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "board/LevelManager.h"
#include "board/goals/GoalKinds.h"
#include "board/interfaces/PlayerState.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "board/panel/LevelPanel.h"
#include "engine/data/Preferences.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// The last of the sounds for praise. There are only three, so the two best words share one.
constexpr int lastStarSound = 2;

// The minimum combo, points and power-ups for a word of praise. About one move in six gets one.
constexpr int gratzMinComboDepth = 3;
constexpr int gratzScoreX = 1400;
constexpr int gratzScoreY = 900;
constexpr int gratzPowerupsDepth = 3;

// Level 7 uses the keys `Score7` and `Level.007.StarsCount`. Saved results are found by these
// names, so a change would lose them.
std::string BestScoreKey(int level) { return fmt::format("Score{}", level); }
std::string StarsKey(int level) { return fmt::format("Level.{:03}.StarsCount", level); }

}  // namespace

void Score::Reset() {
    points = stars = singleMoveScore = blastsThisMove = 0;
    total.reset();
    nPowerupsDetonated = nPowerupCombosDetonated = 0;
    powerupsDetonatedList.clear();
    gratzWordsQueue.clear();
    praising = false;
}

// --- points

void Score::PopupScore(int value, Vec2 place, int color) {
    singleMoveScore += value;
    AddLatePoints(value, place, color);
}

void Score::AddLatePoints(int value, Vec2 place, int color) {
    if (!total) Add(value, place, color);
}

void Score::Add(int value, Vec2 place, int color) {
    points += value;
    // A goal for points has no flights: its `left` follows the score. With a count of 5000 and
    // 4200 points, 800 are left.
    for (TargetData& target : level.LC.targets)
        if (target.type == TargetType::SCORE) target.left = std::max(target.count - points, 0);
    CheckStars();
    if (value > 0 && level.panel && level.IsRendered() && Preferences::GetInt("EnableScoreText") == 1)
        level.panel->PopupScore(value, place, color);
}

void Score::PopupQuestCount(int value, Vec2 place) {
    const auto quest = WeeklyQuest::Get().Current();
    if (!quest || value <= 0 || !level.panel || !level.IsRendered()) return;
    level.panel->PopupQuestCount(
        value, place,
        quest->PowerType != ItemsTypes::NONE ? GetPowerupTarget(quest->PowerType) : GetItemTarget(quest->ColorIndex));
}

int Score::StarsFor(int reached) const {
    int count = 0;
    // Stops at the first threshold that isn't reached, so the thresholds must ascend. With 1000,
    // 2000 and 3000, a score of 2500 gives 2 stars.
    for (const int threshold : {level.LC.star1, level.LC.star2, level.LC.star3}) {
        if (reached < threshold) break;
        ++count;
    }
    return count;
}

void Score::CheckStars() {
    // Goes up one star at a time, so a big award that passes two thresholds celebrates both.
    for (const int reached = StarsFor(points); stars < reached;) {
        ++stars;
        SoundBase::PlayOneShot(&SoundBase::getStarIngr);
        if (level.panel && level.IsRendered()) level.panel->CelebrateStar(stars);
    }
}

int Score::GetCurrLevelScore() const { return Preferences::GetInt(BestScoreKey(level.currentLevel)); }

int Score::GetCurrLevelStars() const { return Preferences::GetInt(StarsKey(level.currentLevel)); }

void Score::SaveBestResult(const WonLevel& won) const {
    const int best = GetCurrLevelScore();
    if (best < won.score) Preferences::SetInt(BestScoreKey(level.currentLevel), won.score);
    // `best` was read before the new score was saved, so 0 still means that there was no earlier
    // score. Once a score above 0 is saved, further wins add no skill points.
    if (best == 0) level.difficulty->AddSkillPoints(level.LC.spDeltaWin);
    if (GetCurrLevelStars() < won.stars) Preferences::SetInt(StarsKey(level.currentLevel), won.stars);
}

// --- praise

// Shows at most one word per move: the best one.
void Score::PraiseMove(int combo) {
    // The order decides: a combo of 3 with 1500 points gives Cascade, not ScoreX. Both counters
    // are cleared at the end even if no word fits.
    if (blastsThisMove >= gratzPowerupsDepth)
        QueueGratzWord(eGratzWord::PowerupBlast);
    else if (combo >= gratzMinComboDepth)
        QueueGratzWord(eGratzWord::Cascade);
    else if (singleMoveScore >= gratzScoreX)
        QueueGratzWord(eGratzWord::ScoreX);
    else if (singleMoveScore >= gratzScoreY)
        QueueGratzWord(eGratzWord::ScoreY);
    singleMoveScore = blastsThisMove = 0;
}

void Score::QueueGratzWord(eGratzWord gratzWord) {
    if (level.gameStatus() != GameState::Playing) return;
    if (praising)
        gratzWordsQueue.push_back(gratzWord);
    else
        PopupGratzWord(gratzWord);
}

void Score::PopupGratzWord(eGratzWord gratzWord) {
    praising = true;
    SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::star, std::min(static_cast<int>(gratzWord), lastStarSound)));
    if (level.panel && level.IsRendered()) level.panel->ShowPraise(gratzWord);
    level.StartOnBoard(CheckGratzWordQueue(LevelPanel::praiseTime));
}

Routine Score::CheckGratzWordQueue(double delay) {
    co_await Seconds(delay);
    // Cleared before the queue is checked, so that the next move can show its word at once if
    // nothing is waiting.
    praising = false;
    if (gratzWordsQueue.empty()) co_return;
    const eGratzWord next = gratzWordsQueue.front();
    gratzWordsQueue.pop_front();
    PopupGratzWord(next);
}

void Score::EndPraise() {
    gratzWordsQueue.clear();
    if (praising && level.panel) level.panel->HidePraise();
}

// --- the end

int Score::Close(int rest) {
    // `points` stays as it is. With 5000 points and a rest of 1200, `total` becomes 6200, and the
    // bonus then adds the difference bit by bit.
    total = points + rest;
    return *total;
}

void Score::AddBonusPoints(int value, Vec2 place) {
    // The cap keeps the score from passing `total`: with 150 points missing, an award of 200 adds
    // 150.
    if (total) Add(std::min(value, *total - points), place, -1);
}

void Score::ShowTotal() {
    if (total) AddBonusPoints(*total - points, level.GameField->WorldPosition());
}

// --- counts

void Score::OnItemDestroyed(int color, ItemsTypes type, const Square* square) {
    if (IsTypePowerup(type)) {
        ++nPowerupsDetonated;
        // The counter above includes power-ups that fire after the win, but this list covers play
        // alone. PROPELLER is stored as `propeller`.
        if (level.gameStatus() == GameState::Playing)
            ++powerupsDetonatedList[boost::to_lower_copy(std::string(boost::describe::enum_to_string(type, "")))];
    }
    const int count = PlayerState::Get().DifficultyMultiplier();
    PlayerState::Get().UpdateLevelItemsDestroyed(color, type, count);
    const auto quest = WeeklyQuest::Get().Current();
    if (square && quest && quest->ColorIndex >= 0 && quest->ColorIndex == color)
        PopupQuestCount(count, square->Position());
}

void Score::OnPowerupFormed(ItemsTypes type, Vec2 place) {
    const auto quest = WeeklyQuest::Get().Current();
    // Quests for power-ups only count propellers.
    if (type != ItemsTypes::PROPELLER || !quest || quest->PowerType == ItemsTypes::NONE) return;
    // Propellers that form during the animation after a win don't count for the quest.
    if (level.gameStatus() == GameState::PreWinAnimations) return;
    const int count = PlayerState::Get().DifficultyMultiplier();
    PlayerState::Get().UpdateOnPowerupGenerated(type, count);
    PopupQuestCount(count, place);
}

void Score::OnPowerupComboDetonated() { ++nPowerupCombosDetonated; }

}  // namespace brisklane
