#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneSingleton.h"
#include "game/BoardKinds.h"
#include "meta_shell/BaseScreen.h"

namespace engine {
class CanvasGroup;
}

namespace brisklane {

// The hub between the levels, with the Play button.
class HomeScreen : public SceneInstance<HomeScreen, Second::Leaves, BaseScreen> {
public:
    void OnScreenSelected() override {}
    // Opens the goals of the next level, or tells what is missing.
    void Play();
    // Chooses the button by the next level's difficulty.
    void UpdatePlayButton();

    // Off while something is built: none of the hub's controls answers.
    bool IsHomeScreenModeActive() const;
    void SetHomeScreenModeActive(bool active);
    void FadeoutCanvas(float seconds);
    void FadeinCanvas(float seconds);

    // All that stands on the hub.
    Ref<CanvasGroup> content;
    // Normal, hard, very hard; each one's first child holds the label with the level.
    std::vector<Ref<SceneObject>> playBtns;
    // Where the boosters of a reward fly.
    Ref<SceneObject> itemCollectionObj;
    Vec2 ItemCollectionPosition() const { return itemCollectionObj->WorldPosition(); }

    void Start() override;
    void Enabled() override;

private:
    void Fade(float alpha, float seconds);
    LevelDifficulty levelDifficulty = LevelDifficulty::NONE;
};
BOOST_DESCRIBE_STRUCT(HomeScreen, (BaseScreen), (content, playBtns, itemCollectionObj, Play))

}  // namespace brisklane
