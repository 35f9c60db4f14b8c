/*
 * Opens a sign-in sheet with a preset name, and returns the final name or "cancelled" through a
 * task.
 */
#include "sdk/SignInSheet.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "sdk/PhoneSheet.h"

namespace brisklane {

DESCRIBE_COMPONENT(SignInSheet);

Task<std::string> SignInSheet::Ask(const std::string& network) {
    const WeakRef<SceneObject> made = PhoneSheet::Instance() ? nullptr : CreateFromTemplate("phone/sign_in");
    if (!made) return FinishedTask(std::string("cancelled"));
    SignInSheet& sheet = *made->Get<SignInSheet>();
    sheet.heading->text = network + " (SIMULATED)";
    // The preset lets the player sign in without typing.
    sheet.name->SetText("player");
    return sheet.answer.GetTask();
}

void SignInSheet::OnSignIn() {
    // With an empty field, nothing happens: the sheet stays open and the task pending.
    if (!name->Text().empty()) Answer(name->Text());
}

void SignInSheet::Answer(std::string choice) {
    Object().Destroy();
    answer.SetResult(std::move(choice));
}

}  // namespace brisklane
