/*
 * Runs the parts of the tutorial display: text panels, dark layer, touch cover and hand. Each is
 * set by its own call and stays until it is replaced or, except for the dark layer, until Clear.
 * PointAt stores a function for the target, which LateUpdate asks again in each frame to place,
 * scale and mirror the hand.
 */
#include "level_screens/tutorials/TutorialOverlay.h"

#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(TutorialOverlay);

namespace {

constexpr float fadeTime = 0.1f;
constexpr float hintHeight = 36;  // the room that "Tap to continue" takes from the text
// The length of the hand's swipe, in canvas units.
constexpr float swipeLength = 120;
// The distance from the fingertip to the wrist, in canvas units.
constexpr float handLength = 190;

// Returns the side on which the hand appears: `preferred`, unless the hand would leave the screen there.
float SideOf(float place, float from, float to, float length, float preferred) {
    // With place 100, a screen from 0 to 800, length 190 and preferred -1, the hand would reach
    // -90, so the result is 1. The other side isn't tested for room.
    if (preferred < 0 ? place - length >= from : place + length <= to) return preferred;
    return -preferred;
}

}  // namespace

TextBrisklane& TutorialOverlay::ShowText(const std::string& position, const std::string& textId, bool tapContinues) {
    TutorialPosition known = TutorialPosition::Top;
    if (!boost::describe::enum_from_string(position.c_str(), known))
        LogWarning("Tutorials have no panel \"{}\" for texts, using the first one", position);
    SceneObject& panel = narrationPanel->Need(boost::describe::enum_to_string(known, ""));
    for (const auto& child : narrationPanel->Children()) child->SetActive(child.get() == &panel);
    auto& text = panel.NeedInChildren<TextBrisklane>(true);
    text.SetStringId(textId);
    SceneObject& hint = panel.Need("Bubble/TapToContinue");
    // The text is resized only when the hint changes, so repeated calls don't shrink it further.
    // The hint's own flag is compared, because it survives while Clear hides the panel around it.
    if (hint.IsActiveSelf() != tapContinues) {
        hint.SetActive(tapContinues);
        const float lower = tapContinues ? hintHeight : -hintHeight;
        AnchoredRect place = text.Object().GetRect();
        // Moving by half the change keeps one edge in place. A centred text of height 100 at y 0
        // becomes 64 high at y 18, so its upper edge stays at 50; hiding the hint reverses this.
        place.at.y += lower / 2;
        place.size.y -= lower;
        text.Object().SetRect(place);
    }
    return text;
}

void TutorialOverlay::SetDarkLayerActiveOpacity(float opacity) {
    // A running fade must stop first, or both would write the opacity. The new one starts from the
    // current value.
    Tween::StopAll(*this);
    Tween::Value(*this, darkLayer->color.a, opacity, fadeTime, [this](float alpha) { darkLayer->color.a = alpha; });
}

void TutorialOverlay::Wake() {
    cover->SetEnabled(false);
    cover->pressed.Add(this, [this] {
        // Calls a copy, because the callback may replace or clear `onTap` while it runs.
        if (const auto tapped = onTap) tapped();
    });
}

// With an empty function, touches are still blocked but taps do nothing.
void TutorialOverlay::CatchTouches(std::function<void()> tapped) {
    cover->SetEnabled(true);
    onTap = std::move(tapped);
}

int TutorialOverlay::HighlightOrder() const { return darkLayer->Object().NeedInParents<Canvas>().order + 1; }

// `place` is called in each frame until Clear or the next PointAt, so whatever it captures must
// live that long.
void TutorialOverlay::PointAt(std::function<Vec2()> place, const Pointing& how) {
    pointedAt = std::move(place);
    pointing = how;
    pointerObj->Object().SetActive(true);
    pointerObj->Play(how.animation, true);
    // Places the hand at once, so that it doesn't first appear at its old position.
    LateUpdate();
}

void TutorialOverlay::Clear() {
    pointedAt = nullptr;
    pointerObj->Object().SetActive(false);
    for (const auto& panel : narrationPanel->Children()) panel->SetActive(false);
    cover->SetEnabled(false);
    onTap = nullptr;
}

// Update the hand in every frame, because its target may move when the screen turns or a list scrolls.
void TutorialOverlay::LateUpdate() {
    if (!pointedAt) return;
    SceneObject& hand = pointerObj->Object();
    const SceneObject& canvas = *hand.Parent();
    const Vec2 place = pointedAt();
    hand.SetWorldPosition(place);
    const float canvasUnit = canvas.WorldTransform().Zoom();
    // Converts the cell to canvas units and compares it with the swipe's length: a cell of 1.5 at
    // 0.01 world units per canvas unit is 150, and 150 / 120 gives a scale of 1.25.
    const float size = pointing.cell > 0 && canvasUnit > 0 ? pointing.cell / canvasUnit / swipeLength : 1;
    Vec2 side = pointing.flipped ? Vec2{-1, 1} : Vec2{1, -1};
    // Only a tapping hand may change sides; other animations keep the side that `flipped` gives.
    if (pointing.animation == "tap") {
        const Rect screen = canvas.LocalRect();
        const Vec2 tip = canvas.ToLocal(place);
        side = {SideOf(tip.x, screen.position.x, screen.Right(), handLength * size, side.x),
                SideOf(tip.y, screen.position.y, screen.Top(), handLength * size, side.y)};
    }
    // The usual side {1, -1} gives the scale {1, 1}, the hand as drawn; the flipped side {-1, 1}
    // mirrors it on both axes.
    hand.SetScale(Vec2{side.x, -side.y} * size);
}

}  // namespace brisklane
