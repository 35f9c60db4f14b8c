#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// Begins the game: shows the splash overlay and hands over to the start-up scene behind it.
class PreSplash : public SceneInstance<PreSplash> {
public:
    void Enabled() override;
    void Start() override;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(PreSplash, (Component), ())

}  // namespace brisklane
