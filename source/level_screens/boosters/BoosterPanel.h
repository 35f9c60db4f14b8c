#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class BoostIcon;

// The row of tools below the board, in the order of the levels that unlock them.
class BoosterPanel : public Component {
public:
    WeakRef<CanvasGroup> group;

    void Wake() override;
    void Update() override;

private:
    void InitBoosts();
    std::vector<WeakRef<BoostIcon>> InGameBoosts;
};
BOOST_DESCRIBE_STRUCT(BoosterPanel, (Component), (group))

}  // namespace brisklane
