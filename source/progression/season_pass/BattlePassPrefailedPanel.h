#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Label.h"
#include "game/neighbours/Store.h"
#include "progression/season_pass/PassPopups.h"

namespace brisklane {

// "+5": what the premium pass adds to the running level, moves or seconds.
std::string PassContinueText();

// Hands the level in which the pass was offered what comes with it, once it is paid: perhaps by a parent, while the
// player looks at the board or has gone on for coins.
class BattlePassContinue : public engine::Component {
public:
    SeasonPass::Bought bought;

    void Wake() override;

private:
    void NoteDelivery(const PurchaseOutcome&);
    engine::Routine HandOver();
};
BOOST_DESCRIBE_STRUCT(BattlePassContinue, (engine::Component), ())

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
