/*
 * Checks which offer the game picks for a player, when that offer may be shown, and what ends or
 * replaces it. The tests write a small list into offersConfig, let OffersManager refresh through
 * GetOffersDetails, and then ask for the current offer of a kind. Time passes through Clock,
 * either as a simulated sleep or as a moved wall clock. The choice is kept under "OffersSaveData",
 * so tests can also restart the game, delete that entry or fill it with nonsense. Some tests add
 * popups, a local picture server or a simulated store.
 */
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/draw/ImageFile.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/dialogs/ConfirmationPopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/FileTime.h"
#include "sdk/SimulatedStore.h"
#include "store/offers/OfferPlacementManager.h"
#include "store/offers/OfferPopup.h"
#include "store/offers/OfferRules.h"
#include "store/offers/OffersConfig.h"
#include "store/offers/OffersManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"

namespace {

using namespace brisklane;
using namespace std::chrono_literals;

class OffersTest : public kit::PlayerTest {
protected:
    // The order of this list matters, because tests reach the offers by index: 0 is "first", 1 is
    // "second" and 2 is "surface". The first two compete for the same kind, and the earlier one is
    // picked. "surface" has no rival of its kind.
    OffersTest() {
        player.CurrentMatchThreeLevel = 20;
        kit::Edit(offersConfig).OffersList = {Make("first", "PLAYER_SPECIFIC"), Make("second", "PLAYER_SPECIFIC"),
                                              Make("surface", "ONE_TIME_SURFACE")};
    }

    // Creates an offer for all players. It is shown for an hour, then pauses for an hour.
    static OfferConfigData Make(const std::string& id, const std::string& type) {
        OfferConfigData offer{.Id = id, .OfferType = type, .PopupLayout = "Single", .Duration = 3600};
        offer.CooldownTimeOnPurchase = offer.CooldownTimeOnExpiry = 3600;
        offer.UserOfferSegment = {.MinLevel = 1, .MaxLevel = 99};
        offer.OfferPacks.push_back({.PackItems = {.CoinReward = 100}, .ProductIDAndroid = "brisklane.offer.starter"});
        return offer;
    }
    // The reference points into the vector, so it may dangle once an offer is added or removed.
    // Call this again instead of keeping the result.
    OfferConfigData& Offer(std::size_t index) { return kit::Edit(offersConfig).OffersList[index]; }

    // Refreshes before it reads, so a call can itself replace an offer whose time is over. An
    // empty text means that there is no offer of this kind.
    static std::string Current(eOfferType type = eOfferType::PLAYER_SPECIFIC) {
        OffersManager::Instance().GetOffersDetails();
        const auto& offer = OffersManager::Instance().Current(type);
        return offer ? offer->Data.Id : "";
    }
    // Reads without refreshing. A test that expects the next offer, or the state after a restart,
    // calls Current() or GetOffersDetails() first.
    static bool IsShown(eOfferType type = eOfferType::PLAYER_SPECIFIC) {
        return OffersManager::Instance().CanShowOffer(type);
    }
};

// Doesn't replace the list of offers, so its test sees the offers that PlayerTest provides.
struct ShippedOffersTest : kit::PlayerTest {};

// Counts from midnight on 1 March 2026, and larger values run into the next day: At(36h) is noon
// on 2 March.
LocalTime At(std::chrono::hours hour) { return std::chrono::local_days(std::chrono::year(2026) / 3 / 1) + hour; }

}  // namespace

TEST_F(OffersTest, OffersAreShownOnlyToTheRightPlayers) {
    struct Case {
        UserOfferSegment segment;
        bool suits;
    };
    const OfferCustomer buyer{.Level = 20, .SpenderBracket = "low_spender", .Country = "DE", .Segment = "SEGMENT_A"};
    // Both level limits are inclusive, and a MaxLevel of 0 lets nobody in instead of lifting the
    // limit. "spender" covers the buyer's "low_spender", but "high_spender" doesn't.
    // ExcludeNations turns the list of countries round: with it, "DE" shuts this buyer out and
    // "FR" doesn't. The segment "NONE" asks for no segment at all.
    for (const Case& test : {Case{{.MinLevel = 20, .MaxLevel = 20}, true},
                             {{.MinLevel = 21, .MaxLevel = 99}, false},
                             {{.MinLevel = 1, .MaxLevel = 0}, false},
                             {{.MinLevel = 1, .MaxLevel = 99, .SpenderBrackets = "spender"}, true},
                             {{.MinLevel = 1, .MaxLevel = 99, .SpenderBrackets = "non_spender"}, false},
                             {{.MinLevel = 1, .MaxLevel = 99, .SpenderBrackets = "high_spender"}, false},
                             {{.MinLevel = 1, .MaxLevel = 99, .Countries = {"DE", "FR"}}, true},
                             {{.MinLevel = 1, .MaxLevel = 99, .ExcludeNations = true, .Countries = {"DE"}}, false},
                             {{.MinLevel = 1, .MaxLevel = 99, .ExcludeNations = true, .Countries = {"FR"}}, true},
                             {{.MinLevel = 1, .MaxLevel = 99, .UserSegment = "NONE"}, true},
                             {{.MinLevel = 1, .MaxLevel = 99, .UserSegment = "SEGMENT_B"}, false}}) {
        OfferConfigData offer = Make("offer", "PLAYER_SPECIFIC");
        offer.UserOfferSegment = test.segment;
        EXPECT_EQ(IsEligible(offer, buyer, At(12h)), test.suits)
            << test.segment.MinLevel << test.segment.SpenderBrackets << test.segment.UserSegment;
    }
}

// The window closes at 12:00, but the offer is still good at exactly 12:00 on the next day, which
// is At(36h), and ends a millisecond later. The start has no such margin.
TEST_F(OffersTest, UniversalOffersRunADayLongerThanTheirWindow) {
    OfferConfigData offer = Make("offer", "UNIVERSAL");
    offer.UserOfferSegment = {};  // every level
    // The config holds these moments as text, in milliseconds. They are counted from the epoch in
    // local time, without converting to UTC.
    const auto milliseconds = [](LocalTime moment) {
        return std::to_string(std::chrono::floor<std::chrono::milliseconds>(moment).time_since_epoch().count());
    };
    offer.StartTime = milliseconds(At(10h));
    offer.EndTime = milliseconds(At(12h));
    const OfferCustomer anybody{.Level = 1};
    EXPECT_FALSE(IsEligible(offer, anybody, At(10h) - 1ms));
    EXPECT_TRUE(IsEligible(offer, anybody, At(10h)));
    EXPECT_TRUE(IsEligible(offer, anybody, At(36h)));
    EXPECT_FALSE(IsEligible(offer, anybody, At(36h) + 1ms));
    // An end that isn't a number rules the offer out, even at a moment that suited it before.
    offer.EndTime = "soon";
    EXPECT_FALSE(IsEligible(offer, anybody, At(10h)));
}

// An offer goes through an hour on show and an hour of pause. During the pause it is still the
// current one but isn't shown, and its follow-up takes over only after that.
TEST_F(OffersTest, OffersExpirePauseAndAreReplaced) {
    Offer(0).FollowUpOfferOnExpiry = "second";
    EXPECT_EQ(Current(), "first");
    EXPECT_TRUE(IsShown());
    Clock::SimulateSleep(61min);
    // The restart falls into the pause, so the pause has to come from the saved data.
    Restart();
    EXPECT_EQ(Current(), "first");
    EXPECT_FALSE(IsShown());
    Clock::SimulateSleep(60min);
    EXPECT_EQ(Current(), "second");
    EXPECT_TRUE(IsShown());

    // The device's clock was ahead when the offer was picked, and even further ahead when the next one was picked.
    for (int time = 0; time < 2; ++time) {
        // "second" was picked with an end about an hour away. After this jump back its saved times
        // lie some 400 days ahead, far more than its duration and pause explain, so the choice
        // starts again at the top of the list.
        Clock::MoveWallClock(-std::chrono::days(400));
        EXPECT_EQ(Current(), "first");
    }
}

// A purchase starts the pause at once, without waiting for the hour on show to end. Since "first"
// may be bought once, it is also passed over later, when "second" names it as its follow-up.
TEST_F(OffersTest, BoughtAndDeclinedOffersDoNotReturn) {
    Offer(0).OneTimePurchase = true;
    Offer(1).FollowUpOfferOnExpiry = "first";
    ASSERT_EQ(Current(), "first");
    OffersManager::Instance().OnPurchased("first");
    EXPECT_FALSE(IsShown());
    EXPECT_EQ(Current(), "first");
    EXPECT_FALSE(IsShown()) << "after loading the saved data";
    Clock::SimulateSleep(61min);
    EXPECT_EQ(Current(), "second");
    // 121 minutes cover the hour on show and the hour of pause, so "second" is due for replacement
    // here. With its follow-up ruled out, it comes round again itself.
    Clock::SimulateSleep(121min);
    EXPECT_EQ(Current(), "second") << "its follow-up was bought";

    ASSERT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "surface");
    EXPECT_TRUE(IsShown(eOfferType::ONE_TIME_SURFACE));
    // Declining must outlast a restart. After the pause of an hour the kind stays empty, because
    // the list has no other offer of it.
    OffersManager::Instance().CloseOffer(Offer(2));
    Restart(true);
    OffersManager::Instance().GetOffersDetails();
    EXPECT_FALSE(IsShown(eOfferType::ONE_TIME_SURFACE));
    Clock::SimulateSleep(61min);
    EXPECT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "");
}

// "second" is named as follow-up but is of another kind. It must neither fill the place of
// "surface" nor push "first" out of its own.
TEST_F(OffersTest, FollowUpMustBeOfTheSameKind) {
    Offer(2).FollowUpOfferOnExpiry = "second";
    ASSERT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "surface");
    OffersManager::Instance().CloseOffer(Offer(2));
    Clock::SimulateSleep(61min);
    EXPECT_EQ(Current(), "first");
    EXPECT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "");
}

// The id "starter_pack" alone makes the difference here. The profile notes the moment when that
// offer is picked, and the purchase empties the note again.
TEST_F(OffersTest, ProfileRemembersWhenTheStarterPackAppeared) {
    Offer(0).Id = "starter_pack";
    ASSERT_EQ(Current(), "starter_pack");
    EXPECT_EQ(player.StarterPackInitTimestamp.Get(), ToFileTime(Clock::UtcNow()));
    OffersManager::Instance().OnPurchased("starter_pack");
    EXPECT_EQ(player.StarterPackInitTimestamp.Get(), "");
}

// The pause after declining was reckoned from a clock 3400 days ahead. Once the clock is right,
// the follow-up has to come immediately, as the player would otherwise wait for years.
TEST_F(OffersTest, OfferDeclinedUnderAWrongClockIsReplaced) {
    Offer(2).FollowUpOfferOnExpiry = "next";
    kit::Edit(offersConfig).OffersList.push_back(Make("next", "ONE_TIME_SURFACE"));
    Clock::MoveWallClock(std::chrono::days(3400));
    ASSERT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "surface");
    OffersManager::Instance().CloseOffer(Offer(2));
    Clock::MoveWallClock(-std::chrono::days(3400));
    EXPECT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "next");
}

TEST_F(OffersTest, OneTimeOfferAsksBeforeClosing) {
    SceneObject& layer = SceneObject::Create("Popups");
    // Popups need a manager and a parent object, which this fixture doesn't create by itself.
    layer.Add<PopupManager>().popupParentObj = &layer;
    ASSERT_EQ(Current(eOfferType::ONE_TIME_SURFACE), "surface");
    OffersManager::Instance().OpenOffer(eOfferType::ONE_TIME_SURFACE);
    Run(1);
    // Confirming means keeping the offer and returns to its popup, so it has to come first. The
    // second round cancels, which gives the offer up and leaves no popup open.
    for (const bool wanted : {true, false}) {
        ASSERT_TRUE(dynamic_cast<OfferPopup*>(PopupManager::Instance()->TopPopup()));
        PopupManager::Instance()->TopPopup()->ClosePopup(true);
        Run(1);
        auto* question = dynamic_cast<ConfirmationPopup*>(PopupManager::Instance()->TopPopup());
        ASSERT_TRUE(question);
        wanted ? question->ConfirmBtnDelegate() : question->CancelBtnDelegate();
        Run(1);
        EXPECT_EQ(IsShown(eOfferType::ONE_TIME_SURFACE), wanted);
    }
    EXPECT_FALSE(PopupManager::Instance()->TopPopup());
}

// After a lost level, players pass both placements within a minute.
TEST_F(ShippedOffersTest, OffersDoNotRepeatAfterALostLevel) {
    // The two counts are added, so an offer may name one of these placements once or neither of
    // them.
    for (const OfferConfigData& offer : offersConfig->OffersList)
        EXPECT_LE(std::ranges::count(offer.PlacementAutoSurfacing, "INGAME_LEVEL_LOSS") +
                      std::ranges::count(offer.PlacementAutoSurfacing, "HOME_LEVEL_SKIP"),
                  1)
            << offer.Id;
}

// A broken "first" must give way to "second", whatever part of it is unusable.
TEST_F(OffersTest, BrokenOffersAreSkipped) {
    const OfferConfigData sound = Offer(0);
    const auto isSkipped = [&](const std::function<void(OfferConfigData&)>& breakIt) {
        // Without this, the "second" picked for the previous case could still be current, and the
        // next case would pass without having been tested.
        Store().DeleteKey("OffersSaveData");
        Offer(0) = sound;
        breakIt(Offer(0));
        return Current() == "second";
    };
    EXPECT_TRUE(isSkipped([](OfferConfigData& offer) { offer.OfferPacks.clear(); }));
    EXPECT_TRUE(isSkipped([](OfferConfigData& offer) { offer.OfferPacks[0].PackItems = {}; }));
    EXPECT_TRUE(isSkipped([](OfferConfigData& offer) { offer.OfferPacks[0].ProductIDAndroid = "unknown"; }));
    EXPECT_TRUE(isSkipped([](OfferConfigData& offer) { offer.PopupLayout = "../popups/CHEAT_POPUP"; }));
    EXPECT_TRUE(isSkipped([](OfferConfigData& offer) { offer.OfferType = "GIFT"; }));
    // The last part of the address becomes the name of the local file, so a name that can't serve
    // as one makes the offer unusable. The four cases are an empty name, the parent folder, a
    // backslash and a name of 300 characters.
    for (const std::string& name : {std::string(), std::string(".."), std::string("a\\b"), std::string(300, 'a')})
        EXPECT_TRUE(isSkipped([&](OfferConfigData& offer) { offer.BgImageUrl = "http://pictures/" + name; })) << name;
}

TEST_F(OffersTest, OffersWaitForTheirImagesWhichAreDownloadedOnce) {
    WritePng(Pixels(3, 2), data.folder / "picture.png");
    kit::LocalServer server({.Body = ReadFile(data.folder / "picture.png").value()});
    // Both addresses end in "spring.png" and therefore share one local file. That is why the
    // server may see only a single request, although there are two addresses and several
    // refreshes.
    Offer(0).BgImageUrl = server.Address() + "/large/spring.png";
    Offer(0).ShopPanelImageUrl = server.Address() + "/small/spring.png";
    Current();
    // This second refresh comes while the picture may still be on its way. The offer is already
    // current, but it isn't shown until the file has arrived.
    EXPECT_EQ(Current(), "first");
    EXPECT_FALSE(IsShown());
    EXPECT_TRUE(Await([] { return IsShown(); }));
    Current();
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_TRUE(std::filesystem::exists(data.folder / "Offers/spring.png"));

    OffersManager::Instance().RemoveOffer("first");
    EXPECT_EQ(Current(), "second");
    // The removal must also reach the stored copy of the list, or a later start could bring
    // "first" back.
    EXPECT_EQ(FromJson<OffersConfig>(Preferences::GetText("OffersData")).OffersList[0].Id, "second");
}

TEST_F(OffersTest, InvalidSavedValuesAreHarmless) {
    constexpr std::int64_t most = std::numeric_limits<std::int64_t>::max();
    // Adding the largest possible duration to any present moment would overflow, so the sums must
    // be limited. The times of 1e300 below don't fit into 64 bits either.
    Offer(0).Duration = Offer(0).CooldownTimeOnExpiry = Offer(0).CooldownTimeOnPurchase = most;
    Offer(1).OfferType = "UNIVERSAL";
    Offer(1).StartTime = "-1e300";
    Offer(1).EndTime = "1e300";
    // Covers empty and unreadable text, a date in the right form with impossible numbers, and
    // years at or beyond the limits of the format.
    for (const char* moment : {"", "x", "99/99/9999 99:99:99", "12/31/9999 23:59:59", "01/01/-999 00:00:00"}) {
        Value::Map saved;
        for (const char* time :
             {"PlayerOfferEndTime", "PlayerOfferExpireTime", "UniversalOfferEndTime", "OneTimeSurfaceOfferExpireTime"})
            saved.Set(time, moment);
        // Builds names such as "PlayerOfferId" and "UniversalFollowupOfferId". The ids are valid,
        // so the saved entries can't be dismissed for those and their times have to be dealt with.
        for (const char* id : {"OfferId", "FollowupOfferId"}) {
            saved.Set(std::string("Player") + id, "first");
            saved.Set(std::string("Universal") + id, "second");
            saved.Set(std::string("OneTimeSurface") + id, "surface");
        }
        Store().SetString("OffersSaveData", WriteJson(saved));
        EXPECT_EQ(Current(), "first") << moment;
        OffersManager::Instance().OnPurchased("first");
    }
    // JSON that breaks off in the middle counts as no saved data, and the choice starts afresh.
    Store().SetString("OffersSaveData", "[1");
    EXPECT_EQ(Current(), "first");
}

TEST_F(OffersTest, OffersOpenAtTheirPlacementsAndThenPause) {
    SceneObject& layer = SceneObject::Create("Popups");
    layer.Add<PopupManager>().popupParentObj = &layer;
    // Takes "surface" out, which leaves the two offers of one kind.
    kit::Edit(offersConfig).OffersList.pop_back();
    Offer(0).PlacementAutoSurfacing = {"HOME_LEVEL_WON"};
    ASSERT_EQ(Current(), "first");

    OffersManager& offers = OffersManager::Instance();
    // Notes whether a popup comes up, then closes everything so that the next call starts with an
    // empty screen.
    const auto comesUp = [&](bool launch, bool won) {
        offers.CheckForHomePlacement(launch, won);
        const bool opens = PopupManager::Instance()->IsPopupOpenedOrOpening();
        Run(1);
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
        return opens;
    };
    // Nothing opens at launch, even after a win, and nothing opens without a win. Once the offer
    // has come up, the placement pauses, so the same call fails right afterwards.
    EXPECT_FALSE(comesUp(true, true));
    EXPECT_FALSE(comesUp(false, false));
    EXPECT_TRUE(comesUp(false, true));
    EXPECT_FALSE(comesUp(false, true));
    Clock::SimulateSleep(
        std::chrono::seconds(OfferPlacementManager::CoolDownTimer(ePlacementForOffer::HOME_LEVEL_WON)));
    // After the placement's pause the offer itself is no longer on show. Deleting the saved data
    // has it picked anew for the second half.
    EXPECT_FALSE(IsShown());

    Store().DeleteKey("OffersSaveData");
    Offer(0).Duration = 3600;
    ASSERT_EQ(Current(), "first");
    // No offer opens while a parent still has to pay for one, but a declined payment doesn't block other offers.
    PurchaseService& store = PurchaseService::Instance();
    store.Init({{"brisklane.offer.starter"}});
    Run(1);
    // "deferred" has to come last, because it leaves a payment open that would block the other
    // round as well.
    for (const char* answer : {"PaymentDeclined", "deferred"}) {
        // The popup of the first round starts the placement's pause again. Unless that is lifted
        // here, the second round would fail for the wrong reason.
        OfferPlacementManager::OfferExpired("first");
        Simulation::SetReply("store", answer);
        store.InitiatePurchase("brisklane.offer.starter");
        Run(1);
        EXPECT_EQ(comesUp(false, true), answer == std::string("PaymentDeclined"));
    }
}
