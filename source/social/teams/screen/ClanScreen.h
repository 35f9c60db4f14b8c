#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class MyClanPanel;
class SearchClanPanel;
class TextBrisklane;

// The tab of the player's team, or of those that the player may join. Shows one of its panels.
class ClanScreen : public SceneInstance<ClanScreen, Duplicate::Replaces, BaseScreen> {
public:
    void OnScreenSelected() override;
    // What fits the player's team, as it is known now. `activateFirstPanel` turns to the first of its tabs.
    void EnableClanPanel(bool activateFirstPanel);
    // The player has left the team.
    void DisableClanPanel();
    // Whether the player waits for an answer.
    void ShowLoading(bool on);

    WeakRef<SceneObject> noClanPanel, inClanPanel, lockPanel, noInternetPanel, comingSoonPanel, loadingObj;
    WeakRef<TextBrisklane> unlockClanTxt, bonusTxt;
    WeakRef<Toggle> clanListToggle, chatToggle;
    WeakRef<MyClanPanel> myClanPanel;
    WeakRef<SearchClanPanel> searchClanPanel;

    void Start() override;
    void AppPaused(bool paused) override;

private:
    void ShowWhatFits();
    void ShowOnly(const WeakRef<SceneObject>& panel);
    void LoadTeam();
    // The connection has come or gone, a lost answer can be had now, or others have played while the player was away.
    void LookAgain();
};
BOOST_DESCRIBE_STRUCT(ClanScreen, (BaseScreen),
                      (noClanPanel, inClanPanel, lockPanel, noInternetPanel, comingSoonPanel, loadingObj, unlockClanTxt,
                       bonusTxt, clanListToggle, chatToggle, myClanPanel, searchClanPanel))

}  // namespace brisklane
