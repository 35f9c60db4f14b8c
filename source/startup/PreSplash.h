#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Begins the game: shows the splash overlay and hands over to the start-up scene behind it.
class PreSplash : public Component {
public:
    static Ref<PreSplash> Instance;

    void Wake() override;
    void Enabled() override;
    void Start() override;
    void Destroyed() override;
};
BOOST_DESCRIBE_STRUCT(PreSplash, (Component), ())

}  // namespace brisklane
