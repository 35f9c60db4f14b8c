#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class BoostIcon;

// The row of tools below the board: one button for each that the configuration sells, in the order of their levels.
class BoosterPanel : public Component {
public:
    // Away while a won level celebrates, and while no moves are left.
    WeakRef<CanvasGroup> group;

    void Wake() override;
    void Update() override;

private:
    void InitBoosts();
    std::vector<WeakRef<BoostIcon>> InGameBoosts;
};
BOOST_DESCRIBE_STRUCT(BoosterPanel, (Component), (group))

}  // namespace brisklane
