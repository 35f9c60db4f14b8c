/*
 * Asks for a name in a dialog made from a template, and returns it through a task that both
 * signing in and cancelling complete.
 */
#include "sdk/SignInDialog.h"

#include <boost/algorithm/string/trim.hpp>

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/SystemDialog.h"

namespace brisklane {

DESCRIBE_COMPONENT(SignInDialog);

Task<std::string> SignInDialog::Show(const std::string& network) {
    const WeakRef<SceneObject> made = SystemDialog::Instance() ? nullptr : CreateFromTemplate("phone/sign_in");
    if (!made) return FinishedTask(std::string("cancelled"));
    SignInDialog& dialog = made->Need<SignInDialog>();
    dialog.heading->text = network + " (SIMULATED)";
    dialog.name->Focus();
    return dialog.result.GetTask();
}

// A name of spaces alone counts as empty and only returns the focus to the field. Otherwise the
// text is passed on untrimmed, so " Ann " keeps its spaces.
void SignInDialog::OnSignIn() { boost::trim_copy(name->Text()).empty() ? name->Focus() : Answer(name->Text()); }

void SignInDialog::Answer(std::string choice) {
    Object().Destroy();
    result.SetResult(std::move(choice));
}

}  // namespace brisklane
