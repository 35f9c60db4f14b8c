/*
 * Reports a team to player support by mail. Popups call `CanReportTeams` to decide whether to show
 * their button, and `ConfirmTeamReport` when it is pressed. Once the player agrees, `Report` joins
 * the receiver from the settings, a translated subject and the text from `Describe` into a new
 * mail.
 */
#include "social/teams/popups/TeamReport.h"

#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/device/Device.h"
#include "foundation/Settings.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "sdk/Browser.h"
#include "social/Mail.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

namespace {

struct TeamReportSettings {
    static constexpr const char* settingsId = "brisklane.team_reports";

    // Both `CanReportTeams` and `Report` read this, so the button and the mail depend on the same
    // address.
    std::string Receiver = "teams@support.brisklane.example";
};
BOOST_DESCRIBE_STRUCT(TeamReportSettings, (), (Receiver))

std::string Describe(const ClanInfo& team) {
    const DeviceFacts& device = Device::Facts();
    const UserData& player = Player();
    // The template refers to these values by position, so their order must not change, and new
    // ones belong at the end. Without a template, the fallback gives only the name and the id:
    // "Foxes t7" for a team "Foxes" with the id "t7".
    return Format(Content::Text("mails/team_report").value_or("{0} {3}"), team.ClanName, team.ClanDesc,
                  Account().UserId(), team.ClanId, player.CurrentMatchThreeLevel.Get(), device.OperatingSystem,
                  device.AppVersion, device.Model, player.PlayerCountry,
                  LanguageManager::Instance().GetTextFromID("strReportTeamQuestion"));
}

void Report(const ClanInfo& team) {
    const std::string subject = LanguageManager::Instance().GetTextFromID("strReportTeamSubject");
    WriteMail(Settings::Fetch<TeamReportSettings>()->Receiver, subject, Describe(team));
}

}  // namespace

bool CanReportTeams() { return Browser::Instance().Exists(Settings::Fetch<TeamReportSettings>()->Receiver); }

void ConfirmTeamReport(const ClanInfo& team) {
    const LanguageManager& texts = LanguageManager::Instance();
    // The callback owns a copy of the team, since the caller's object may be gone when the player
    // answers.
    ConfirmationPopup::Open({.title = texts.GetTextFromID("strReportTeam"),
                             .message = texts.GetFormattedText("strReportTeamConfirm", team.ClanName),
                             .yes = texts.GetTextFromID("strConfirmCaps"),
                             .no = texts.GetTextFromID("strNo")},
                            [team](bool confirmed) {
                                if (confirmed) Report(team);
                            },
                            {.forceOpen = true});
}

}  // namespace brisklane

RECORD_JSON(brisklane::TeamReportSettings)
