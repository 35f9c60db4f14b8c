#pragma once

#include <boost/describe/class.hpp>

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

class CrossPromoPresenter;

// What the game does while a campaign is shown: the music pauses.
class CrossPromoWrapper : public Component {
public:
    void Enabled() override;
    void Disabled() override;
};
BOOST_DESCRIBE_STRUCT(CrossPromoWrapper, (Component), ())

// Turns around until the picture is there, or the film begins.
class LoadingHelper : public Component {
public:
    Ref<CrossPromoPresenter> presenter;
    float rotationDegreesPerSecond = -360;

    void Wake() override;
    void Update() override;
};
BOOST_DESCRIBE_STRUCT(LoadingHelper, (Component), (presenter, rotationDegreesPerSecond))

}  // namespace brisklane
