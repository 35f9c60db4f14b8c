#include "level_screens/tutorials/APFtueStep.h"

#include "board/BoardActivity.h"
#include "board/LevelManager.h"
#include "board/effects/GameFieldAnim.h"
#include "board/hints/AI.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/moves/MoveInput.h"
#include "engine/core/Log.h"
#include "engine/device/Input.h"
#include "level_screens/tutorials/APFtueManager.h"
#include "level_screens/tutorials/TutorialOverlay.h"

namespace brisklane {

namespace {

// In seconds.
constexpr double pollInterval = 0.1;
constexpr double speechDelay = 0.2;

bool IsReady(LevelManager& level) {
    return level.gameStatus() == GameState::Playing && level.fieldAnim->IsGameFieldAnimationFinished() &&
           level.activity->IsSettled();
}

// Once the level is won or lost, a tutorial would only cover the next screen.
bool IsLevelOver(const LevelManager& level) {
    switch (level.gameStatus()) {
        case GameState::PreWinAnimations:
        case GameState::Win:
        case GameState::PreFailed:
        case GameState::GameOver:
            return true;
        default:
            return false;
    }
}

TutorialOverlay* Overlay() { return APFtueManager::Instance() ? APFtueManager::Instance()->overlay.Get() : nullptr; }

}  // namespace

void APFtueStep::OnStepOver() { APFtueManager::Instance()->GotoNextStep(); }

void APFtueNarrationBase::OnStepInit(const APFTUEStepData& data) {
    LevelManager::Instance()->AllowPause(false);
    StartRoutine(Appear(data.Data.at(0), data.Data.at(1), data.DarkLayerOpacity));
}

Routine APFtueNarrationBase::Appear(std::string position, std::string textId, float opacity) {
    co_await EndOfFrame();
    co_await EndOfFrame();
    LevelManager& level = *LevelManager::Instance();
    // Stay dark between two texts, but let the player see what a move does.
    if (!IsReady(level)) Overlay()->SetDarkLayerActiveOpacity(0);
    while (!IsReady(level)) co_await Seconds(pollInterval);
    co_await Seconds(uiDelay + speechDelay);
    while (!IsReady(level)) co_await Seconds(pollInterval);

    AdaptToBoard(level);
    if (IsPossible(level)) {
        shown = true;
        Overlay()->SetDarkLayerActiveOpacity(opacity);
        Overlay()->ShowText(position, textId, onlyExplains);
        if (onlyExplains) Overlay()->CatchTouches(nullptr);
        Show(*Overlay());
        do {
            // Call the gardener again and again, because she only comes when she is idle.
            LevelCharacter::Get().SetState(CharacterState::DervoOut);
            co_await Seconds(pollInterval);
        } while (!IsReady(level) || IsPossible(level));
    }
    LogWarning("The tutorial of level {} skips \"{}\": the board does not allow it", level.currentLevel, textId);
    OnStepOver();
}

void APFtueNarrationBase::Update() {
    LevelManager& level = *LevelManager::Instance();
    if (IsLevelOver(level)) return APFtueManager::Instance()->FTUEComplete();
    const bool isPaused = level.gameStatus() == GameState::Pause;  // a tap on the popup above doesn't count
    if (shown && onlyExplains && !isPaused && Input::PointerReleased()) return OnStepOver();
    // Without a window, the board is not rendered until the first screenshot, so there is nothing to highlight before.
    if (shown && !areCellsHighlighted && level.IsRendered()) HighlightCells(level);
}

void APFtueNarrationBase::HighlightCells(LevelManager& level) {
    areCellsHighlighted = true;
    std::vector<Square*> squares;
    for (const Coord at : cells)
        if (Square* square = level.GetSquare(at.col, at.row)) squares.push_back(square);
    // Highlight the cells, their pieces, and obstacles, which are in the middle of their cells.
    for (const auto& thing : level.GameField->Children())
        if (std::ranges::count(squares, level.SquareAt(thing->WorldPosition())) > 0) spotlight.HighlightInWorld(*thing);
    std::vector<Square*> changing;
    if (const std::vector<Vec2> touch = RequestedTouch(); touch.size() == 2)
        for (const Vec2 place : touch) changing.push_back(level.SquareAt(place));
    level.ai->StartRoutine_CreateFTUEBorder(squares, changing);
}

std::vector<Vec2> APFtueNarrationBase::RequestedTouch() const {
    if (!shown) return {};
    return onlyExplains ? std::vector{Vec2()} : PointerTargets();
}

void APFtueNarrationBase::ShowPointer(TutorialOverlay& overlay) const {
    const LevelManager& level = *LevelManager::Instance();
    overlay.PointAt([self = WeakRef(this)] { return self->PointerTargets().front(); },
                    {pointerAnimName, LevelView::squareWidth * level.GameField->Scale().x});
}

void APFtueNarrationBase::Destroyed() {
    spotlight.SwitchOff();
    if (LevelManager* level = LevelManager::Instance().Get()) {
        level->ai->ClearBorder();
        level->AllowPause(true);
    }
    if (TutorialOverlay* overlay = Overlay()) overlay->Clear();
}

}  // namespace brisklane
