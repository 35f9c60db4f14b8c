#include <gtest/gtest.h>

#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/records/GameEventsData.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/OffersConfig.h"
#include "game/config/records/QuestConfigData.h"
#include "game/lives/LivesManager.h"
#include "meta_shell/rewards/DailyLoginPopup.h"
#include "progression/LiveEvents.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassManager.h"
#include "store/offers/OffersManager.h"
#include "store/street_sale/StreetSaleManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace std::chrono_literals;
using std::chrono::days;

// It is Sunday, 1 March 2026, at noon.
class WrongClock : public kit::PlayerTest {
protected:
    WrongClock() {
        player.CurrentMatchThreeLevel = 60;
        player.UpdateFtueStageProgress(1000);
        kit::Edit(configs.offersConfig).OffersList = {Offer("spring", "UNIVERSAL"),
                                                      Offer("starter", "ONE_TIME_SURFACE")};
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        SceneObject::Create("Lives").Add<LivesManager>();
        Finish(BattlePassManager::Instance().LoadBundle());
    }
    // On sale, or coming up, in the first week of March.
    static OfferConfigData Offer(const std::string& id, const std::string& type) {
        OfferConfigData offer{.Id = id, .OfferType = type, .PopupLayout = "Single"};
        offer.StartTime = "1772236800000";
        offer.EndTime = "1772841600000";
        offer.UserOfferSegment = {.MinLevel = 1, .MaxLevel = 99};
        offer.OfferPacks.push_back({.PackItems = {.CoinReward = 100}, .ProductIDAndroid = "brisklane.offer.starter"});
        return offer;
    }
    // The home screen is shown, as after a start.
    void ComeHome() {
        BattlePassManager& pass = BattlePassManager::Instance();
        Finish(pass.LoadBundle());
        pass.CheckActivePass();
        QuestManager::Instance().CheckNewQuest();
        PowerRushEventManager::Init();
        StreetSaleManager::Instance().IsSaleActive();
        OffersManager::Instance().GetOffersDetails();
        for (const BoostType booster : {BoostType::Rainbow, BoostType::Drill})
            InfiniteBoosterManager::IsActive(booster);
        LivesManager::Instance()->AddInfinityLives();
        Run(2.5);
    }
};

}  // namespace

// A day in May, one in 2035 and one in 1970, and each behind the other.
TEST_F(WrongClock, TakesNothingFromThePlayerOnceItIsRight) {
    BattlePassManager& pass = BattlePassManager::Instance();
    QuestManager& quests = QuestManager::Instance();
    StreetSaleManager& sale = StreetSaleManager::Instance();
    ComeHome();

    pass.PendingCollectedTarget = 1000;
    pass.UpdateCollectedTarget();
    pass.ActivatePremiumPass("GPA.1");
    quests.PendingCollectedTarget = 1;
    quests.UpdateCollectedTarget();
    PowerRush::Get().ChangeTier(2);
    sale.UpdateStreetSaleData();
    InfiniteBoosterManager::AddBooster(BoostType::Rainbow, 86400);
    LivesManager::Instance()->AddInfinityLives(86400);
    player.DailyLoginClaimed(Clock::UtcNow());

    struct Feature {
        const char* name;
        std::function<std::string()> state;
    };
    const auto offer = [](eOfferType type) {
        const auto& current = OffersManager::Instance().Current(type);
        return current ? current->Data.Id : "none";
    };
    const Feature features[] = {
        {"season pass",
         [&] {
             return pass.EventId() + " " + std::to_string(pass.CurrentTierIndex()) +
                    (pass.IsPremiumPassActivated() ? " paid" : "");
         }},
        {"maximum of lives", [&] { return std::to_string(LivesManager::MaxLives()); }},
        {"quest", [&] { return quests.EventData()->Id + " " + std::to_string(quests.CollectedTarget); }},
        {"power rush", [] { return std::to_string(PowerRush::Get().CurrentTier()); }},
        {"street sale", [&] { return sale.IsSaleActive() ? sale.RunningSaleId() : "none"; }},
        {"universal offer", [&] { return offer(eOfferType::UNIVERSAL); }},
        {"one-time offer", [&] { return offer(eOfferType::ONE_TIME_SURFACE); }},
        {"infinite booster", [] { return std::to_string(InfiniteBoosterManager::IsActive(BoostType::Rainbow)); }},
        {"infinite lives", [] { return std::to_string(LivesManager::Instance()->IsInfiniteActive()); }},
        {"daily gift", [] { return std::to_string(DailyLoginPopup::IsDue()); }},
    };
    std::vector<std::string> before;
    for (const Feature& feature : features) before.push_back(feature.state());
    EXPECT_EQ(before.front(), "qzp_2026_03_01_30 15 paid");
    EXPECT_EQ(std::ranges::count(before, "none"), 0);

    constexpr Ticks may = days(70), year2035 = days(3400), year1970 = -days(20500);
    const std::vector<Ticks> trips[] = {{may}, {year2035}, {year1970}, {may, year1970}, {year1970, year2035}};
    for (const std::vector<Ticks>& trip : trips) {
        for (const Ticks away : trip) {
            Clock::MoveWallClock(away);
            ComeHome();
            ComeHome();
            Clock::MoveWallClock(-away);
            if (away != trip.back()) continue;
            ComeHome();
        }
        for (std::size_t at = 0; const Feature& feature : features)
            EXPECT_EQ(feature.state(), before[at++]) << feature.name << " after " << trip.front() / days(1) << " days";
    }
}

}  // namespace brisklane
