#pragma once

#include "engine/scene/SceneSingleton.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

using namespace engine;

// Tells one line in passing, above everything. It leaves by itself or with the next touch:
//
//     TextFeedbackManager::ShowToast("strNoInternet");
class TextFeedbackManager : public SceneInstance<TextFeedbackManager, Duplicate::Replaces> {
public:
    // The text of an id, with its placeholders filled. Does nothing in a scene without popups.
    template <class... Args>
    static void ShowToast(const std::string& textId, const Args&... param) {
        if (Instance()) Instance()->Init(textId, param...);
    }
    template <class... Args>
    void Init(const std::string& textId, const Args&... param) {
        text->SetStringId(textId);
        text->LoadFormattedString(param...);
        Show();
    }

    WeakRef<Animator> feedbackItem;
    WeakRef<TextBrisklane> text;

    void Update() override;

private:
    void Show();
};
BOOST_DESCRIBE_STRUCT(TextFeedbackManager, (Component), (feedbackItem, text))

}  // namespace brisklane
