#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class MyClanPanel;
class SearchClanPanel;
class TextBrisklane;

// The tab for teams. Shows the player's team, or teams to join if the player has none.
class ClanScreen : public SceneInstance<ClanScreen, Duplicate::DestroyOldObject, BaseScreen> {
public:
    void OnScreenSelected() override;
    // Shows the panel that fits the player's current team. If `activateFirstPanel` is true, also selects its first tab.
    void EnableClanPanel(bool activateFirstPanel);
    // Call this when the player has left the team.
    void DisableClanPanel();
    void ShowLoading(bool on);

    WeakRef<SceneObject> noClanPanel, inClanPanel, lockPanel, noInternetPanel, comingSoonPanel, loadingObj;
    WeakRef<TextBrisklane> unlockClanTxt, bonusTxt;
    WeakRef<Toggle> clanListToggle, chatToggle;
    WeakRef<MyClanPanel> myClanPanel;
    WeakRef<SearchClanPanel> searchClanPanel;

    void Start() override;
    void AppPaused(bool paused) override;

private:
    void UpdatePanels();
    void ShowOnly(const WeakRef<SceneObject>& panel);
    void LoadTeam();
    // Called when the connection changes, when a failed request can be repeated, and when the player returns to the
    // game.
    void Refresh();
};
BOOST_DESCRIBE_STRUCT(ClanScreen, (BaseScreen),
                      (noClanPanel, inClanPanel, lockPanel, noInternetPanel, comingSoonPanel, loadingObj, unlockClanTxt,
                       bonusTxt, clanListToggle, chatToggle, myClanPanel, searchClanPanel))

}  // namespace brisklane
