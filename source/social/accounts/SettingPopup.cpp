/*
 * Runs the settings popup: it shows the player's name, id and build, and passes each button on to
 * the popup or service behind it. `Start` sets what depends on the build, the configuration and
 * the device, then calls `UpdateContents` for what depends on the account and the consent. Other
 * popups opened from here get this one as their parent and call `UpdateContents` again after a
 * change to the account. Each such pass ends in `FitFrame`, because a button that appears or goes
 * can change the number of rows.
 */
#include "social/accounts/SettingPopup.h"

#include <algorithm>
#include <boost/algorithm/string/erase.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <fmt/core.h>

#include "analytics/CustomAnalyticsEvent.h"
#include "backend/accounts/RememberedLinks.h"
#include "engine/device/Device.h"
#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "foundation/build/DebugBuild.h"
#include "foundation/network/BackendSettings.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Consent.h"
#include "game/interfaces/PlayerSupport.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/GuestName.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/TextBrisklane.h"
#include "game/utilities/Utility.h"
#include "meta_shell/developer/CheatPopup.h"
#include "meta_shell/dialogs/CreditsPopup.h"
#include "meta_shell/dialogs/LegalPages.h"
#include "meta_shell/dialogs/RateAppPopup.h"
#include "meta_shell/dialogs/StorePage.h"
#include "sdk/AdMediation.h"
#include "sdk/SupportDesk.h"
#include "social/InviteFriends.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/DeleteProfile.h"
#include "social/accounts/LogoutConfirmation.h"
#include "social/accounts/SocialAuthenticationPopup.h"
#include "social/accounts/SupportMail.h"

namespace brisklane {

DESCRIBE_COMPONENT(SettingPopup);

namespace {

// The height of the frame apart from the rows, in the same units as its rectangle. `FitFrame` adds
// the height of the rows to it.
constexpr float heightWithoutRows = 1055;

// With version 1.2.0, 40 skill points, segment `SEGMENT_A`, no level bundle version, experiment x
// and variant y, this gives "App:v_1.2.0 40 A ABv_local e_x v_y".
std::string BuildLine() {
    const std::string& levels = LoadedGameConfigurations::Instance().assetBundleConfig->AndroidLevelAssetBundleVersion;
    const std::string segment = boost::describe::enum_to_string(Player().UserSegment.Get(), "");
    return fmt::format("App:v_{} {} {} ABv_{} e_{} v_{}", Device::Facts().AppVersion, Utility::GetSkillPoints(),
                       boost::erase_first_copy(segment, "SEGMENT_"), levels.empty() ? "local" : levels,
                       Account().LoadedExperimentName(), Account().LoadedVariantName());
}

}  // namespace

void SettingPopup::Start() {
    PlayerId->LoadFormattedString(Account().UserId());
    nameField->SetText(Player().PlayerName);
    appVersion->text = BuildLine();
    deleteProfileBtn->SetActive(Miscellaneous().FeatureSwitchConfig.DeleteProfile);
    developerMenu->SetActive(IsDebugBuild());
    rateButton->SetActive(HasStorePage());
    supportButton->SetActive(SupportDesk::Instance().Exists());
    mailButton->SetActive(CanWriteToSupport());
    inviteButton->SetActive(CanInviteFriends());
    if (BackendSettings::IsOnThisDevice())
        CloudSaveButton->Need("Text").Need<TextBrisklane>().SetStringId("strSaveProgress");
    PlayerSupport& support = PlayerSupport::Get();
    support.OnUnreadMessageCountUpdated.Add(this, &SettingPopup::ShowUnreadMessages);
    // The event only reports later changes, so the present count is shown by hand once.
    ShowUnreadMessages(support.UnreadMessagesCount());
    // Has to come last, because `FitFrame` decides which rows to hide from the buttons that were
    // switched above.
    UpdateContents();
}

// Hides the consent if there are no ads, and from children, because theirs are never personalised. Children only see
// the sign-in if an account was linked or left on this device, because somebody must be able to return to it.
void SettingPopup::UpdateContents() {
    const bool isChild = Consent::Get().IsCoppaUser();
    const bool withFacebook = Account().HasProvider("facebook");
    const bool isLinked = withFacebook || Account().HasProvider("google");
    // A child without a link sees this button only if `LinkedAccount` holds something; anybody
    // else without a link always sees it.
    CloudSaveButton->SetActive(!isLinked && (!isChild || !RememberedLinks::LinkedAccount().Get().empty()));
    LogOutButton->SetActive(isLinked);
    // If both networks are linked, the icon is Facebook's.
    logOutButtonIcon->sprite = Sprite(withFacebook ? "accounts/facebook" : "accounts/google");
    consentButton->Object().SetActive(!isChild && AdMediation::Instance().Exists());
    consentTxt->SetStringId(Player().GDPRConsent() ? "strWithdrawConsent" : "strImproveAdsExperiance");
    FitFrame();
}

void SettingPopup::FitFrame() {
    // Asks for the button's own state, not whether it is visible. Otherwise the buttons of a
    // hidden row would count as hidden, and the row could never come back.
    const auto isShown = [](const auto& button) { return button->IsActiveSelf(); };
    // Children of `rows` without a `HorizontalLayout` are not rows of buttons and keep their
    // state.
    for (const auto& row : rows->Children())
        if (row->Get<HorizontalLayout>()) row->SetActive(std::ranges::any_of(row->Children(), isShown));
    // The height read below is only right once the layout has taken in the rows switched above. If
    // they are 600 high, the frame becomes 1055 + 600 = 1655.
    Layout::UpdateAll();
    AnchoredRect place = frame->GetRect();
    place.size.y = heightWithoutRows + rows->LocalRect().size.y;
    frame->SetRect(place);
}

void SettingPopup::ShowUnreadMessages(int count) {
    unreadMessages->text = std::to_string(count);
    // Switches the parent, so whatever surrounds the number disappears with it at 0.
    unreadMessages->Object().Parent()->SetActive(count > 0);
}

// A blank name is refused and the field shows the old one again. An unchanged name ends here too,
// so it sends no analytics.
void SettingPopup::OnNameChanged(std::string name) {
    if (IsBlank(name)) return nameField->SetText(Player().PlayerName);
    if (name == Player().PlayerName.Get()) return;
    Player().SetPlayerName(name);
    CustomAnalyticsEvent::SetUserProperty("player_name", name, eAnalyticsEventReportingType::Both);
}

void SettingPopup::OnLanguage() {
    PopupManager::Open(eGamePopups::LANG_POPUP, {}, {.forceOpen = true});
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}
void SettingPopup::OnHelp() { PopupManager::Open(eGamePopups::HELP_POPUP, {}, {.forceOpen = true}); }
void SettingPopup::OnRate() {
    RateAppPopup::Open({.forceOpen = true});
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}
void SettingPopup::OnSupport() { PlayerSupport::Get().ShowHelp(); }
void SettingPopup::OnSupportClick() { WriteToSupport(); }
void SettingPopup::OnPrivacyPolicy() { OpenPrivacyPolicy(); }
void SettingPopup::OnTermsConditions() { OpenTermsOfService(); }
void SettingPopup::OnCredits() { CreditsPopup::Open({.forceOpen = true}); }
void SettingPopup::OnDeveloperMenu() { CheatPopup::Open({.forceOpen = true}); }

void SettingPopup::OnConsent() {
    // Blocked until the answer, so that a second tap can't ask again. It happens before `Change`,
    // so that a callback during the call would still leave the button enabled at the end.
    consentButton->interactable = false;
    // The popup may be gone by the time the player answers, hence the weak reference.
    const bool isAsking = Consent::Get().Change([self = WeakRef(this)] {
        if (!self) return;
        self->consentButton->interactable = true;
        self->UpdateContents();
    });
    if (!isAsking) consentButton->interactable = true;
}

void SettingPopup::InviteFriend() { InviteFriends(); }

// --- the account

void SettingPopup::OnPlayerIDClick() {
    Device::CopyToClipboard(Account().UserId());
    TextFeedbackManager::ShowToast("strCopyFeedback");
}

void SettingPopup::OnCloudSaveButton() { SocialAuthenticationPopup::Open(this, {.forceOpen = true}); }

void SettingPopup::OnLogOutButton() {
    if (!Utility::CheckInternet()) return PopupManager::Open(eGamePopups::NO_INTERNET_POPUP, {}, {.forceOpen = true});
    // Pending data is synced before the question appears, while the account still has its links.
    CustomDataManager::Instance()->SyncPendingData();
    LogoutConfirmation::Open(this, {.forceOpen = true});
}

void SettingPopup::OnDeleteProfile() {
    if (Utility::CheckInternet()) return ConfirmProfileDeletion();
    // Unlike `OnLogOutButton`, this closes the settings when there is no connection, and opens the
    // message without `forceOpen`.
    ClosePopup(false);
    PopupManager::Open(eGamePopups::NO_INTERNET_POPUP);
}

}  // namespace brisklane
