#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneSingleton.h"
#include "game/LevelDifficulty.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class LeagueArea;

// The hub between the levels, with the Play button. Everything around that button has components of its own, in home/.
class HomeScreen : public SceneInstance<HomeScreen, Duplicate::DestroyNewObject, BaseScreen> {
public:
    void OnScreenSelected() override;
    void OnScreenLeft() override;

    // Opens the goals of the next level or stage, or tells the player why it can't start.
    void Play();
    static void OpenLeagueStage();
    // Shows the Play button, the entrance to the league, or the end of a season.
    void CheckIsLeagueActive();
    void UpdatePlayButton();
    // Call these when the player has entered a league or claimed its reward. The scenery behind the hub changes, too.
    void UpdateStartLeagueUI() { UpdateLeagueUI(); }
    void UpdateEndLeagueUI() { UpdateLeagueUI(); }

    // False while something is being built, so that none of the hub's controls react.
    bool IsHomeScreenModeActive() const;
    void SetHomeScreenModeActive(bool active);
    void FadeoutCanvas(float seconds);
    void FadeinCanvas(float seconds);
    // Hide `uiElements` for a free view of the garden, or show them again.
    void HideUIElements() { ShowElements(false); }
    void ShowUIElements() { ShowElements(true); }
    // Like `HideUIElements` and `ShowUIElements`, but for the bars and everything else on `panelToHide`.
    void ShowHomeUIElements(bool on);

    // The target of flying items that have no place of their own. Also correct while the hub is outside the view.
    Vec2 ItemCollectionPosition() const {
        return itemCollectionObj->WorldPosition() - Object().WorldPosition() + Object().Parent()->WorldPosition();
    }

    WeakRef<CanvasGroup> content;
    WeakRef<SceneObject> playBtn;
    // The buttons in `playBtn`: normal, hard, very hard, league. The first child of each contains the label with the
    // level.
    std::vector<WeakRef<SceneObject>> playBtns;
    WeakRef<SceneObject> mainProgress;
    WeakRef<LeagueArea> league;
    WeakRef<SceneObject> itemCollectionObj;
    std::vector<WeakRef<SceneObject>> uiElements;
    WeakRef<Canvas> panelToHide;

    void Start() override;

private:
    void ShowButton(std::size_t shown, int level, std::string_view format);
    void Fade(float alpha, float seconds);
    void ShowElements(bool on);
    void UpdateLeagueUI();

    LevelDifficulty levelDifficulty = LevelDifficulty::NONE;
};
BOOST_DESCRIBE_STRUCT(HomeScreen, (BaseScreen),
                      (content, playBtn, playBtns, mainProgress, league, itemCollectionObj, uiElements, panelToHide,
                       Play, HideUIElements, ShowUIElements, ShowHomeUIElements))

}  // namespace brisklane
