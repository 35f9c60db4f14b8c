#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "level_screens/LevelPause.h"

namespace brisklane {

using namespace engine;

// The base class of windows in the level's scene, which stay hidden until they are needed. Create them from the
// template level_screens/ingame_popup. They pause a running level.
class IngameBasePopup : public Component {
public:
    // Called by the close button, the dark layer and the back key.
    virtual void OnPopupClose() { HidePopup(); }
    // Closes the window, then calls `callback`. If this is called several times, only the last callback runs.
    void HidePopup(std::function<void()> callback = {});
    void DisablePopup();

    void Enabled() override;
    void Update() override;
    void Disabled() override { pause.reset(); }

private:
    void SetTouchable(bool on);
    bool IsCovered() const;

    std::function<void()> hidepopup;
    bool hiding = false;
    LevelPause pause;
};
BOOST_DESCRIBE_STRUCT(IngameBasePopup, (Component), (OnPopupClose))

}  // namespace brisklane
