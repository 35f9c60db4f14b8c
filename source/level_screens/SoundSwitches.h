#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Two buttons that turn the music and the sounds off and on.
class SoundSwitches : public Component {
public:
    void OnMusicClick();
    void OnSoundClick();

    // Their first child is the picture of what is off, their second one that of what is on.
    Ref<SceneObject> musicBtn, soundBtn;

    void Enabled() override { ShowSwitches(); }

private:
    void ShowSwitches();
};
BOOST_DESCRIBE_STRUCT(SoundSwitches, (Component), (musicBtn, soundBtn, OnMusicClick, OnSoundClick))

}  // namespace brisklane
