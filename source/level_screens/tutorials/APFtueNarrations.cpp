/*
 * Defines the tutorial steps that show a text and wait for the player to look, tap, double-tap,
 * swap or choose a tool. OnStepInit reads the entries of the script by position and hands over to
 * the base class last, when the fields are set. AdaptToBoard then fits the step to the pieces that
 * are really there, IsPossible tells whether the step makes sense now, and Show and PointerTargets
 * draw attention to the place. The Can methods restrict the player to the move that the step asks
 * for.
 */
#include "level_screens/tutorials/APFtueNarrations.h"

#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "engine/core/Log.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/Scenes.h"
#include "level_screens/boosters/BoostIcon.h"
#include "level_screens/tutorials/TutorialOverlay.h"
#include "level_screens/tutorials/TutorialSubject.h"

namespace brisklane {

namespace {

float ReadSeconds(const std::string& text) { return static_cast<float>(ReadNumber(text)); }

// If the script names no cell, returns one outside every board, so that the step is never possible.
Coord ReadTarget(const std::string& text) {
    const TutorialSubject target = ReadSubject(text);
    return target.cells.empty() ? Coord{-1, -1} : target.cells.front();
}

SceneObject* FindObject(const TutorialSubject& subject) {
    return subject.object.empty() ? nullptr : Scenes::FindObject(subject.object);
}

// A cell outside the board has no square and gives the default position.
Vec2 PositionOf(Coord at) {
    const Square* square = LevelManager::Instance()->GetSquare(at.col, at.row);
    return square ? square->Position() : Vec2();
}

// An item that has no square is on no cell.
bool IsOnCell(const Item& item, Coord at) { return item.square && Coord{item.square->col, item.square->row} == at; }

// Returns null if the scene has no icon of this kind, so callers need a check or an earlier
// IsPossible.
BoostIcon* FindTool(BoostType kind) {
    for (BoostIcon* icon : Scenes::FindAll<BoostIcon>())
        if (icon->type == kind) return icon;
    return nullptr;
}

}  // namespace

// --- a point

void APFtueNarrationWithPoint::OnStepInit(const APFTUEStepData& data) {
    // The pointer and the explanation have separate subjects: entry 2 is what the pointer shows,
    // and entry 5 is what the text is about. The cells of both are gathered in one list. A missing
    // entry makes at() throw, and APFtueManager then skips the step.
    pointedAt = ReadSubject(data.Data.at(2));
    pointerAnimName = data.Data.at(3);
    uiDelay = ReadSeconds(data.Data.at(4));
    explained = ReadSubject(data.Data.at(5));
    cells = pointedAt.cells;
    cells.insert(cells.end(), explained.cells.begin(), explained.cells.end());
    APFtueNarrationBase::OnStepInit(data);
}

// Things named by kind have no fixed place in the script, so their cells are looked up on the
// current board.
void APFtueNarrationWithPoint::AdaptToBoard(LevelManager& level) {
    for (const Cell cell : FindThings(level, explained.things)) cells.push_back(level.Board().Place(cell));
}

// The thing that this step explains may be missing on the board.
bool APFtueNarrationWithPoint::IsPossible(LevelManager& /*level*/) const {
    return explained == TutorialSubject() || !cells.empty() || FindObject(explained);
}

// The pointer and the highlight are independent, so a step may have both, one or neither.
void APFtueNarrationWithPoint::Show(TutorialOverlay& overlay) {
    if (!PointerTargets().empty()) ShowPointer(overlay);
    if (SceneObject* object = FindObject(explained))
        spotlight.HighlightOnCanvas(*object, overlay.HighlightOrder(), false);
}

std::vector<Vec2> APFtueNarrationWithPoint::PointerTargets() const {
    // A cell takes precedence over a scene object. An object with a rectangle is pointed at in its
    // middle, as its position may be elsewhere.
    if (!pointedAt.cells.empty()) return {PositionOf(pointedAt.cells.front())};
    const SceneObject* object = FindObject(pointedAt);
    return object ? std::vector{object->HasRect() ? object->WorldRect().Center() : object->WorldPosition()}
                  : std::vector<Vec2>();
}

// --- a tool on a cell

void APFtueNarrationWithTap::OnStepInit(const APFTUEStepData& data) {
    // ReadTarget always gives one cell, so the other methods can use cells.front() without a
    // check.
    cells = {ReadTarget(data.Data.at(2))};
    pointerAnimName = data.Data.at(3);
    uiDelay = ReadSeconds(data.Data.at(4));
    APFtueNarrationBase::OnStepInit(data);
}

bool APFtueNarrationWithTap::CanTapSquare(const Square& square) const {
    return Coord{square.col, square.row} == cells.front();
}

bool APFtueNarrationWithTap::IsPossible(LevelManager& level) const {
    const BoostType tool = level.boosters->ActivatedBoost();
    // The tap is meant to use a tool that the player has already chosen, so the step isn't
    // possible before that.
    if (tool == BoostType::None || tool == BoostType::Hand) return false;
    const Square* square = level.GetSquare(cells.front().col, cells.front().row);
    if (!square || square->IsNone()) return false;
    // Some tools can't be used on ingredients.
    return square->item ? square->item->currentType != ItemsTypes::INGREDIENT : square->IsHaveDestroybleObstacle();
}

std::vector<Vec2> APFtueNarrationWithTap::PointerTargets() const { return {PositionOf(cells.front())}; }

// --- a power-up

void APFtueNarrationWithDoubleTap::OnStepInit(const APFTUEStepData& data) {
    cells = {ReadTarget(data.Data.at(2))};
    pointerAnimName = data.Data.at(3);
    uiDelay = ReadSeconds(data.Data.at(4));
    APFtueNarrationBase::OnStepInit(data);
}

bool APFtueNarrationWithDoubleTap::CanDoubleTapItem(const Item& item) const { return IsOnCell(item, cells.front()); }

// Falling pieces may have moved the power-up, so choose the nearest one.
void APFtueNarrationWithDoubleTap::AdaptToBoard(LevelManager& level) {
    // The asked position is worked out once, from the script's cell, before that cell is replaced
    // below.
    const auto distance = [asked = PositionOf(cells.front())](const Item* item) {
        return Distance(item->square->Position(), asked);
    };
    std::vector<Item*> powerups = level.GetItems();
    std::erase_if(powerups, [](const Item* item) { return !IsTypePowerup(item->currentType); });
    const auto nearest = std::ranges::min_element(powerups, {}, distance);
    // If the power-ups are 2 and 3 squares away, the step moves to the one 2 squares away. Without
    // a power-up, the script's cell stays, and IsPossible then rejects the step.
    if (nearest != powerups.end()) cells = {{(*nearest)->square->col, (*nearest)->square->row}};
}

bool APFtueNarrationWithDoubleTap::IsPossible(LevelManager& level) const {
    const Item* item = level.GetItem(cells.front().col, cells.front().row);
    // With a tool active, a tap would use the tool, so the step waits for a board without one.
    return item && IsTypePowerup(item->currentType) && level.boosters->ActivatedBoost() == BoostType::None;
}

std::vector<Vec2> APFtueNarrationWithDoubleTap::PointerTargets() const { return {PositionOf(cells.front())}; }

// --- a swap

void APFtueNarrationWithSwap::OnStepInit(const APFTUEStepData& data) {
    // Entry 2 can name things instead of a cell. In that case swapFrom is only a placeholder
    // outside the board until AdaptToBoard finds a real move.
    things = ReadSubject(data.Data.at(2)).things;
    swapFrom = ReadTarget(data.Data.at(2));
    swapTo = ReadTarget(data.Data.at(3));
    pointerAnimName = data.Data.at(4);
    uiDelay = ReadSeconds(data.Data.at(5));
    cells = ReadSubject(data.Data.at(6)).cells;
    // The two swapped cells belong to the shown cells even if the script lists no others.
    cells.insert(cells.begin(), {swapFrom, swapTo});
    APFtueNarrationBase::OnStepInit(data);
}

// Dragging either piece onto the other makes the same swap, so both directions count.
bool APFtueNarrationWithSwap::CanSwapItems(const Item& dragged, const Item& other) const {
    return (IsOnCell(dragged, swapFrom) && IsOnCell(other, swapTo)) ||
           (IsOnCell(dragged, swapTo) && IsOnCell(other, swapFrom));
}

// For a swap given by things, looks for a move that involves them and takes its cells in place of
// the script's. If there is none, the step only explains the things and asks for no swap.
void APFtueNarrationWithSwap::AdaptToBoard(LevelManager& level) {
    if (things.empty()) return;
    const BoardData& board = level.Board();
    std::vector<Cell> shownCells = FindThings(level, things);
    // The move has to be found while the list holds nothing but the things themselves, because the
    // cells of the move are added to it afterwards.
    const auto move = FindMoveFor(board, shownCells);
    onlyExplains = !move;
    if (move) {
        swapFrom = board.Place(move->from);
        swapTo = board.Place(move->to);
        shownCells.insert(shownCells.end(), {move->from, move->to});
        shownCells.insert(shownCells.end(), move->matched.begin(), move->matched.end());
    }
    cells.clear();
    for (const Cell cell : shownCells) cells.push_back(board.Place(cell));
}

// A step that only explains needs at least one cell to show. Otherwise the swap must be allowed on
// the board as it is now.
bool APFtueNarrationWithSwap::IsPossible(LevelManager& level) const {
    return onlyExplains ? !cells.empty() : CanSwap(level.Board(), swapFrom, swapTo);
}

void APFtueNarrationWithSwap::Show(TutorialOverlay& overlay) {
    if (onlyExplains) return;
    // The script can't know the direction of a move that was found on the board. From column 3 to
    // column 4 the pointer swipes right, and within one column it swipes down.
    if (!things.empty()) pointerAnimName = swapFrom.col < swapTo.col ? "swipe right" : "swipe down";
    ShowPointer(overlay);
}

std::vector<Vec2> APFtueNarrationWithSwap::PointerTargets() const { return {PositionOf(swapFrom), PositionOf(swapTo)}; }

// --- a tool

void APFtueNarrationWithPowerupSelect::OnStepInit(const APFTUEStepData& data) {
    boostType = GetBoostTypeFromStr(data.Data.at(2));
    pointerAnimName = data.Data.at(3);
    uiDelay = ReadSeconds(data.Data.at(4));
    APFtueNarrationBase::OnStepInit(data);
}

// The icon must exist and be unlocked, and no tool may be active yet, since choosing one is the
// task.
bool APFtueNarrationWithPowerupSelect::IsPossible(LevelManager& level) const {
    const BoostIcon* tool = FindTool(boostType);
    return tool && tool->IsUnlocked() && level.boosters->ActivatedBoost() == BoostType::None;
}

void APFtueNarrationWithPowerupSelect::Show(TutorialOverlay& overlay) {
    // Relies on IsPossible having found the icon; there is no check for null here.
    BoostIcon& tool = *FindTool(boostType);
    tool.SetToInitCount();
    spotlight.HighlightOnCanvas(tool.Object(), overlay.HighlightOrder(), true);
    ShowPointer(overlay);
}

std::vector<Vec2> APFtueNarrationWithPowerupSelect::PointerTargets() const {
    const BoostIcon* tool = FindTool(boostType);
    // The icon carries its own marker object for the pointer, so the place can be set in the
    // scene.
    return {tool ? tool->Object().Need("dmy_ftue").WorldPosition() : Vec2()};
}

}  // namespace brisklane
