/*
 * Runs the leaderboards screen: it picks the panel to show and starts the loading of the boards.
 * Refresh does both, and is reached from the selection of the screen, a change of connection, the
 * session's Retry and the manager's Invalidated event. The rows are drawn by the panels, whose
 * rows call ShowTeamButton to offer a look at a team.
 */
#include "social/boards/LeaderboardsScreen.h"

#include "backend/session/QuvoBackendService.h"
#include "engine/core/LetterCase.h"
#include "engine/scene/Describe.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/interfaces/Consent.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/boards/LeaderboardManager.h"
#include "social/teams/popups/ClanInfoPopup.h"

namespace brisklane {

DESCRIBE_COMPONENT(LeaderboardsScreen);

namespace {

constexpr const char* noCountry = "ZZ";

void OpenTeam(const ClanInfo& team) {
    // Checked at the press, since the connection may have gone after the button appeared.
    if (!Utility::CheckInternet()) return TextFeedbackManager::ShowToast("strNoInternet");
    ClanInfoPopup::Open(team);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

}  // namespace

void LeaderboardsScreen::Start() {
    const std::string& country = Player().PlayerCountry;
    // Without a known country the title keeps its present text.
    if (!country.empty() && country != noCountry) countryTitle->text = ToUpperCase(Account().GetCountryName(country));
    LeaderboardManager::Instance().Invalidated.Add(this, &LeaderboardsScreen::Refresh);
    Session().Retry.Add(this, &LeaderboardsScreen::Refresh);
    NetworkConnectionListener::Instance().InternetAvailabilityChanged.Add(WeakRef<WeakRefTarget>(this),
                                                                          [this](bool) { Refresh(); });
}

void LeaderboardsScreen::OnScreenSelected() {
    // Users covered by COPPA, the US law on children's privacy, do not get the friends tab.
    friendsTab->SetActive(!Consent::Get().IsCoppaUser());
    Refresh();
    Utility::AddScreensInQueue("LeaderboardsScreen");
}

void LeaderboardsScreen::Refresh() {
    // The events can also arrive while the screen is hidden; OnScreenSelected refreshes it later.
    if (!Object().IsActive()) return;
    const bool isOpen = Miscellaneous().FeatureSwitchConfig.LeaderboardEnabled;
    const bool isOnline = Account().IsInternetReachable();
    comingSoonPanel->SetActive(!isOpen);
    mainPanel->SetActive(isOpen && isOnline);
    noInternetPanel->SetActive(isOpen && !isOnline);
    if (isOpen) LeaderboardManager::Instance().UpdateLeaderboardData();
}

void LeaderboardsScreen::ShowTeamButton(const SceneObject& row, const std::string& teamId,
                                        const std::string& teamName) {
    SoundBase::PlayOneShot(&SoundBase::click);
    const Rect place = row.WorldRect();
    // The team is copied into the handler, because the row may show another one by the time of the
    // press.
    Instance()->viewClanBtnOption->Show(place.Center(), [team = ClanInfo(teamId, teamName)] { OpenTeam(team); });
}

}  // namespace brisklane
