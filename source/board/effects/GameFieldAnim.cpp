/*
 * Moves the whole board: it slides in from the right, and shakes when power-ups fire.
 * `AnimateField` starts one routine for the picture and one for the rules. They share
 * `isSlidingIn`, which the second routine clears when it sets the final position and starts the
 * game. Shakes are clips on a `ClipPlayer`, which is added to the board when first needed.
 */
#include "board/effects/GameFieldAnim.h"

#include <boost/describe/enum_to_string.hpp>

#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/motion/ClipPlayer.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

namespace {

// Seconds from the start until the sound, the overshoot, the arrival, and the player's first chance to move.
constexpr float swishAt = 0.05f;
constexpr float overshootAt = 0.42f;
constexpr float arriveAt = 0.52f;
constexpr float endAt = 0.6f;
constexpr float startsRight = 11;
constexpr float overshoot = -0.2f;

// Clips are found by the enumerator's name, such as "TNT", so renaming an enumerator also means
// renaming its clips.
std::string NameOf(ItemsTypes type) { return boost::describe::enum_to_string(type, ""); }

}  // namespace

void GameFieldAnim::AnimateField(Vec2 place) {
    level.GameField->SetPosition(place + Vec2{startsRight, 0});
    isSlidingIn = true;
    level.ShowOnBoard(SlideIn(place));
    level.StartOnBoard(FinishSlideIn(place));
}

Routine GameFieldAnim::FinishSlideIn(Vec2 place) {
    co_await Seconds(endAt);
    level.GameField->SetPosition(place);
    isSlidingIn = false;
    EndAnimGamField();
}

Routine GameFieldAnim::SlideIn(Vec2 place) {
    const double begun = Clock::GameTime();
    bool swished = false;
    for (float time = 0; isSlidingIn; time = static_cast<float>(Clock::GameTime() - begun)) {
        // Halfway to the overshoot, at 0.21 s, the board is 5.4 to the right of its place. At 0.47
        // s it is 0.1 to the left and on its way back.
        const float away = time < overshootAt ? std::lerp(startsRight, overshoot, time / overshootAt)
                           : time < arriveAt
                               ? std::lerp(overshoot, 0.0f, (time - overshootAt) / (arriveAt - overshootAt))
                               : 0;
        level.GameField->SetPosition(place + Vec2{away, 0});
        // The flag is set only once the time has come, so the sound plays in the first frame from
        // 0.05 s on and not again.
        if (time >= swishAt && !std::exchange(swished, true)) SwishSound();
        co_await NextFrame();
    }
}

void GameFieldAnim::EndAnimGamField() {
    // If a plane drops power-ups, `PlaneDrop` starts the game afterwards.
    if (level.gameStatus() != GameState::NPCPlaneAnim) level.SetGameStatus(GameState::Playing);
}

void GameFieldAnim::SwishSound() { SoundBase::PlayOneShot(SoundBase::Variant(&SoundBase::swish, 1)); }

void GameFieldAnim::ShakeGrid(ItemsTypes type, float delay) { ShakeGrid(NameOf(type), "", delay); }

void GameFieldAnim::ShakeGrid(ItemsTypes first, ItemsTypes second, float delay) {
    const std::string one = NameOf(first), other = NameOf(second);
    ShakeGrid(one + "-" + other, other + "-" + one, delay);
}

void GameFieldAnim::ShakeGrid(const std::string& key1, const std::string& key2, float delay) {
    if (!level.IsRendered()) return;
    SceneObject& field = *level.GameField;
    ClipPlayer* player = field.Get<ClipPlayer>();
    if (!player) {
        player = &field.Add<ClipPlayer>();
        player->clips = {"shakes"};
    }
    for (const std::string& key : {key1, key2})
        if (!key.empty() && player->Has(key)) {
            level.ShowOnBoard(Shake(key, delay));
            return;
        }
}

// Takes the name by value, because the caller's string is gone by the time the delay is over.
Routine GameFieldAnim::Shake(std::string clip, float delay) {
    if (delay > 0) co_await Seconds(delay);
    level.GameField->Need<ClipPlayer>().Play(clip);
}

}  // namespace brisklane
