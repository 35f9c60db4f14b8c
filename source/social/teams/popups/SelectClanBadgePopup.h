/*
 * Declares a popup that lets the player pick a badge and reports the choice through a callback.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"

namespace brisklane {

class SelectClanBadgePopup : public BasePopup {
public:
    using Chosen = std::function<void(const std::string& badge)>;
    // `chosen` isn't called if the popup closes without a choice.
    static void Open(Chosen chosen);
    void InitData() override;

    WeakRef<SceneObject> badges;
    Template badge;

private:
    void AddBadge(const std::string& name);
};
BOOST_DESCRIBE_STRUCT(SelectClanBadgePopup, (BasePopup), (badges, badge))

}  // namespace brisklane
