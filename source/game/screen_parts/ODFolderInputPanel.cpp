/*
 * Shows a text field that is filled in advance and passes the result to the callback of the latest
 * ShowPanel call.
 */
#include "game/screen_parts/ODFolderInputPanel.h"

#include "engine/scene/Describe.h"
#include "engine/ui/InputField.h"

namespace brisklane {

DESCRIBE_COMPONENT(ODFolderInputPanel);

void ODFolderInputPanel::ShowPanel(const std::string& text, std::function<void(const std::string&)> written) {
    callback = std::move(written);
    Object().SetActive(true);
    inputField->SetText(text);
    inputField->Focus();
}

void ODFolderInputPanel::OnOK() {
    const std::string text = inputField->Text();
    // Empty text closes the panel just like OnClose does. Otherwise the callback runs while the
    // panel is still active.
    if (!text.empty() && callback) callback(text);
    HidePanel();
}

void ODFolderInputPanel::HidePanel() {
    CallLater(0, [this] { Object().SetActive(false); });
}

}  // namespace brisklane
