#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"
#include "game/BoardKinds.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

// The hub between the levels, with the Play button.
class HomeScreen : public SceneInstance<HomeScreen, Second::Leaves, BaseScreen> {
public:
    void OnScreenSelected() override {}
    // Opens the goals of the next level, or tells what is missing.
    void Play();
    // Chooses the button by the next level's difficulty.
    void UpdatePlayButton();

    // Normal, hard, very hard; each one's first child holds the label with the level.
    std::vector<Ref<SceneObject>> playBtns;
    // Where the boosters of a reward fly.
    Ref<SceneObject> itemCollectionObj;

    void Start() override { UpdatePlayButton(); }
    void Enabled() override;

private:
    void Initialize() override;
    LevelDifficulty levelDifficulty = LevelDifficulty::NONE;
};
BOOST_DESCRIBE_STRUCT(HomeScreen, (BaseScreen), (playBtns, itemCollectionObj, Play))

}  // namespace brisklane
