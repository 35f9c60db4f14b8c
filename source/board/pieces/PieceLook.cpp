#include "board/pieces/PieceLook.h"

#include <numbers>

#include "board/pieces/Item.h"
#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(PieceLook);

namespace {

constexpr float appearTime = 0.25f;
constexpr float vanishTime = 0.22f;
constexpr float landTime = 0.16f;
constexpr float nudgeTime = 0.25f;
constexpr float nudgeWay = 0.3f;

constexpr std::array<std::string_view, maxColors> colorSprites = {"pieces/red",  "pieces/orange", "pieces/pink",
                                                                  "pieces/blue", "pieces/green",  "pieces/yellow"};

Sprite SpriteOf(ItemsTypes type, int color) {
    switch (type) {
        case ItemsTypes::VERTICAL_STRIPPED:
            return "pieces/v_rocket";
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return "pieces/h_rocket";
        case ItemsTypes::EXPLOSIVE:
            return "pieces/bomb";
        case ItemsTypes::RAINBOW:
            return "pieces/rainbow";
        case ItemsTypes::PROPELLER:
            return "pieces/propeller";
        case ItemsTypes::TNT:
            return "pieces/tnt";
        case ItemsTypes::INGREDIENT:
            return color == GetIngredientColor(TargetType::INGREDIENT2) ? "pieces/ingredient_1" : "pieces/ingredient_0";
        default:
            return color >= 0 && color < maxColors ? Sprite(colorSprites[color]) : Sprite();
    }
}

}  // namespace

void PieceLook::Show(ItemsTypes type, int color) { body->sprite = SpriteOf(type, color); }

void PieceLook::SetVisible(bool on) { body->SetEnabled(on); }

void PieceLook::Rest() {
    movement.Stop();
    Object().SetScale(1);
    Object().SetPosition({});
}

void PieceLook::Play(std::string_view trigger) {
    Rest();
    if (trigger.starts_with("wrongMatch")) {
        const char side = trigger.back();
        const Vec2 way{side == 'L'   ? -1.0f
                       : side == 'R' ? 1.0f
                                     : 0.0f,
                       side == 'D'   ? -1.0f
                       : side == 'U' ? 1.0f
                                     : 0.0f};
        movement = StartRoutine(Nudge(way * nudgeWay));
    } else if (trigger == "destroy" || trigger == "disAppear") {
        movement = StartRoutine(Vanish());
    } else if (trigger == "appear" || trigger == "pregameBoostAppearing") {
        movement = StartRoutine(Pulse(appearTime, 0.2f, 1.25f, 1));
    } else if (trigger == "stop") {
        movement = StartRoutine(Pulse(landTime, 1, 0.92f, 1));
    }
}

Routine PieceLook::Pulse(float seconds, float from, float middle, float to) {
    for (float t = 0; t < 1; t += Clock::FrameTime() / seconds) {
        Object().SetScale(t < 0.5f ? std::lerp(from, middle, 2 * t) : std::lerp(middle, to, 2 * t - 1));
        co_await NextFrame();
    }
    Object().SetScale(to);
}

Routine PieceLook::Nudge(Vec2 way) {
    for (float t = 0; t < 1; t += Clock::FrameTime() / nudgeTime) {
        Object().SetPosition(way * std::sin(t * std::numbers::pi_v<float>));
        co_await NextFrame();
    }
    Object().SetPosition({});
}

Routine PieceLook::Vanish() {
    for (float t = 0; t < 1; t += Clock::FrameTime() / vanishTime) {
        Object().SetScale(t < 0.3f ? 1 + t * 0.5f : 1.15f * (1 - t) / 0.7f);
        co_await NextFrame();
    }
    Object().SetScale(0);
    TellEnd();
}

void PieceLook::Gather(Vec2 way) {
    Rest();
    movement = StartRoutine(GatherCor(way));
}

Routine PieceLook::GatherCor(Vec2 way) {
    for (float t = 0; t < 1; t += Clock::FrameTime() / vanishTime) {
        Object().SetPosition(way * (t * t));
        co_await NextFrame();
    }
    Object().SetScale(0);
    TellEnd();
}

void PieceLook::TellEnd() {
    if (Item* item = Object().GetInParents<Item>()) item->SetAnimationDestroyingFinished();
}

}  // namespace brisklane
