#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace brisklane {

// Tells the player that the disk refuses the progress, once for each time that it begins to.
class UnsavedNotice : public engine::Component {
public:
    void Update() override;
    // Tells it right away, if the disk does so already; goes on once the player has read it.
    static void TellBefore(std::function<void()> goOn);
};
BOOST_DESCRIBE_STRUCT(UnsavedNotice, (engine::Component), ())

}  // namespace brisklane
