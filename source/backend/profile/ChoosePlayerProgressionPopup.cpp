/*
 * Shows the server's progress next to this device's and turns the player's choice into the result
 * of a task. `Ask` fills the popup and calls `OnToggled` once, so that the buttons match the
 * toggles from the start. `OnContinue` may show a warning before it accepts the choice, and
 * `CloseWith` completes the task.
 */
#include "backend/profile/ChoosePlayerProgressionPopup.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Toggle.h"
#include "game/interfaces/Consent.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(ProgressionCard);
DESCRIBE_COMPONENT(ChoosePlayerProgressionPopup);

void ProgressionCard::Show(const PlayerProgress& progress) {
    level->LoadFormattedString(progress.Level);
    coins->text = NumberText(progress.Coins);
    supplies->text = NumberText(progress.Supplies);
}

Task<ProgressionType> ChoosePlayerProgressionPopup::Ask(const DataContainer& server, const DataContainer& local,
                                                        ProgressOwner owner, bool canDecline) {
    SceneObject& screen = *CreateFromTemplate("backend/choose_progression");
    screen.KeepAcrossScenes();
    auto& popup = screen.Need<ChoosePlayerProgressionPopup>();
    const PlayerProgress there = PlayerProgress::Of(server), here = PlayerProgress::Of(local);
    popup.server->Show(there);
    popup.local->Show(here);
    popup.serverLevel = there.Level;
    popup.localLevel = here.Level;
    popup.isServerNew = IsNewGame(server);
    popup.isLocalForeign = CanOwnerReturn(owner);
    popup.notNowButton->SetActive(canDecline);
    if (popup.isServerNew) {
        popup.title->SetStringId("strChooseStart");
        popup.message->SetStringId("strChooseStartMsg");
        popup.server->place->SetStringId("strNewGame");
    } else if (popup.isLocalForeign) {
        popup.message->SetStringId("strChooseAccountProgressMsg");
    }
    // Children can't replace the saved game, because a few taps would delete a parent's game on all devices.
    if (canDecline && !popup.isServerNew && Consent::Get().IsCoppaUser()) {
        popup.message->SetStringId("strContinueOnlineMsg");
        popup.local->Object().SetActive(false);
        popup.server->toggle->SetOn(true);
    }
    popup.OnToggled();
    return popup.chosen.GetTask();
}

void ChoosePlayerProgressionPopup::OnToggled() {
    const bool decided = server->toggle->IsOn() || local->toggle->IsOn();
    continueButton->SetActive(decided);
    disabledButton->SetActive(!decided);
    // Another choice takes the warning back, so that the next risky one is warned about again.
    if (!question.empty()) message->SetStringId(std::exchange(question, {}));
}

void ChoosePlayerProgressionPopup::OnContinue() {
    const bool isServer = server->toggle->IsOn();
    const int kept = isServer ? serverLevel : localLevel, deleted = isServer ? localLevel : serverLevel;
    // With level 12 on the server and 30 here, choosing the server warns and choosing this device
    // doesn't. Equal levels never warn. If the local progress is foreign, the levels don't matter:
    // only replacing an existing server game warns.
    const bool isLoss = isLocalForeign ? !isServer && !isServerNew : deleted > kept;
    if (!isLoss || !question.empty()) return CloseWith(isServer ? ProgressionType::Server : ProgressionType::Local);
    // A filled `question` also marks that the warning is on screen, so the second press closes the
    // popup.
    question = message->stringID;
    message->SetStringId("strDeletesLevelMsg");
    message->LoadFormattedString(deleted, kept);
}

void ChoosePlayerProgressionPopup::CloseWith(ProgressionType choice) {
    // Keep a copy, because destroying the object may take `chosen` with it. The popup is closed
    // before the waiting code continues.
    const TaskSource<ProgressionType> source = chosen;
    Object().Destroy();
    source.SetResult(choice);
}

}  // namespace brisklane
