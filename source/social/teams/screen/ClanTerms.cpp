/*
 * Holds a team's type and required level while the player edits them. Each button works out a new
 * pair and passes it to Show, which keeps the stored values and the labels in step.
 */
#include "social/teams/screen/ClanTerms.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/profile/LocalDataManager.h"
#include "social/teams/ClanLook.h"

namespace brisklane {

DESCRIBE_COMPONENT(ClanTerms);

namespace {
constexpr int levelStep = 50;
}

void ClanTerms::Show(eClanType type, int level) {
    clanType = type;
    requiredLevel = level;
    clanTypeTxt->text = ClanTypeText(type);
    requiredLevelTxt->text = std::to_string(level);
}

void ClanTerms::ChangeClanTypeDelegate() {
    Show(clanType == eClanType::Open ? eClanType::Closed : eClanType::Open, requiredLevel);
}

void ClanTerms::IncreaseRequiredLevelDelegate() {
    const int wanted = requiredLevel + levelStep;
    // With 100 required, the next step is 150: a player at level 149 only gets a message, and the
    // terms stay unchanged.
    if (LocalDataManager::Instance().UserData.CurrentMatchThreeLevel < wanted)
        return TextFeedbackManager::Tell("strReachAtToIncreaseRequiredLevel", wanted);
    Show(clanType, wanted);
}

void ClanTerms::DecreaseRequiredLevelDelegate() { Show(clanType, std::max(0, requiredLevel - levelStep)); }

}  // namespace brisklane
