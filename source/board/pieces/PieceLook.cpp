#include "board/pieces/PieceLook.h"

#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

DESCRIBE_COMPONENT(PieceLook);

namespace {

constexpr std::array<std::string_view, maxColors> colorSprites = {"pieces/red",  "pieces/orange", "pieces/pink",
                                                                  "pieces/blue", "pieces/green",  "pieces/yellow"};

// A new piece comes out of nothing above the board.
constexpr float fadeInTime = 0.12f;
constexpr float longestIdleDelay = 1;

// What a power-up's figure does when it appears, and from then on, and the effect that stays with it. None for a piece
// that is a plain picture.
struct FigureMoves {
    const char* first = nullptr;
    const char* loop = nullptr;
    const char* effect = nullptr;
};
FigureMoves MovesOf(ItemsTypes type) {
    switch (type) {
        case ItemsTypes::VERTICAL_STRIPPED:
            return {"v_rocket", "v_rocket"};
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return {"h_rocket", "h_rocket"};
        case ItemsTypes::EXPLOSIVE:
            return {"bomb", "bomb", "effects/on_bomb"};
        case ItemsTypes::RAINBOW:
            return {"rainbow", "rainbow", "effects/on_rainbow"};
        case ItemsTypes::PROPELLER:
            return {"propeller_formation", "propeller", "effects/on_propeller"};
        case ItemsTypes::TNT:
            return {"tnt", "tnt"};
        default:
            return {};
    }
}

Sprite SpriteOf(ItemsTypes type, int color) {
    switch (type) {
        case ItemsTypes::INGREDIENT:
            return color == GetIngredientColor(TargetType::INGREDIENT2) ? "pieces/ingredient_1" : "pieces/ingredient_0";
        case ItemsTypes::SPECIAL:
            return {};  // carries pictures of its own
        default:
            return color >= 0 && color < maxColors ? Sprite(colorSprites[color]) : Sprite();
    }
}

std::vector<Drawable*> ShownAt(const SceneObject& object) {
    std::vector<Drawable*> shown;
    object.CollectInChildren(shown, true);
    return shown;
}

}  // namespace

void PieceLook::Show(ItemsTypes type, int color) {
    const FigureMoves moves = MovesOf(type);
    if (figure) figure->Object().Destroy();
    figure = nullptr;
    body->sprite = moves.loop ? Sprite() : SpriteOf(type, color);
    if (!moves.loop) return;
    const Ref<SceneObject> made = CreateFromTemplate("board/power_up", &Object());
    figure = made ? made->Get<Figure>() : nullptr;
    if (!figure) return;
    figure->SetEnabled(body->IsEnabled());
    if (moves.effect) CreateFromTemplate(moves.effect, made.Get());
    figure->Play(moves.first);
    // So that power-ups side by side don't move as one.
    figure->Queue(moves.loop, true, Random::Effects().Range(0.0f, longestIdleDelay));
}

void PieceLook::SetVisible(bool on) {
    if (on == body->IsEnabled()) return;
    if (on) {
        body->color.a = 0;
        Tween::Fade(body->Object(), 1, fadeInTime);
    }
    for (Drawable* shown : ShownAt(Object())) shown->SetEnabled(on);
}

void PieceLook::Carry(SceneObject& picture) {
    for (Drawable* shown : ShownAt(picture)) shown->SetEnabled(body->IsEnabled());
}

void PieceLook::Raise(int by) {
    for (Drawable* shown : ShownAt(Object())) shown->order += by;
}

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
