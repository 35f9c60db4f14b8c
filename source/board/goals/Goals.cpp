/*
 * Keeps count of what the level still needs and moves collected things to their goals. The
 * overloads of `CheckCollectedTarget` find a goal and pass it to `CollectCollectable`, which
 * lowers `left` at once and starts the coroutine `Fly`; `OnArrived` then lowers `flying`, pays
 * points and updates the panel. So `left` decides whether a goal is reached, while the panel
 * follows on arrival. Goals for spreading obstacles skip this count and are recounted from the
 * board. `InitTargets` must run first, because it sizes `finishedAt`.
 */
#include "board/goals/Goals.h"

#include <cmath>

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/features/SpecialItemPrefab.h"
#include "board/goals/GoalItemHolder.h"
#include "board/goals/GoalKinds.h"
#include "board/goals/Score.h"
#include "board/panel/GoalIcon.h"
#include "board/panel/LevelPanel.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/motion/AnimationClip.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

namespace {

// In seconds.
constexpr float shortestFlight = 0.83f;
constexpr float longestFlight = 1.25f;

// The scale of pieces on the board. Their images are larger than a cell.
constexpr float pieceScale = 0.6f;

bool IsOpen(const TargetData& target) { return target.left > 0; }
// True if the goal counts the cells on the board, because the obstacle spreads and has no fixed number.
bool CountsCellsOnBoard(TargetType goal) { return KindOf(GetTargetSquareType(goal)).spreads; }

// Returns how many seconds an object waits and moves before it flies.
float StartDelayOf(TargetType goal) {
    const TakeOff& takeOff = KindOf(goal).takeOff;
    const auto clip = AnimationClip::Find(takeOff.clip);
    return takeOff.collectionStartDelay + (clip ? clip->Length() : 0);
}

// Returns the image that flies to the goal. For a jar, this is the fruit inside.
Sprite ImageOf(const Item& item) {
    if (!item.siInst) return {};
    const SpecialLayer& freed = item.siInst->collected;
    return freed.matchColor >= 0 ? GetTargetSprite(GetItemTarget(freed.matchColor)) : Sprite(freed.sprite);
}

// Returns the scale at which this image was shown on the board.
float ScaleOf(const Item& item) {
    return item.siInst && item.siInst->collected.matchColor >= 0 ? pieceScale * insideScale : pieceScale;
}

// True if the piece counts for the goal. With `layersGone`, special pieces only count after their last layer is gone.
bool CountsFor(const TargetData& target, const Item& item, bool layersGone = true) {
    if (item.currentType != ItemsTypes::SPECIAL) return CountsFor(target.type, item.currentType, item.COLOR);
    return item.siInst && KindOf(item.siInst->type).goal == target.type &&
           (!layersGone || item.siInst->OffersCollectable());
}

// True for ingredients and special pieces that the goal needs, even if they still have layers.
bool ItemTypeMatchesTargetType(const Item& item, TargetType goal) {
    return IsIngredientOrSpecial(item.currentType) && CountsFor({.type = goal}, item, false);
}

}  // namespace

std::vector<TargetData>& Goals::GetTargets() { return level.LC.targets; }

std::string Goals::GetTargetsDescription() const {
    const std::vector<TargetData>& targets = level.LC.targets;
    return targets.size() == 1 ? GetTargetDescription(targets.front())
                               : LanguageManager::Instance().GetTextFromID("strMultipleTargets");
}

void Goals::InitTargets() {
    for (TargetData& target : GetTargets()) target.left = target.count, target.flying = 0;
    finishedAt.assign(GetTargets().size(), {});
    TargetBlocks = 0;
    for (const SquareBlocks& square : level.LC.levelSquares) TargetBlocks += square.GroundLayers();
    // For spreading obstacles, this replaces the number that was just set from `count`, so the
    // board must have its cells by now. It runs before `ShowGoals`, so that the panel starts with
    // the final numbers.
    UpdateThrivingTarget();
    if (level.panel) level.panel->ShowGoals();
}

// --- collecting

bool Goals::Takes(std::size_t goal) const {
    // Example: a goal needs one more piece, and three are destroyed in the same step. The first
    // one brings `left` to 0. The other two are still accepted, but `left` stays at 0. In the next
    // step, the goal takes nothing more.
    return IsOpen(level.LC.targets[goal]) || finishedAt[goal] == level.turn.Now();
}

bool Goals::CheckCollectedTarget(Item& item) {
    const auto& targets = GetTargets();
    std::size_t taker = 0;
    while (taker < targets.size() && !(Takes(taker) && CountsFor(targets[taker], item))) ++taker;
    if (taker == targets.size()) return false;
    // A power-up counts without a flight. Image and position are taken now, because the piece may
    // be gone before the flight ends.
    CollectCollectable({.targetIndx = static_cast<int>(taker),
                        .from = item.Object().WorldPosition(),
                        .sprite = level.IsRendered() ? ImageOf(item) : Sprite(),
                        .scale = ScaleOf(item),
                        .bUseNoEffect = IsTypePowerup(item.currentType)});
    return true;
}

void Goals::CheckCollectedTarget(SquareTypes broken, Vec2 place) {
    const auto& targets = GetTargets();
    const auto taker = std::ranges::find_if(
        targets, [broken](const TargetData& target) { return IsOpen(target) && CountsCellsOf(target.type, broken); });
    if (taker == targets.end()) return;
    CollectCollectable({.targetIndx = static_cast<int>(taker - targets.begin()), .from = place, .bUseNoEffect = true});
}

bool Goals::CheckCollectedHiddenObjectTarget(Square& square, SceneObject* image, Sprite sprite) {
    if (!HasTarget(TargetType::HIDDEN_OBJECT, true)) return false;
    CollectCollectable({.targetIndx = GetTargetIndx(TargetType::HIDDEN_OBJECT),
                        .from = image ? image->WorldPosition() : square.Position(),
                        .sprite = std::move(sprite)});
    return true;
}

// --- the flight

void Goals::CollectCollectable(Collectable what) {
    TargetData& target = GetTargets().at(what.targetIndx);
    // The count drops when the flight starts, not when it ends, so the next piece already sees
    // whether the goal still needs it. For spreading obstacles, `left` is the number of cells on
    // the board and must not be lowered here.
    if (IsOpen(target) && !CountsCellsOnBoard(target.type)) {
        ++target.flying;
        if (--target.left == 0) finishedAt[what.targetIndx] = level.turn.Now();
    }
    // `Fly` gets its own copy, because it can outlive this call and the loop below still reads
    // `what`.
    level.StartOnBoard(Fly(what));
    for (GoalItemHolder* holder : holders) holder->OnItemCollected(what.targetIndx);
}

// Counts for the goal even if the board isn't rendered. The visible image flies separately.
Routine Goals::Fly(Collectable what) {
    // The marker `Busy` in `FlyAndCount` is released when that coroutine ends. The check for a win
    // or loss therefore comes after it, when this flight no longer keeps the board busy.
    co_await FlyAndCount(what);
    level.CheckWinLoseIfSettled();
}

Routine Goals::FlyAndCount(Collectable what) {
    const Busy busy(*level.activity, Work::Flight, "something flies to its goal");
    // Count these points for the current move, because the piece may arrive long after the board has settled.
    level.score->singleMoveScore += scoreForTarget;
    // An ingredient brings 200 points in total: 100 here and 100 on arrival. `singleMoveScore`
    // receives both parts now.
    if (IsIngredientTarget(GetTargets()[what.targetIndx].type)) level.score->PopupScore(scoreForIngredient, what.from);
    if (!what.bUseNoEffect) {
        // Use the random numbers of the rules, because refills depend on the time at which goals are reached.
        const float seconds = Random::Rules().Range(shortestFlight, longestFlight);
        const float startDelay = StartDelayOf(GetTargets()[what.targetIndx].type);
        // The random number and the wait don't depend on the panel, so a board without images
        // reaches its goals at the same times.
        if (level.panel && level.IsRendered()) level.panel->FlyToGoal(what, startDelay, seconds);
        co_await Seconds(startDelay + seconds);
    }
    // An exception is logged and ends here, so `Fly` still gets to its check for a win or loss.
    try {
        OnArrived(what);
    } catch (...) {
        LogCurrentException("counting a collected piece");
    }
}

void Goals::OnArrived(const Collectable& what) {
    TargetData& target = GetTargets().at(what.targetIndx);
    SoundBase::PlayTargetCollectSnd(target.type);
    // Not `PopupScore`, because `FlyAndCount` has already added these points to the move.
    level.score->AddLatePoints(scoreForTarget, what.from);
    if (target.Shown() > 0) {
        if (CountsCellsOnBoard(target.type))
            UpdateThrivingTarget();
        else
            target.flying = std::max(target.flying - 1, 0);
        if (target.Shown() == 0) SoundBase::PlayOneShot(&SoundBase::targetCompleted);
        if (level.panel && level.IsRendered()) level.panel->CelebrateGoal(what.targetIndx);
    }
    ReportHalfWay();
}

void Goals::ReportHalfWay() {
    if (isHalfWayReported) return;
    std::int64_t done = 0, total = 0;
    for (const TargetData& target : GetTargets()) {
        // Clamping keeps a surplus in one goal from making up for another. With counts of 20 and
        // 30, half of the total is reached at 25, for example with 20 and 5.
        done += std::clamp(target.Collected(), 0, target.count);
        total += target.count;
    }
    if (done < total / 2) return;
    isHalfWayReported = true;
    OnHalfWay();
}

// Recounts the cells instead of subtracting, so `left` can also rise when the obstacle spreads,
// and a goal that was at 0 opens again.
void Goals::UpdateThrivingTarget() {
    for (TargetData& target : GetTargets())
        if (CountsCellsOnBoard(target.type))
            target.left =
                static_cast<int>(std::ranges::count_if(level.GetSquaresArray(), [&target](const Square* square) {
                    return SquareTypeMatchesTargetType(square->Type(), target.type);
                }));
}

// --- unfinished goals

int Goals::GetTargetIndx(TargetType type) const {
    const auto& targets = level.LC.targets;
    const auto found = std::ranges::find(targets, type, &TargetData::type);
    return found == targets.end() ? -1 : static_cast<int>(found - targets.begin());
}

bool Goals::HasTarget(TargetType type, bool bOnlyPending) const {
    const int index = GetTargetIndx(type);
    return index >= 0 && (!bOnlyPending || IsOpen(level.LC.targets[index]));
}

// Special pieces that still have layers don't count here, but they do in `HasTarget` for a cell.
bool Goals::IsItemPendingTarget(const Item& item) const {
    return std::ranges::any_of(level.LC.targets,
                               [&item](const TargetData& target) { return IsOpen(target) && CountsFor(target, item); });
}

bool Goals::HasTarget(const Square& square) const {
    if (square.Type() == SquareTypes::EMPTY) return false;
    return std::ranges::any_of(level.LC.targets, [&](const TargetData& target) {
        if (!IsOpen(target)) return false;
        return (square.item && CountsFor(target, *square.item, false)) ||
               SquareTypeMatchesTargetType(square.Type(), target.type) ||
               std::ranges::any_of(holders, [&](const GoalItemHolder* holder) {
                   // Objects on several cells may hold things that neither the piece nor the type
                   // of the cell reveals.
                   return holder->HasPendingTarget(square, target.type);
               });
    });
}

int Goals::GetItemColorPendingCollection() const {
    for (const TargetData& target : level.LC.targets)
        for (int color = 0; color < maxColors; ++color)
            if (IsOpen(target) && target.type == GetItemTarget(color)) return color;
    return -1;
}

// Turns true as soon as the last piece takes off, and is also true for a level without goals.
bool Goals::AllTargetsAchieved() const { return std::ranges::none_of(level.LC.targets, IsOpen); }

// Goals count by weight times units. With 15 of 30 pieces and 1 of 2 ingredients, `sum` is 1 * 15
// + 10 * 1 = 25 and `total` is 30 + 20 = 50, which gives 50 percent.
float Goals::GetPercentTargetsCompleted(bool bIncludePartial) const {
    float sum = 0, total = 0;
    for (const TargetData& target : level.LC.targets) {
        const float weight = KindOf(target.type).weight;
        float missing = static_cast<float>(std::max(target.left, 0));
        if (bIncludePartial && IsOpen(target)) missing -= GetPartialCompletion(target.type);
        sum += weight * (target.count - missing);
        total += weight * target.count;
    }
    return 100 * sum / total;
}

float Goals::GetPartialCompletion(TargetType type) const {
    // Estimates how close the next unit is, from 0 to 1. The fewer layers are left, the closer it is.
    const auto nearness = [](int things, int layers) {
        // Halves with each additional layer per object: 4 cells with 4 layers give 0.5, and 4
        // cells with 8 layers give 0.25.
        return things > 0 ? std::exp2(-static_cast<float>(layers) / static_cast<float>(things)) : 0;
    };
    int things = 0, layers = 0;
    float part = 0;
    for (const GoalItemHolder* holder : holders) part += holder->GetPartialCompletion(type);
    if (type == TargetType::HIDDEN_OBJECT) return part;
    const SquareTypes wanted = GetTargetSquareType(type);
    if (CountsCellsOf(type, wanted) && !CountsCellsOnBoard(type)) {
        for (const Square* square : level.GetSquaresArray())
            if (square->Type() == wanted) {
                ++things;
                layers += square->Blocks();
            }
        return part + nearness(things, layers);
    }
    for (const Item* item : level.GetItems()) {
        if (!ItemTypeMatchesTargetType(*item, type)) continue;
        ++things;
        // A piece without `siInst`, such as an ingredient, counts as one layer, so ingredients
        // alone have a nearness of 0.5.
        layers += item->siInst ? static_cast<int>(item->siInst->layers.size()) : 1;
    }
    // The small term favours boards with more candidates: 3 pieces add 0.003, which decides
    // between boards with the same average of layers.
    return things > 0 ? part + static_cast<float>(things) / 1000 + nearness(things, layers) : part;
}

}  // namespace brisklane
