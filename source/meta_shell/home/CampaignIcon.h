#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// Leads to another game of the publisher while a campaign for it is running.
class CampaignIcon : public HomeIcon {
public:
    void OnCrossPromoClicked();

    void Prepare() override;

private:
    void CheckCrossPromoHomeIcon();
};
BOOST_DESCRIBE_STRUCT(CampaignIcon, (HomeIcon), (OnCrossPromoClicked))

bool AreCampaignsUnlocked();

}  // namespace brisklane
