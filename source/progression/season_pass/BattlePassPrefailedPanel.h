#pragma once

#include "engine/draw/Label.h"

namespace brisklane {

// Sells the premium pass when a level has run out of moves.
class BattlePassPrefailedPanel : public engine::Component {
public:
    engine::WeakRef<engine::Label> moveCountText;

    void Start() override;
    void ActivateDelegate();

private:
    void Leave();
};
BOOST_DESCRIBE_STRUCT(BattlePassPrefailedPanel, (engine::Component), (moveCountText, ActivateDelegate))

}  // namespace brisklane
