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
    Instance()->Init(textId);
    Instance()->feedbackItem->Object().SetPosition(low);
}

void TextFeedbackManager::Show() {
    feedbackItem->Object().SetPosition(middle);
    feedbackItem->ResetTrigger("HideText");
    feedbackItem->SetTrigger("ShowText");
}

void TextFeedbackManager::Update() {
    if (Input::AnyPressed() && feedbackItem->CurrentState() == "ShowText") feedbackItem->SetTrigger("HideText");
}

}  // namespace brisklane
