#include "game/dialogs/TextFeedbackManager.h"

#include "engine/device/Input.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(TextFeedbackManager);

void TextFeedbackManager::Show() {
    feedbackItem->ResetTrigger("HideText");
    feedbackItem->SetTrigger("ShowText");
}

void TextFeedbackManager::Update() {
    if (Input::AnyPressed() && feedbackItem->CurrentState() == "ShowText") feedbackItem->SetTrigger("HideText");
}

}  // namespace brisklane
