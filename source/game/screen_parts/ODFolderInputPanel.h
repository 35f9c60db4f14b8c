#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Lets the player enter a line of text, such as a file path.
class ODFolderInputPanel : public Component {
public:
    // Calls `written` with the text. Doesn't call it if the text is empty or the panel is closed.
    void ShowPanel(const std::string& text, std::function<void(const std::string&)> written);
    void OnOK();
    void OnClose() { HidePanel(); }
    // Hides the panel in the next frame, so that the same tap doesn't reach anything below it.
    void HidePanel();

    WeakRef<InputField> inputField;

    void Wake() override { Object().SetActive(false); }

private:
    std::function<void(const std::string&)> callback;
};
BOOST_DESCRIBE_STRUCT(ODFolderInputPanel, (Component), (inputField, OnOK, OnClose))

}  // namespace brisklane
