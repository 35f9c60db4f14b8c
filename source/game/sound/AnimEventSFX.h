#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"

namespace brisklane {

using namespace engine;

// Lets an animation play sounds: its clip events call "Play(swish_1)".
class AnimEventSFX : public Component {
public:
    void Play(AudioClip ac);
};
BOOST_DESCRIBE_STRUCT(AnimEventSFX, (Component), (Play))

}  // namespace brisklane
