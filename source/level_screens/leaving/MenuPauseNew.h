#pragma once

#include "engine/scene/Component.h"
#include "level_screens/LevelPause.h"

namespace brisklane {

using namespace engine;

// The pause menu. While it is shown the level stands still.
class MenuPauseNew : public Component {
public:
    // Who closes the whole game would lose a life without a word: opens the menu in its place. False when nothing is at
    // stake, and for whoever means it and closes it once more.
    static bool AsksFirst();

    void OnPauseClick();  // plays on
    void OnHelp();
    void OnExitClick();

    // --- called by the animator's states
    void OnOpenAnimOver();
    void OnCloseAnimOver();

    void Enabled() override;
    void Update() override;
    void Disabled() override;

private:
    void Close(bool leaves);

    LevelPause pause;
    bool isClosing = false;
    bool openQuitConfirm = false;
};
BOOST_DESCRIBE_STRUCT(MenuPauseNew, (Component), (OnPauseClick, OnHelp, OnExitClick, OnOpenAnimOver, OnCloseAnimOver))

}  // namespace brisklane
