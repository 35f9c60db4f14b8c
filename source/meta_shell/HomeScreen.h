#pragma once

#include <vector>

#include "game/BoardKinds.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

// The hub between the levels, with the Play button.
class HomeScreen : public BaseScreen {
public:
    static Ref<HomeScreen> Instance;

    void OnScreenSelected() override {}
    // Opens the goals of the next level, or tells what is missing.
    void Play();
    // Chooses the button by the next level's difficulty.
    void UpdatePlayButton();

    // Normal, hard, very hard; each one's first child holds the label with the level.
    std::vector<Ref<SceneObject>> playBtns;

    void Wake() override;
    void Start() override { UpdatePlayButton(); }
    void Enabled() override;
    void Destroyed() override;

private:
    LevelDifficulty levelDifficulty = LevelDifficulty::NONE;
};
BOOST_DESCRIBE_STRUCT(HomeScreen, (BaseScreen), (playBtns, Play))

}  // namespace brisklane
