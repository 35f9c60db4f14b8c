#include "level_screens/tutorials/TutorialOverlay.h"

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(TutorialOverlay);

namespace {

constexpr float fadeTime = 0.1f;
// Of the hand's swipe, in units of the canvas.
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

bool TutorialOverlay::IsSpeaking() const {
    return std::ranges::any_of(narrationPanel->Children(), &SceneObject::IsActive);
}

void TutorialOverlay::SetDarkLayerActiveOpacity(float opacity) {
    Tween::StopAll(*this);
    Tween::Value(*this, darkLayer->color.a, opacity, fadeTime, [this](float alpha) { darkLayer->color.a = alpha; });
}

void TutorialOverlay::CatchTouches(bool on) { darkLayer->catchesTouches = on; }

void TutorialOverlay::PointAt(std::function<Vec2()> place, const std::string& animation, float cell) {
    pointedAt = std::move(place);
    SceneObject& hand = pointerObj->Object();
    const float canvasUnit = hand.Parent()->WorldTransform().Zoom();
    hand.SetScale(cell > 0 && canvasUnit > 0 ? cell / canvasUnit / swipeLength : 1);
    hand.SetActive(true);
    pointerObj->Play(animation, true);
    LateUpdate();
}

void TutorialOverlay::FallSilent() {
    pointedAt = nullptr;
    pointerObj->Object().SetActive(false);
    for (const auto& panel : narrationPanel->Children()) panel->SetActive(false);
    CatchTouches(false);
}

// What it points at may move: the screen turns, a list scrolls.
void TutorialOverlay::LateUpdate() {
    if (pointedAt) pointerObj->Object().SetWorldPosition(pointedAt());
}

}  // namespace brisklane
