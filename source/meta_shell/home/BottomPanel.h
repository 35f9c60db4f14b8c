/*
 * Lets other code lock and unlock a group of toggles together. Locks are not counted: one
 * ActiveButtons ends any number of earlier DeactiveButtons.
 */
#pragma once

#include <vector>

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

class BottomPanel : public SceneInstance<BottomPanel, Duplicate::DestroyOldObject> {
public:
    void DeactiveButtons() { SetButtons(false); }
    void ActiveButtons() { SetButtons(true); }

    std::vector<WeakRef<Toggle>> actionBtns;

private:
    void SetButtons(bool on);
};
BOOST_DESCRIBE_STRUCT(BottomPanel, (Component), (actionBtns))

}  // namespace brisklane
