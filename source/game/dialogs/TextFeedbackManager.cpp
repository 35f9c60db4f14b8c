/*
 * Shows short messages by moving an animated item into place and firing its triggers. The text is
 * set before the private Show starts the animation, and Update hides the message at a press.
 */
#include "game/dialogs/TextFeedbackManager.h"

#include "engine/device/Input.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/scene/Describe.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(TextFeedbackManager);

constexpr Vec2 middle{0, -60};
constexpr Vec2 low{0, -840};

void TextFeedbackManager::Celebrate(const std::string& textId) {
    if (!Instance()) return;
    Instance()->text->SetStringId(textId);
    Instance()->Show(low, "ShowBriefly");
    Particles::PlayAll(*Instance()->confetti);
    SoundBase::PlayOneShot(&SoundBase::LevelRewardBg);
}

void TextFeedbackManager::Show() { Show(middle, "ShowText"); }

void TextFeedbackManager::Show(Vec2 place, const char* state) {
    feedbackItem->Object().SetPosition(place);
    // A HideText still pending from an earlier press could otherwise hide the new message at once.
    feedbackItem->ResetTrigger("HideText");
    feedbackItem->SetTrigger(state);
}

void TextFeedbackManager::Update() {
    if (Input::AnyPressed() && feedbackItem->CurrentState().starts_with("Show")) feedbackItem->SetTrigger("HideText");
}

}  // namespace brisklane
