/*
 * Fills a dialog from a template and returns a task that stays pending until a button or the back
 * key leads to Answer. It refuses to open over another system dialog.
 */
#include "sdk/MessageDialog.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/SystemDialog.h"

namespace brisklane {

DESCRIBE_COMPONENT(MessageDialog);

Task<bool> MessageDialog::Show(const std::string& heading, const std::string& text, const std::string& first,
                               const std::string& second) {
    if (SystemDialog::Instance()) throw InvalidOperationException("Another system dialog is open");
    MessageDialog& dialog = CreateFromTemplate("phone/service")->Need<MessageDialog>();
    dialog.heading->text = heading;
    dialog.text->text = text;
    dialog.first->text = first;
    dialog.second->text = second;
    // Hides the label's parent, not just the label, if there is no second text.
    dialog.second->Object().Parent()->SetActive(!second.empty());
    return dialog.result.GetTask();
}

void MessageDialog::Back() {
    // With a second button, the back key does nothing and the task stays pending.
    if (second->text.empty()) Answer(true);
}

void MessageDialog::Answer(bool isFirst) {
    Object().Destroy();
    result.SetResult(isFirst);
}

}  // namespace brisklane
