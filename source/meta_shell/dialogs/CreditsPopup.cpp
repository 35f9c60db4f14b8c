/*
 * Covers the canvas with credits, opening and closing at once without the base class's versions of
 * these steps. OnOpen places the popup, reports that it is open and then fills in the text.
 * OnClose destroys the object before it reports.
 */
#include "meta_shell/dialogs/CreditsPopup.h"

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/dialogs/LegalPages.h"

namespace brisklane {

DESCRIBE_COMPONENT(CreditsPopup);

constexpr float overhang = 5;  // canvas units on each side, to cover the screen behind

void CreditsPopup::Open(PopupOptions options) { PopupManager::Open(PopupNamed("CREDITS_POPUP"), {}, options); }

void CreditsPopup::OnOpen(Completion cb, PopupData) {
    OnSettingParent();
    Object().SetScale(1);
    AnchoredRect place = Object().GetRect();
    place.at = {};
    // With anchors stretched over the parent, this adds 2 * 5 = 10 units to each axis, 5 beyond
    // each edge.
    place.size = {2 * overhang, 2 * overhang};
    Object().SetRect(place);
    if (cb) cb();
    // The text's placeholders expect the terms first and the privacy policy second.
    textComponent->text =
        LanguageManager::Instance().GetFormattedText(creditsText, TermsOfServicePage(), PrivacyPolicyPage());
}

void CreditsPopup::OnClose(Completion cb) {
    Object().Destroy();
    if (cb) cb();
}

}  // namespace brisklane
