#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Label.h"
#include "progression/season_pass/PassPopups.h"

namespace brisklane {

// "+5": what the premium pass adds to the running level, moves or seconds.
std::string PassContinueText();

// Sells the premium pass where a level ran out of moves.
class BattlePassPrefailedPanel : public engine::Component {
public:
    engine::Ref<engine::Label> moveCountText;
    SeasonPass::Bought bought;

    void Start() override;
    void ActivateDelegate();
};
BOOST_DESCRIBE_STRUCT(BattlePassPrefailedPanel, (engine::Component), (moveCountText, ActivateDelegate))

}  // namespace brisklane
