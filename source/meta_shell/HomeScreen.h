#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneSingleton.h"
#include "game/LevelDifficulty.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class LeagueArea;

// The hub between the levels, with the Play button. What stands around it has components of its own (home/).
class HomeScreen : public SceneInstance<HomeScreen, Duplicate::Leaves, BaseScreen> {
public:
    void OnScreenSelected() override;
    void OnScreenLeft() override;

    // Opens the goals of the next level or stage, or tells what the player lacks for it.
    void Play();
    static void OpenLeagueStage();
    // Decides what stands in the middle: a Play button, the way into the league, or the end of a season.
    void CheckIsLeagueActive();
    void UpdatePlayButton();
    // A league was entered, or its reward claimed: what stands behind the hub changes with it.
    void UpdateStartLeagueUI() { UpdateLeagueUI(); }
    void UpdateEndLeagueUI() { UpdateLeagueUI(); }

    // Off while something is built: none of the hub's controls answers.
    bool IsHomeScreenModeActive() const;
    void SetHomeScreenModeActive(bool active);
    void FadeoutCanvas(float seconds);
    void FadeinCanvas(float seconds);
    // For a look at what stands behind the hub: `uiElements`, and the bars with all that is drawn on `panelToHide`.
    void HideUIElements() { ShowElements(false); }
    void ShowUIElements() { ShowElements(true); }
    void ShowHomeUIElements(bool on);

    // Where things fly that have no place of their own. Beside the view, the hub's place is another one.
    Vec2 ItemCollectionPosition() const {
        return itemCollectionObj->WorldPosition() - Object().WorldPosition() + Object().Parent()->WorldPosition();
    }

    // All that stands on the hub.
    WeakRef<CanvasGroup> content;
    WeakRef<SceneObject> playBtn;
    // The buttons in `playBtn`: normal, hard, very hard, league; each one's first child holds the label with the level.
    std::vector<WeakRef<SceneObject>> playBtns;
    // Seen beside the main levels, hidden for the league.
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
