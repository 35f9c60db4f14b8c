#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace brisklane {

// Tells the player when the progress can no longer be saved, once for each time that this starts. The message comes
// before everything else, so that nobody celebrates a win that is lost at the next start.
class UnsavedNotice : public engine::Component {
public:
    void Update() override;
    // Tells the player now if the progress can't be saved. Calls `onDone` when the player has closed the message, or at
    // once if there is nothing new to say.
    static void WarnIfUnsaved(std::function<void()> onDone);
};
BOOST_DESCRIBE_STRUCT(UnsavedNotice, (engine::Component), ())

}  // namespace brisklane
