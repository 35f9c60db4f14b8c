#include "social/boards/LeaderboardsScreen.h"

#include "engine/core/LetterCase.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/TextFeedbackManager.h"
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
constexpr int youngestWithFriends = 16;
// Until boards that could not be had are asked for again, and until a new connection is noticed.
constexpr float secondsBetweenLooks = 3;

void OpenTeam(const ClanInfo& team) {
    if (!Utility::CheckInternet()) return TextFeedbackManager::Tell("strNoInternet");
    ClanInfoPopup::Open(team);
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
}

}  // namespace

void LeaderboardsScreen::Start() {
    const std::string& country = LocalDataManager::Instance().UserData.PlayerCountry;
    if (!country.empty() && country != noCountry)
        countryTitle->text = InUpperCase(BackendServiceManager::Instance().GetCountryName(country));
}

void LeaderboardsScreen::OnScreenSelected() {
    const bool isOpen =
        LoadedGameConfigurations::Instance().miscellaneousConfigs->FeatureSwitchConfig.LeaderboardEnabled;
    comingSoonPanel->SetActive(!isOpen);
    if (isOpen) {
        friendsTab->SetActive(LocalDataManager::Instance().UserData.UserAge >= youngestWithFriends);
        StartRoutine(KeepUpToDate());
    } else {
        mainPanel->SetActive(false);
        noInternetPanel->SetActive(false);
    }
    Utility::AddScreensInQueue("LeaderboardsScreen");
}

Routine LeaderboardsScreen::KeepUpToDate() {
    for (;;) {
        const bool isOnline = BackendServiceManager::Instance().IsInternetReachable();
        LeaderboardManager::Instance().UpdateLeaderboardData();
        mainPanel->SetActive(isOnline);
        noInternetPanel->SetActive(!isOnline);
        co_await Seconds(secondsBetweenLooks);
    }
}

void LeaderboardsScreen::OfferTeam(const SceneObject& row, const std::string& teamId, const std::string& teamName) {
    SoundBase::PlayOneShot(&SoundBase::click);
    const Rect place = row.WorldRect();
    Instance()->viewClanBtnOption->Show(place.Center(), [team = ClanInfo(teamId, teamName)] { OpenTeam(team); });
}

}  // namespace brisklane
