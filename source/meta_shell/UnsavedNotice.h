#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

// Tells the player that the disk refuses the progress, once for each time that it begins to.
class UnsavedNotice : public engine::Component {
public:
    void Update() override;

private:
    bool told = false;
};
BOOST_DESCRIBE_STRUCT(UnsavedNotice, (engine::Component), ())

}  // namespace brisklane
