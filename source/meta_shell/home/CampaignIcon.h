#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// Leads to another game of the maker's while a campaign for one runs.
class CampaignIcon : public HomeIcon {
public:
    void OnCrossPromoClicked();

    void Prepare() override;

private:
    void CheckCrossPromoHomeIcon();
};
BOOST_DESCRIBE_STRUCT(CampaignIcon, (HomeIcon), (OnCrossPromoClicked))

// The player has come far enough to be shown other games.
bool AreCampaignsUnlocked();

}  // namespace brisklane
