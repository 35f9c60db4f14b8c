#include "board/pieces/PieceLook.h"

#include "board/pieces/Item.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(PieceLook);

namespace {

constexpr float gatherTime = 0.22f;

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

void PieceLook::Gather(Vec2 way) {
    Tween::Move(Object(), way, gatherTime, {.ease = Ease::InQuad, .end = [self = Ref(this)] {
                                                self->SetVisible(false);
                                                if (Item* item = self->Object().GetInParents<Item>())
                                                    item->SetAnimationDestroyingFinished();
                                            }});
}

}  // namespace brisklane
