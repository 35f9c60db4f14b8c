/*
 * Shows the stars and the score of a finished level. Both are read from LevelManager when the
 * popup is enabled, so they must be final by then.
 */
#include "trial/MenuComplete.h"

#include "board/LevelManager.h"
#include "board/goals/Score.h"
#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(MenuComplete);

namespace {

constexpr float countTime = 0.8f;  // seconds

}  // namespace

void MenuComplete::Enabled() {
    IngameBasePopup::Enabled();
    const int earned = LevelManager::Instance()->score->stars;
    // With two stars earned, the objects at 0 and 1 are shown and the one at 2 is hidden.
    for (int star = 0; star < std::ssize(stars); ++star) stars[star]->SetActive(star < earned);
    StartRoutine(CountScore());
}

Routine MenuComplete::CountScore() {
    const int points = LevelManager::Instance()->score->points;
    for (float time = 0; time < countTime; time += Clock::FrameTime()) {
        // Halfway, at 0.4 seconds, 1000 points show as 500. The product is a double because a
        // float can't hold large scores exactly.
        score->text = std::to_string(static_cast<int>(static_cast<double>(points) * time / countTime));
        co_await NextFrame();
    }
    // The loop ends before it reaches the full score, so the exact number is written here.
    score->text = std::to_string(points);
}

void MenuComplete::OnPopupClose() {
    HidePopup([] { LevelManager::Instance()->SetGameStatus(GameState::PlayScreen); });
}

}  // namespace brisklane
