#include "board/pieces/PieceLook.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(PieceLook);

namespace {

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

void PieceLook::Play(const std::string& trigger) {
    if (auto* animator = Object().Get<Animator>()) animator->SetTrigger(trigger);
}

void PieceLook::Gather(int cols, int rows) {
    const auto side = [](int way, char back, char on) {
        return way == 0 ? std::string() : fmt::format("{}{}", way < 0 ? back : on, std::abs(way));
    };
    const std::string trigger = "FRM-" + side(cols, 'L', 'R') + side(rows, 'T', 'B');
    const auto* animator = Object().Get<Animator>();
    Play(animator && animator->HasParameter(trigger) ? trigger : "destroy");
}

}  // namespace brisklane
