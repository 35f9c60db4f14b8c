#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Asks for a line of text, such as the path of a file.
class ODFolderInputPanel : public Component {
public:
    // The callback gets what was written; nothing comes for an empty line or when the panel is closed.
    void ShowPanel(const std::string& text, std::function<void(const std::string&)> written);
    void OnOK();
    void OnClose() { HidePanel(); }
    // With the next frame: the tap that hides it shall not reach what lies below.
    void HidePanel();

    WeakRef<InputField> inputField;

    void Wake() override { Object().SetActive(false); }

private:
    std::function<void(const std::string&)> callback;
};
BOOST_DESCRIBE_STRUCT(ODFolderInputPanel, (Component), (inputField, OnOK, OnClose))

}  // namespace brisklane
