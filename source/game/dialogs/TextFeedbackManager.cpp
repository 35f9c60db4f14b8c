#include "game/dialogs/TextFeedbackManager.h"

#include "engine/device/Input.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(TextFeedbackManager);

constexpr Vec2 middle{0, -60};
constexpr Vec2 low{0, -840};

void TextFeedbackManager::ShowLowToast(const std::string& textId) {
    if (!Instance()) return;
    Instance()->text->SetStringId(textId);
    Instance()->Show(low, "ShowBriefly");
}

void TextFeedbackManager::Show() { Show(middle, "ShowText"); }

void TextFeedbackManager::Show(Vec2 place, const char* state) {
    feedbackItem->Object().SetPosition(place);
    feedbackItem->ResetTrigger("HideText");
    feedbackItem->SetTrigger(state);
}

void TextFeedbackManager::Update() {
    if (Input::AnyPressed() && feedbackItem->CurrentState().starts_with("Show")) feedbackItem->SetTrigger("HideText");
}

}  // namespace brisklane
