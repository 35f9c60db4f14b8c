/*
 * Declares a screen kept as a scene instance that replaces an older duplicate, with weak
 * references to its panels, tab, title and button. The static helper works on a row passed to it,
 * so it needs no open screen.
 */
#pragma once

#include <string>

#include "engine/scene/SceneSingleton.h"
#include "game/popups/ContextButton.h"
#include "game/texts/TextBrisklane.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class LeaderboardsScreen : public SceneInstance<LeaderboardsScreen, Duplicate::DestroyOldObject, BaseScreen> {
public:
    void OnScreenSelected() override;

    // Shows a button on a board's row that opens the team's popup.
    static void ShowTeamButton(const SceneObject& row, const std::string& teamId, const std::string& teamName);

    WeakRef<SceneObject> mainPanel, noInternetPanel, comingSoonPanel;
    WeakRef<SceneObject> friendsTab;
    WeakRef<Label> countryTitle;
    WeakRef<ContextButton> viewClanBtnOption;

    void Start() override;

private:
    void Refresh();
};
// Boost.Describe exposes only the members named here, so a new scene reference has to be added as
// well.
BOOST_DESCRIBE_STRUCT(LeaderboardsScreen, (BaseScreen),
                      (mainPanel, noInternetPanel, comingSoonPanel, friendsTab, countryTitle, viewClanBtnOption))

}  // namespace brisklane
