#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// The pause menu. While it is shown the level stands still.
class MenuPauseNew : public Component {
public:
    void OnPauseClick();  // plays on
    void OnMusicClick();
    void OnSoundClick();
    void OnHelp();
    void OnExitClick();

    // --- called by the animator's states
    void OnOpenAnimOver();
    void OnCloseAnimOver();

    // Their first child marks them as off.
    Ref<SceneObject> musicBtn, soundBtn;

    void Enabled() override;
    void Update() override;

private:
    void ShowSwitches();
    void AskToQuit();
    bool openQuitConfirm = false;
};
BOOST_DESCRIBE_STRUCT(MenuPauseNew, (Component),
                      (musicBtn, soundBtn, OnPauseClick, OnMusicClick, OnSoundClick, OnHelp, OnExitClick,
                       OnOpenAnimOver, OnCloseAnimOver))

}  // namespace brisklane
