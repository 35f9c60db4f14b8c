/*
 * Slides the whole board in from the right, lets it overshoot its place slightly, and then lets
 * the player move. `AnimateField` puts the board off to the side and starts `ComeIn`, which moves
 * it every frame, clears `coming` at the end and calls `EndAnimGamField`. Both versions of
 * `ShakeGrid` do nothing.
 */
#include "board/blasts/GameFieldAnim.h"

#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// In seconds: the sound, the overshoot, the arrival, and the moment from which the player may move.
constexpr float swishAt = 0.25f;
constexpr float overshootAt = 0.7f;
constexpr float arriveAt = 0.8f;
constexpr float endAt = 1;
constexpr float startsRight = 15;
constexpr float overshoot = -0.2f;

}  // namespace

void GameFieldAnim::AnimateField(Vec2 place) {
    level.GameField->SetPosition(place + Vec2{startsRight, 0});
    coming = true;
    level.StartOnBoard(ComeIn(place));
}

Routine GameFieldAnim::ComeIn(Vec2 place) {
    const double begun = Clock::GameTime();
    bool swished = false;
    for (float time = 0; time < endAt; time = static_cast<float>(Clock::GameTime() - begun)) {
        // Halfway to the overshoot, at 0.35 seconds, the board is still 7.4 to the right of its
        // place.
        const float away = time < overshootAt ? std::lerp(startsRight, overshoot, time / overshootAt)
                           : time < arriveAt
                               ? std::lerp(overshoot, 0.0f, (time - overshootAt) / (arriveAt - overshootAt))
                               : 0;
        level.GameField->SetPosition(place + Vec2{away, 0});
        // `std::exchange` lets the sound through once, on the first frame at or after `swishAt`.
        if (time >= swishAt && !std::exchange(swished, true)) SwishSound();
        co_await NextFrame();
    }
    // A long frame can end the loop before the board has reached its exact place.
    level.GameField->SetPosition(place);
    coming = false;
    EndAnimGamField();
}

void GameFieldAnim::EndAnimGamField() {
    // The plane that drops power-ups ends the start by itself.
    if (level.gameStatus() != GameState::NPCPlaneAnim) level.SetGameStatus(GameState::Playing);
}

void GameFieldAnim::SwishSound() { SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::swish, 1)); }

void GameFieldAnim::ShakeGrid(ItemsTypes, float) {}
void GameFieldAnim::ShakeGrid(ItemsTypes, ItemsTypes, float) {}

}  // namespace brisklane
