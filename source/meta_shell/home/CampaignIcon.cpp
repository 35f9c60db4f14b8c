/*
 * Shows the icon only while the player has reached the unlock level and there is a campaign for
 * its placement. Both are checked on preparing, at each change of the campaigns, and again shortly
 * after a click.
 */
#include "meta_shell/home/CampaignIcon.h"

#include "engine/scene/Describe.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/HomeScreens.h"
#include "game/profile/LocalDataManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(CampaignIcon);

constexpr const char* placement = "HomeIcon";
constexpr double recheckDelay = 1;  // seconds

bool AreCampaignsUnlocked() { return Player().CurrentMatchThreeLevel >= Miscellaneous().CrossPromoUnlockLevel; }

void CampaignIcon::Prepare() {
    Campaigns::Get().Changed.Add(this, &CampaignIcon::CheckCrossPromoHomeIcon);
    CheckCrossPromoHomeIcon();
}

void CampaignIcon::CheckCrossPromoHomeIcon() {
    Object().SetActive(AreCampaignsUnlocked() && Campaigns::Get().Find(placement));
}

void CampaignIcon::OnCrossPromoClicked() {
    Campaigns::Get().Open(placement);
    // The campaign may no longer be there once it has been opened, so the icon doesn't rely on a
    // change being reported.
    CallLater(recheckDelay, [this] { CheckCrossPromoHomeIcon(); });
}

}  // namespace brisklane
