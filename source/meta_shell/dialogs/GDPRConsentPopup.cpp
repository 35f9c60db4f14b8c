/*
 * Asks for consent with either two buttons or a single one, and stores the answer. Open packs the
 * callback and the settings flag into a Question, InitData chooses the buttons by it, and
 * SetConsent records the answer, closes and calls back.
 */
#include "meta_shell/dialogs/GDPRConsentPopup.h"

#include "engine/scene/Describe.h"
#include "game/interfaces/Consent.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "sdk/TrackingPrompt.h"

namespace brisklane {

DESCRIBE_COMPONENT(GDPRConsentPopup);

namespace {

struct Question {
    std::function<void()> answered;
    bool settingsMenu = false;
};
BOOST_DESCRIBE_STRUCT(Question, (), (answered, settingsMenu))

}  // namespace

void GDPRConsentPopup::Open(std::function<void()> answered, bool settingsMenu, PopupOptions options) {
    PopupManager::Open(eGamePopups::GDPR_CONSENT_POPUP, PackArguments(Question{std::move(answered), settingsMenu}),
                       options);
}

void GDPRConsentPopup::InitData() {
    // From the settings menu, yes and no appear even where a system prompt exists.
    const bool hasSystemPrompt = TrackingPrompt::Instance().Exists() && !UnpackArguments<Question>().settingsMenu;
    yesBtn->SetActive(!hasSystemPrompt);
    noBtn->SetActive(!hasSystemPrompt);
    continueBtn->SetActive(hasSystemPrompt);
}

void GDPRConsentPopup::SetConsent(bool given) {
    // The profile stores what SetGdprConsent returns, not `given` itself.
    Player().SetGDPRConsent(Consent::Get().SetGdprConsent(given));
    // Unpacked before closing, so that the call afterwards doesn't depend on the popup's
    // arguments.
    const auto answered = UnpackArguments<Question>().answered;
    ClosePopup(false);
    if (answered) answered();
}

}  // namespace brisklane
