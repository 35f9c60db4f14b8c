/*
 * Compares the remaining limit with the shown text in every frame, and updates the color, the clip
 * and the warnings only when the text changes. Enabled clears the text, so the first Update with a
 * level goes through.
 */
#include "level_screens/LimitCounter.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/draw/Label.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(LimitCounter);

constexpr int fewMoves = 5;
constexpr int fewSeconds = 30;
constexpr double timeOutInterval = 30;

void LimitCounter::Enabled() {
    txt = Object().Get<Label>();
    txt->text.clear();
    alert = false;
    // Lets the first time warning sound at once, even at game time 0, since 0 >= -30 + 30.
    lastTime = -timeOutInterval;
}

void LimitCounter::Update() {
    const LevelManager* level = LevelManager::Instance().Get();
    if (!level) return;
    const bool timed = level->LC.limitType == LIMIT::TIME;
    const int left = std::max(level->Limit, 0);
    // 65 seconds become "1:05", while 65 moves become "65".
    const std::string text = timed ? fmt::format("{}:{:02}", left / 60, left % 60) : std::to_string(left);
    if (std::exchange(txt->text, text) == text) return;

    if (auto* player = Object().Get<ClipPlayer>()) player->Play("press");
    // Don't warn while the leftover moves or seconds of a won level are counted down.
    const bool isLow = left <= (timed ? fewSeconds : fewMoves) && level->gameStatus() != GameState::PreWinAnimations;
    const bool isHard = level->LC.levelDifficulty >= LevelDifficulty::HARD;
    txt->color = isLow ? clrLowLimit : isHard ? clrHard : clr;
    if (isLow)
        Warn(timed);
    else
        alert = false;
}

void LimitCounter::Warn(bool timed) {
    if (!timed) {
        // Sounds once, and again only after Update has reset `alert` because the moves rose above
        // the threshold.
        if (!std::exchange(alert, true)) SoundBase::PlayOneShot(&SoundBase::alert);
    } else if (Clock::GameTime() >= lastTime + timeOutInterval) {
        lastTime = Clock::GameTime();
        SoundBase::PlayOneShot(&SoundBase::timeOut);
    }
}

}  // namespace brisklane
