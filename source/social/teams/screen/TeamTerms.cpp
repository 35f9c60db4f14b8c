/*
 * Keeps the chosen team type and required level together with their labels. The buttons change one
 * value and hand the other back to Show unchanged.
 */
#include "social/teams/screen/TeamTerms.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/teams/TeamDisplay.h"

namespace brisklane {

DESCRIBE_COMPONENT(TeamTerms);

namespace {
constexpr int levelStep = 50;
}

void TeamTerms::Show(eClanType type, int level) {
    clanType = type;
    requiredLevel = level;
    clanTypeTxt->text = TeamTypeText(type);
    requiredLevelTxt->text = std::to_string(level);
}

void TeamTerms::ChangeClanTypeDelegate() {
    Show(clanType == eClanType::Open ? eClanType::Closed : eClanType::Open, requiredLevel);
}

void TeamTerms::IncreaseRequiredLevelDelegate() {
    const int wanted = requiredLevel + levelStep;
    // Reaching the level exactly is enough: from 50, a player at level 100 can require 100, but
    // not 150.
    if (Player().CurrentMatchThreeLevel < wanted)
        return TextFeedbackManager::ShowToast("strReachAtToIncreaseRequiredLevel", wanted);
    Show(clanType, wanted);
}

// Stops at 0: a level of 30 set through Show becomes 0, not -20.
void TeamTerms::DecreaseRequiredLevelDelegate() { Show(clanType, std::max(0, requiredLevel - levelStep)); }

}  // namespace brisklane
