#include "backend/profile/ChoosePlayerProgressionPopup.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Toggle.h"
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

void ChoosePlayerProgressionPopup::Show(const PlayerProgress& server, const PlayerProgress& local, Callback callback) {
    SceneObject& screen = *CreateFromTemplate("backend/choose_progression");
    screen.KeepAcrossScenes();
    auto& popup = screen.Need<ChoosePlayerProgressionPopup>();
    popup.server->Show(server);
    popup.local->Show(local);
    popup.serverLevel = server.Level;
    popup.localLevel = local.Level;
    popup.chosen = std::move(callback);
    popup.OnToggled();
}

void ChoosePlayerProgressionPopup::OfferNewGame() {
    title->SetStringId("strChooseStart");
    message->SetStringId("strChooseStartMsg");
    server->place->SetStringId("strNewGame");
}

void ChoosePlayerProgressionPopup::OnToggled() {
    const bool decided = server->toggle->IsOn() || local->toggle->IsOn();
    continueButton->SetActive(decided);
    disabledButton->SetActive(!decided);
    if (!question.empty()) message->SetStringId(std::exchange(question, {}));
}

void ChoosePlayerProgressionPopup::OnContinue() {
    const bool isServer = server->toggle->IsOn();
    const int kept = isServer ? serverLevel : localLevel, deleted = isServer ? localLevel : serverLevel;
    const bool isLoss = isServer && isLocalForeign ? !isLocalUploaded : deleted > kept;
    if (!isLoss || !question.empty()) return CloseWith(isServer ? ProgressionType::Server : ProgressionType::Local);
    question = message->stringID;
    message->SetStringId("strDeletesLevelMsg");
    message->LoadFormattedString(deleted, kept);
}

void ChoosePlayerProgressionPopup::CloseWith(ProgressionType choice) {
    Object().Destroy();
    chosen(choice);
}

}  // namespace brisklane
