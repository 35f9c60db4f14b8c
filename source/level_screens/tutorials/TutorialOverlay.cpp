#include "level_screens/tutorials/TutorialOverlay.h"

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(TutorialOverlay);

namespace {

constexpr float fadeTime = 0.1f;
// The length of the hand's swipe, in units of the canvas.
constexpr float swipeLength = 120;

}  // namespace

TextBrisklane& TutorialOverlay::Speak(const std::string& position, const std::string& textId) {
    SceneObject* panel = narrationPanel->Find(position);
    if (!panel) {
        LogWarning("A lesson can't speak at \"{}\"", position);
        panel = &narrationPanel->Child(0);
    }
    for (const auto& child : narrationPanel->Children()) child->SetActive(child.get() == panel);
    auto& text = *panel->GetInChildren<TextBrisklane>(true);
    text.SetStringId(textId);
    return text;
}

void TutorialOverlay::SetDarkLayerActiveOpacity(float opacity) {
    Tween::StopAll(*this);
    Tween::Value(*this, darkLayer->color.a, opacity, fadeTime, [this](float alpha) { darkLayer->color.a = alpha; });
}

void TutorialOverlay::Wake() {
    cover->SetEnabled(false);
    cover->pressed.Add(this, [this] {
        if (const auto tapped = onTap) tapped();
    });
}

void TutorialOverlay::CatchTouches(std::function<void()> tapped) {
    cover->SetEnabled(true);
    onTap = std::move(tapped);
}

int TutorialOverlay::LitOrder() const { return darkLayer->Object().GetInParents<Canvas>()->order + 1; }

void TutorialOverlay::PointAt(std::function<Vec2()> place, const Pointing& how) {
    pointedAt = std::move(place);
    SceneObject& hand = pointerObj->Object();
    const float canvasUnit = hand.Parent()->WorldTransform().Zoom();
    hand.SetScale(how.cell > 0 && canvasUnit > 0 ? how.cell / canvasUnit / swipeLength : 1);
    hand.SetRotation(how.flipped ? 180 : 0);
    hand.SetActive(true);
    pointerObj->Play(how.animation, true);
    LateUpdate();
}

void TutorialOverlay::FallSilent() {
    pointedAt = nullptr;
    pointerObj->Object().SetActive(false);
    for (const auto& panel : narrationPanel->Children()) panel->SetActive(false);
    cover->SetEnabled(false);
    onTap = nullptr;
}

// What it points at may move: the screen turns, a list scrolls.
void TutorialOverlay::LateUpdate() {
    if (pointedAt) pointerObj->Object().SetWorldPosition(pointedAt());
}

}  // namespace brisklane
