/*
 * Fills the record for one showing of a campaign from the campaign, its creative and facts about
 * this device. Nothing is sent or stored here.
 */
#include "privacy_growth/campaigns/Impression.h"

#include "engine/device/Device.h"

namespace brisklane {

CrossPromoData GetCrossPromoData(const Campaign& campaign, const std::string& placement) {
    const Creative& creative = *campaign.Creative;
    // VideoLength, WatchedTime, Rewards and ViewAttributionURL aren't set here and keep their
    // defaults, zero or empty.
    return {.ImpressionData = {.Id = campaign.ImpressionUUID,
                               .CampaignId = campaign.Id,
                               .CreativeId = creative.Id,
                               .Placement = placement.empty() ? campaign.Placement : placement,
                               .SourceAppId = Device::Facts().AppId,
                               .TargetAppId = campaign.TargetAppId,
                               .VendorId = Device::UniqueId()},
            .Texts = creative.Localization,
            .StoreURL = creative.StoreURL};
}

}  // namespace brisklane
