#pragma once

#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/popups/ContextButton.h"
#include "game/texts/TextBrisklane.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

// The tab with the boards: players of the world and of the country, friends, teams.
class LeaderboardsScreen : public SceneInstance<LeaderboardsScreen, Second::Replaces, BaseScreen> {
public:
    void OnScreenSelected() override;

    void OnPlayersTab(bool isOn) { playersPanel->SetActive(isOn); }
    void OnFriendsTab(bool isOn) { friendsPanel->SetActive(isOn); }
    void OnClanTab(bool isOn) { clansPanel->SetActive(isOn); }
    void OnWorldTab(bool isOn) { worldLBPanel->SetActive(isOn); }
    void OnCountryTab(bool isOn) { countryLBPanel->SetActive(isOn); }

    // A button on the row of a board that opens the team's popup.
    static void OfferTeam(const SceneObject& row, const std::string& teamId, const std::string& teamName);

    Ref<SceneObject> mainPanel, noInternetPanel, comingSoonPanel;
    Ref<SceneObject> playersPanel, friendsPanel, clansPanel;
    Ref<SceneObject> worldLBPanel, countryLBPanel;
    Ref<SceneObject> friendsTab;
    Ref<Label> countryTitle;
    Ref<ContextButton> viewClanBtnOption;

private:
    Routine KeepUpToDate();
};
BOOST_DESCRIBE_STRUCT(LeaderboardsScreen, (BaseScreen),
                      (mainPanel, noInternetPanel, comingSoonPanel, playersPanel, friendsPanel, clansPanel,
                       worldLBPanel, countryLBPanel, friendsTab, countryTitle, viewClanBtnOption, OnPlayersTab,
                       OnFriendsTab, OnClanTab, OnWorldTab, OnCountryTab))

}  // namespace brisklane
