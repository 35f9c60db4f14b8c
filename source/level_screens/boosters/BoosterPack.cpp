/*
 * Holds what both booster shops share: filling their labels from the configuration, and the
 * purchase itself. The caller decides what to do when the purchase is refused.
 */
#include "level_screens/boosters/BoosterPack.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "game/config/records/BoostersList.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/GenericRewardData.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

void ShowBoosterPack(const BoosterData& booster, const BoosterPackLabels& labels) {
    labels.title.SetStringId(booster.Title);
    labels.description.SetStringId(booster.Description);
    labels.icon.sprite = booster.SpritePathPreGame;
    labels.count.text = fmt::format("x{}", booster.InstancesOnPurchase);
    labels.cost.text = NumberText(booster.Cost);
}

bool BuyBoosterPack(const BoosterData& booster, const char* window) {
    UserData& user = Player();
    // Having exactly the price is enough: 100 coins buy a pack for 100 and leave 0. A refusal
    // changes nothing.
    if (user.CoinsCount < booster.Cost) return false;
    {
        // Spans both changes, so that the boosters and their price belong to one transaction. The
        // block ends it before the sound and the analytics.
        const SaveTransaction purchase;
        user.AddBooster(booster.BoostType, booster.InstancesOnPurchase);
        user.AddCoins(-booster.Cost, false, true);
    }
    SoundBase::PlayOneShot(&SoundBase::cash);
    CustomAnalyticsEvent::LogItemBuyAnalytics(
        booster.Cost, {.Boosters = {{booster.BoostType, booster.InstancesOnPurchase}}}, window, 0);
    return true;
}

}  // namespace brisklane
