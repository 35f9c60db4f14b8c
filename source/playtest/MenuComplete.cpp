/*
 * Shows the result of a level: for a short time the score counts up while the bar advances and
 * stars light up. `Enabled` clears the stars and the bar before it starts the routine, which reads
 * the final points and stars from the `LevelManager`.
 */
#include "playtest/MenuComplete.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/goals/Score.h"
#include "board/panel/ProgressBarScript.h"
#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(MenuComplete);

namespace {

constexpr float countTime = 0.8f;  // seconds

// Returns how much of the next star's score is reached, from 0 to 1. With all stars, the bar is full.
float ProgressToNextStar(int points, int earned) {
    const LevelConfig& text = LevelManager::Instance()->LC;
    const int thresholds[] = {0, text.star1, text.star2, text.star3};
    // With 3 stars there is no next threshold, and `earned + 1` would be past the end of the
    // array.
    if (earned + 1 >= std::ssize(thresholds)) return 1;
    const int from = thresholds[earned], to = thresholds[earned + 1];
    // With thresholds of 1000 and 3000, 1500 points give 0.25. The `max` avoids a division by zero
    // when two thresholds are equal.
    return std::clamp(static_cast<float>(points - from) / static_cast<float>(std::max(to - from, 1)), 0.0f, 1.0f);
}

}  // namespace

void MenuComplete::Enabled() {
    IngameBasePopup::Enabled();
    ShowStars(0);
    bar->ResetBar();
    StartRoutine(CountScore());
}

void MenuComplete::ShowStars(int earned) {
    for (int star = 0; star < std::ssize(stars); ++star) stars[star]->SetActive(star < earned);
}

Routine MenuComplete::CountScore() {
    const int points = LevelManager::Instance()->score->points;
    const int earned = LevelManager::Instance()->score->stars;
    const float begun = ProgressToNextStar(points, earned);
    int shown = 0;
    for (float time = 0; time < countTime; time += Clock::FrameTime()) {
        score->text = std::to_string(static_cast<int>(static_cast<double>(points) * time / countTime));
        // The steps add up to about `earned + begun`: with 2 stars and 0.25 of the next, 2.25 in
        // all.
        bar->AddValue((static_cast<float>(earned) + begun) * Clock::FrameTime() / countTime);
        if (bar->IsFull()) ShowStars(++shown);
        co_await NextFrame();
    }
    // The last frame rarely falls exactly on `countTime`, so the exact results are set after the
    // loop.
    score->text = std::to_string(points);
    ShowStars(earned);
    bar->UpdateDisplay(begun);
}

void MenuComplete::OnPopupClose() {
    HidePopup([] { LevelManager::Instance()->SetGameStatus(GameState::PlayScreen); });
}

}  // namespace brisklane
