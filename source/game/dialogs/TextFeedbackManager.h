#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

using namespace engine;

// Shows a short message above everything else. It disappears after a moment, or when the player taps:
//
//     TextFeedbackManager::ShowToast("strNoInternet");
class TextFeedbackManager : public SceneInstance<TextFeedbackManager, Duplicate::DestroyOldObject> {
public:
    // Shows the text with this id, with its placeholders filled in. Does nothing if the scene can't show popups.
    template <class... Args>
    static void ShowToast(const std::string& textId, const Args&... param) {
        if (Instance()) Instance()->Init(textId, param...);
    }
    // Like `ShowToast`, but with confetti, and further down, where the text doesn't cover the contents of a popup. It
    // disappears sooner, because it may cover the tabs of the home screen.
    static void Celebrate(const std::string& textId);
    template <class... Args>
    void Init(const std::string& textId, const Args&... param) {
        text->SetStringId(textId);
        text->LoadFormattedString(param...);
        Show();
    }

    WeakRef<Animator> feedbackItem;
    WeakRef<TextBrisklane> text;
    WeakRef<SceneObject> confetti;

    void Update() override;

private:
    void Show();
    void Show(Vec2 place, const char* state);
};
BOOST_DESCRIBE_STRUCT(TextFeedbackManager, (Component), (feedbackItem, text, confetti))

}  // namespace brisklane
