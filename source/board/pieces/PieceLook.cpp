/*
 * Shows a piece as a coloured body sprite or, for a power-up, as an animated figure made from a
 * template. Show switches between the two, and the other methods act on the drawables found below
 * the object at that moment. Whether the body is enabled also records whether the whole image is
 * visible, even when a figure has taken its place.
 */
#include "board/pieces/PieceLook.h"

#include <fmt/core.h>

#include "board/PieceColors.h"
#include "board/PowerupKinds.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(PieceLook);

namespace {

// New pieces fade in above the board.
constexpr float fadeInTime = 0.12f;
constexpr float longestIdleDelay = 1;

Sprite SpriteOf(ItemsTypes type, int color) {
    if (type == ItemsTypes::INGREDIENT)
        return color == GetIngredientColor(TargetType::INGREDIENT2) ? "pieces/ingredient_1" : "pieces/ingredient_0";
    const PieceColor* known = FindColor(color);
    // A special piece adds its own images.
    return type == ItemsTypes::SPECIAL || !known ? Sprite() : Sprite(fmt::format("pieces/{}", known->name));
}

std::vector<Drawable*> ShownAt(const SceneObject& object) {
    std::vector<Drawable*> shown;
    object.CollectInChildren(shown, true);
    return shown;
}

}  // namespace

void PieceLook::Show(ItemsTypes type, int color) {
    const PowerupKind* powerup = FindPowerup(type);
    // The old figure goes in any case, so repeated calls don't pile up figures, and a power-up can
    // turn back into a plain piece.
    if (figure) figure->Object().Destroy();
    figure = nullptr;
    body->sprite = powerup ? Sprite() : SpriteOf(type, color);
    if (!powerup) return;
    const WeakRef<SceneObject> made = CreateFromTemplate("board/power_up", &Object());
    figure = made ? made->Get<Skeleton>() : nullptr;
    if (!figure) return;
    // A hidden piece can change its type, and its new figure must stay hidden too.
    figure->SetEnabled(body->IsEnabled());
    if (powerup->aura) CreateFromTemplate(powerup->aura, made.Get());
    figure->Play(powerup->formation ? powerup->formation : powerup->look);
    // Start after a random delay, so that neighbouring power-ups don't move in step.
    figure->Queue(powerup->look, true, Random::Effects().Range(0.0f, longestIdleDelay));
}

void PieceLook::SetVisible(bool on) {
    // Without this check, a repeated call would start the fade again on a piece that is already
    // visible.
    if (on == body->IsEnabled()) return;
    if (on) {
        body->color.a = 0;
        Tween::Fade(body->Object(), 1, fadeInTime);
    }
    for (Drawable* shown : ShownAt(Object())) shown->SetEnabled(on);
}

void PieceLook::SyncVisibility(SceneObject& image) {
    for (Drawable* shown : ShownAt(image)) shown->SetEnabled(body->IsEnabled());
}

void PieceLook::Raise(int by) {
    // Adding the same number to each order keeps the parts in their order among themselves. Calls
    // add up, so a negative number undoes an earlier raise.
    for (Drawable* shown : ShownAt(Object())) shown->order += by;
}

void PieceLook::Play(const std::string& trigger) {
    if (auto* animator = Object().Get<Animator>()) animator->SetTrigger(trigger);
}

void PieceLook::Gather(int cols, int rows) {
    const auto side = [](int way, char back, char on) {
        return way == 0 ? std::string() : fmt::format("{}{}", way < 0 ? back : on, std::abs(way));
    };
    // A distance of 0 adds nothing to the name: -2 columns and 1 row give "FRM-L2B1", and 0
    // columns and -1 row give "FRM-T1". Distances for which the animator has no parameter fall
    // back to "destroy".
    const std::string trigger = "FRM-" + side(cols, 'L', 'R') + side(rows, 'T', 'B');
    const auto* animator = Object().Get<Animator>();
    Play(animator && animator->HasParameter(trigger) ? trigger : "destroy");
}

}  // namespace brisklane
