#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "level_screens/LevelPause.h"

namespace brisklane {

using namespace engine;

// The base of the windows that stand in the level's scene, hidden until they are needed. Made from the template
// level_screens/ingame_popup. A level that is played stands still meanwhile.
class IngameBasePopup : public Component {
public:
    // What the close button, the dark layer and the back key do.
    virtual void OnPopupClose() { HidePopup(); }
    // `callback` is called when the window is hidden; of several, only the last.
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
