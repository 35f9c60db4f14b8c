/*
 * Carries out the boosters that the player aims at a cell. `ToolOf` describes each of them as an
 * entry in a table, with pointers to the methods that do its work and list the cells it reaches.
 * `Start` launches `Run`, which awaits `Use`, lets the board settle and then looks for matches.
 * `Use` spends the booster and runs its work between the gardener's start and end actions.
 * `HasWork` asks the same `reach` method whether a target gives the tool anything to do. The
 * `Busy` objects report each stage to `level.activity`.
 */
#include "board/boosters/BoosterEffects.h"

#include "board/Areas.h"
#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "board/cascade/Cascade.h"
#include "board/effects/BlastEffects.h"
#include "board/effects/BoardCues.h"
#include "board/features/Partitions.h"
#include "board/goals/Goals.h"
#include "board/hints/AI.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/moves/MoveInput.h"
#include "board/new_pieces/NewPieces.h"
#include "board/objects/ItemGeneratorManager.h"
#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Chance.h"
#include "game/utilities/Utility.h"

namespace brisklane {

// In seconds.
constexpr double fallDelay = 0.2;
constexpr float digTime = 0.55f;
constexpr float lineStepTime = 0.08f;
constexpr int recolorRadius = 1;
constexpr float recolorTime = 0.4f;

constexpr int meteors = 12;
constexpr int meteorRadius = 2;
// The chance in percent that a star falls on a cell that counts for a goal, unless the player aimed at this cell.
constexpr int probForSqsWithTarget = 60;
// These three are ranges for `GetRandomFloat`, from the shortest to the longest delay.
constexpr Vec2 delayShowerStart{0, 0.1f};
constexpr Vec2 delayBetwMeteors{0.07f, 0.16f};
constexpr Vec2 delayBetwBatches{0.05f, 0.15f};
constexpr float regionFade = 0.4f;
constexpr float meteorFlight = 0.55f;
// Where a star starts, relative to its cell, if there is no gardener to throw it.
constexpr Vec2 meteorStartOffset{3, 9};
// Limits how long a shower waits for its last stars, checking every `meteorPoll` seconds.
constexpr float longestMeteorWait = 10;
constexpr float meteorPoll = 0.1f;

const Tool& BoosterEffects::ToolOf(BoostType kind) {
    using enum CharacterState;
    // Fields that an entry leaves out keep the defaults of `Tool`. `step` is the direction of
    // travel as column and row: {-1, 0} clears a row from its last cell to its first, and {0, 1} a
    // column from its first to its last. The hand has no `work`, so `Use` only plays its actions
    // and spends it.
    static constexpr Tool tools[] = {
        {.kind = BoostType::Shovel,
         .work = &BoosterEffects::Dig,
         .reach = &BoosterEffects::OneCell,
         .effect = "shovel",
         .startAction = ShovelBoosterAction,
         .endAction = ShovelBoosterActionEnd,
         .sparesIngredients = true},
        {.kind = BoostType::Hand,
         .work = nullptr,
         .reach = &BoosterEffects::OneCell,
         .effect = "hand",
         .startAction = HandBoosterAction,
         .endAction = HandBoosterActionEnd,
         .sound = &SoundBase::HandStartSFX},
        {.kind = BoostType::ClearRowLR,
         .work = &BoosterEffects::ClearLine,
         .reach = &BoosterEffects::WholeLine,
         .effect = "roller",
         .startAction = ClearRowAction,
         .endAction = ClearRowActionEnd,
         .step = {1, 0}},
        {.kind = BoostType::ClearRowRL,
         .work = &BoosterEffects::ClearLine,
         .reach = &BoosterEffects::WholeLine,
         .effect = "mower",
         .sound = &SoundBase::ClearRowStartSFX,
         .step = {-1, 0}},
        {.kind = BoostType::ClearColTB,
         .work = &BoosterEffects::ClearLine,
         .reach = &BoosterEffects::WholeLine,
         .effect = "rake",
         .startAction = ClearColAction,
         .endAction = ClearColActionEnd,
         .step = {0, 1}},
        {.kind = BoostType::ClearColBT,
         .work = &BoosterEffects::ClearLine,
         .reach = &BoosterEffects::WholeLine,
         .effect = "fountain",
         .sound = &SoundBase::ClearColStartSFX,
         .step = {0, -1}},
        {.kind = BoostType::Random_color,
         .work = &BoosterEffects::Recolor,
         .reach = &BoosterEffects::Around,
         .effect = "replace",
         .sound = &SoundBase::boostColorReplace,
         .needsColor = true},
        {.kind = BoostType::MeteorShower,
         .work = &BoosterEffects::MeteorShower,
         .reach = &BoosterEffects::MeteorArea,
         .effect = "meteor",
         .startAction = MeteorShowerAction,
         .endAction = MeteorShowerActionEnd,
         .triggersReaction = false},
    };
    const auto found = std::ranges::find(tools, kind, &Tool::kind);
    if (found == std::end(tools)) throw Exception("this booster isn't a tool that can be aimed at the board");
    return *found;
}

// `ToolOf` runs before the coroutine is created, so a booster that isn't in the table throws here,
// in the caller.
void BoosterEffects::Start(BoostType kind, Square& target) { level.StartOnBoard(Run(ToolOf(kind), &target)); }

Routine BoosterEffects::Run(Tool tool, WeakRef<Square> target) {
    const BoardActivity& activity = *level.activity;
    // Held until the matches have been looked for, and thus longer than the `Work::Tool` of `Use`.
    const Busy busy(*level.activity, Work::Move, "the board settles after a tool");
    // An exception in a tool is logged and goes no further, so the board still settles and looks
    // for matches.
    try {
        co_await Use(tool, target);
    } catch (...) {
        LogCurrentException("using a tool");
    }
    while (activity.Has(Work::Hits) || activity.Has(Work::Generator)) co_await NextFrame();
    co_await Seconds(fallDelay);
    level.cascade->FindMatches();
}

Routine BoosterEffects::Use(Tool tool, WeakRef<Square> target) {
    const Busy busy(*level.activity, Work::Tool, "a tool is being used");
    ++level.turn.playerOpID;
    LevelTutorial::Get().OnItemTapped();
    level.boosters->UnLockBoosts();
    LevelCharacter& gardener = LevelCharacter::Get();
    gardener.SetState(CharacterState::Idle);  // because she ignores tools while she is worried
    // Without a start action, or if `SetState` returns 0, the tool gets to work at once.
    if (tool.startAction && gardener.SetState(*tool.startAction) > 0) co_await Seconds(bringingTime);

    // Counted before the work begins, so the booster stays spent even if the work throws.
    ++level.boosters->nBoostUsed[tool.kind];
    level.boosters->SetActivatedBoost(BoostType::None);
    if (tool.work) co_await (this->*tool.work)(tool, target);
    if (tool.endAction) LevelCharacter::Get().Interrupt(*tool.endAction);
}

// --- cells that the tools reach

bool BoosterEffects::HasWork(const Tool& tool, const Square& target) const {
    // One suitable cell within reach is enough. A tool that needs a colour only looks for plain
    // pieces; for the others, a piece or an obstacle that can be destroyed will do.
    return std::ranges::any_of((this->*tool.reach)(tool, target), [&](const Square* square) {
        const Item* item = square->item.Get();
        if (tool.needsColor) return item && item->currentType == ItemsTypes::NONE;
        // An ingredient in a cell where it can go out fails this test and the next one, so it
        // gives the tool nothing to do.
        if (item && (item->currentType != ItemsTypes::INGREDIENT || !square->CanGoOut())) return true;
        return !item && square->IsHaveDestroybleObstacle() && !level.itemGenerators->IgnoresHitsOn(*square);
    });
}

std::vector<Square*> BoosterEffects::OneCell(const Tool& /*tool*/, const Square& target) const {
    // Looked up again because `target` is const, while the list holds pointers to cells that can
    // be changed.
    return {level.GetSquare(target.cell)};
}

std::vector<Square*> BoosterEffects::Around(const Tool& /*tool*/, const Square& target) const {
    return level.SquaresOf(GetItemsAround(level.Board(), target.cell, recolorRadius));
}

std::vector<Square*> BoosterEffects::WholeLine(const Tool& tool, const Square& target) const {
    const bool horizontal = tool.step.row == 0;
    const Line line = horizontal ? GetFirstLastPlayableSqInRow(level.Board(), target.row)
                                 : GetFirstLastPlayableSqInCol(level.Board(), target.col);
    std::vector<Square*> squares;
    for (int at = line.first; at <= line.last; ++at)
        squares.push_back(horizontal ? level.GetSquare(at, target.row) : level.GetSquare(target.col, at));
    // Puts the cells in the order in which the tool passes them: for a step of {-1, 0}, columns 0
    // to 8 become 8 to 0. `ClearLine` relies on this for both the damage and the moving effect.
    if (tool.step.col + tool.step.row < 0) std::ranges::reverse(squares);
    return squares;
}

// --- effects of the tools

void BoosterEffects::Hit(Square& square, Square* centre) {
    // Tools don't destroy an ingredient through this method: its cell is hit instead, as if it
    // were empty.
    if (square.item && square.item->currentType != ItemsTypes::INGREDIENT)
        level.hits->DestroyItem(*square.item, {.showScore = false, .byPowerup = true});
    else
        level.hits->DestroyBlock(square, {.byPowerup = true, .blastSq = centre});
}

Routine BoosterEffects::Dig(Tool tool, WeakRef<Square> target) {
    level.ai->OnMove();
    level.effects->PlayEffect(tool.effect, target->Position(), 0);
    co_await Seconds(digTime);
    target->OnShovelApply();
    // The piece is read after the wait, so this hits whatever is in the cell by now, or the cell
    // itself if it is empty.
    level.hits->DestroyItemOrBlock(target->item.Get(), *target, {.showScore = false, .byPowerup = true});
}

Routine BoosterEffects::Recolor(Tool tool, WeakRef<Square> target) {
    level.moves->OnMove(false);
    SoundBase::PlayOneShot(tool.sound);
    const std::vector<int> colors = level.GetProbableColors();
    for (const Square* square : Around(tool, *target)) {
        Item* item = square->item.Get();
        // Only plain pieces change colour; power-ups and ingredients stay as they are.
        if (item->currentType != ItemsTypes::NONE) continue;
        std::vector<int> others = colors;
        // Without its own colour in the list, the piece is sure to change: with colours 0, 1 and
        // 2, a piece of colour 1 becomes 0 or 2. If no other colour is left, it keeps its own.
        std::erase(others, item->COLOR);
        if (others.empty()) continue;
        level.effects->PlayEffect(tool.effect, item->Object().WorldPosition());
        item->SetColor(PickAny(Random::Rules(), others));
    }
    // Matches made by the new colours are found by `Run`, once this returns.
    co_await Seconds(recolorTime);
}

Routine BoosterEffects::ClearLine(Tool tool, WeakRef<Square> target) {
    const bool horizontal = tool.step.row == 0;
    level.moves->OnMove(false);
    const std::vector<Square*> squares = WholeLine(tool, *target);
    // The effect crosses the line in the time that the loop below takes to clear it, so the two
    // stay together: 9 cells take 0.72 seconds.
    const float time = lineStepTime * static_cast<float>(squares.size());
    if (const auto shown = level.effects->PlayEffect(tool.effect, squares.front()->Position(), time))
        Tween::MoveWorld(*shown, squares.back()->Position(), time);
    if (tool.sound) SoundBase::PlayOneShot(tool.sound);
    for (Square* square : squares) {
        Hit(*square, nullptr);
        // This is the side towards the lower column or row, whatever the direction of travel. From
        // column 3, it is the partition to column 2, even if the tool comes from the right. Each
        // partition between two cells of the line is therefore reached once.
        level.partitions->BreakPartition(square, horizontal ? square->GetNeighbor(-1, 0) : square->GetNeighbor(0, -1));
        co_await Seconds(lineStepTime);
    }
    // Applied once the whole line has been cleared, not cell by cell as in `Meteor`.
    for (Square* square : squares) square->OnShovelApply();
}

std::vector<Square*> BoosterEffects::MeteorArea(const Tool& /*tool*/, const Square& target) const {
    std::vector<Square*> squares;
    // A level can define its own area as offsets in columns and rows from the target. If it has
    // none, the area around the target is used.
    for (const Vec2 away : level.aoe)
        squares.push_back(
            level.GetSquare(target.col + static_cast<int>(away.x), target.row + static_cast<int>(away.y)));
    if (level.aoe.empty()) squares = level.SquaresOf(GetSquaresAround(level.Board(), target.cell, meteorRadius));
    // Offsets from a target near the edge can lead off the board, so missing cells are dropped
    // along with those that aren't part of it.
    std::erase_if(squares, [](const Square* square) { return !square || square->IsNone(); });
    return squares;
}

Routine BoosterEffects::MeteorShower(Tool tool, WeakRef<Square> target) {
    level.moves->OnMove(false);
    flyingMeteors = 0;
    std::vector<Square*> squares = MeteorArea(tool, *target);
    const WeakRef<SceneObject> region = level.effects->PlayEffect("meteor_region", target->Position(), 0);
    Random& random = Random::Rules();
    co_await Seconds(Util::GetRandomFloat(delayShowerStart));
    int left = meteors;
    // Each round visits the cells in a new random order, so a cell can be hit more than once: in
    // an area of 5 cells without goals, the 12 stars fall in rounds of 5, 5 and 2. A round that
    // launches nothing ends the shower, so an empty area or a decided level can't keep the loop
    // running.
    for (bool launched = true; left > 0 && launched;) {
        launched = false;
        Shuffle(random, squares);
        for (Square* square : squares) {
            if (left == 0 || IsDecided()) break;
            // A cell that is passed over uses up no star and causes no delay.
            if (square != target && level.goals->HasTarget(*square) && random.Range(0, 100) >= probForSqsWithTarget)
                continue;
            launched = true;
            --left;
            ++flyingMeteors;
            // Stars for cells to the right of the target come from the right, and all others from
            // the left.
            level.StartOnBoard(Meteor(tool.effect, square, square->col > target->col));
            co_await Seconds(Util::GetRandomFloat(delayBetwMeteors));
        }
        co_await Seconds(Util::GetRandomFloat(delayBetwBatches));
    }
    // The stars land in coroutines of their own, so the tool must not end while some are in the
    // air. The limit keeps a star that never lands from holding up the board for good.
    for (float waited = 0; flyingMeteors > 0 && waited < longestMeteorWait; waited += meteorPoll)
        co_await Seconds(meteorPoll);
    // The region is held weakly, because it may be gone after all these waits.
    if (region) Tween::Fade(*region, 0, regionFade, {.end = [region] { region->Destroy(); }});
}

// Check the goals too, because the state of the level only changes after the board has settled.
bool BoosterEffects::IsDecided() const {
    // Without any targets, only the state of the level counts, so an empty list doesn't end the
    // shower.
    return level.gameStatus() != GameState::Playing ||
           (!level.goals->GetTargets().empty() && level.goals->AllTargetsAchieved());
}

Routine BoosterEffects::Meteor(const char* effect, WeakRef<Square> target, bool fromRight) {
    const Vec2 place = target->Position();
    const Vec2 sky = place + Vec2{fromRight ? meteorStartOffset.x : -meteorStartOffset.x, meteorStartOffset.y};
    // Without a hand to throw it, a star for a cell at {0, 0} starts at {-3, 9}, or at {3, 9} if
    // it comes from the right.
    const Vec2 from = LevelCharacter::Get().Hand(fromRight).value_or(sky);
    if (const auto shown = level.effects->PlayEffect(effect, from, meteorFlight))
        Tween::MoveWorld(*shown, place, meteorFlight);
    co_await Seconds(meteorFlight);
    // From here on there are no more waits, so the hit is done by the time `MeteorShower` next
    // checks the counter.
    --flyingMeteors;
    level.cues->Play(BoardCue::StarLands, place);
    Hit(*target, target.Get());
    // Breaks the partitions towards the previous column and the previous row, not those on the
    // other two sides.
    for (const Coord before : {Coord{-1, 0}, Coord{0, -1}})
        level.partitions->BreakPartition(target.Get(), target->GetNeighbor(before.col, before.row));
    target->OnShovelApply();
    target->Highlight(0);
}

}  // namespace brisklane
