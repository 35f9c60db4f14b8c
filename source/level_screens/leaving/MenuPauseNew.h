#pragma once

#include "engine/scene/Component.h"
#include "level_screens/LevelPause.h"

namespace brisklane {

using namespace engine;

class MenuPauseNew : public Component {
public:
    // Opens the menu if closing the game now would cost the player a life. During a tutorial, asks at once whether to
    // leave the level. Returns false if nothing would be lost, or if the level is already paused, so that a second
    // attempt closes the game.
    static bool WarnBeforeQuitting();

    void OnPauseClick();  // continues the level
    void OnHelp();
    void OnExitClick();

    // --- called by the animator's states
    void OnOpenAnimOver();
    void OnCloseAnimOver();

    void Enabled() override;
    void Update() override;
    void Disabled() override;

private:
    void Close();

    LevelPause pause;
    bool isClosing = false;
};
BOOST_DESCRIBE_STRUCT(MenuPauseNew, (Component), (OnPauseClick, OnHelp, OnExitClick, OnOpenAnimOver, OnCloseAnimOver))

}  // namespace brisklane
