/*
 * Checks how the player's progress is kept: as text items in a key-value store, which is saved to
 * data.bin and uploaded to a backend, and as typed values which the player object reads from that
 * store. The first group of tests works on the store alone, starting from an empty one. The second
 * group goes through the player, often calling Restart to see what was really stored. Time comes
 * from a simulated clock, so ads, boosters and server time can be tested without waiting. The last
 * tests cover the sources of level texts and the counters handed over between menu and level.
 */
#include "engine/core/Exception.h"
#include "engine/core/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "engine/scene/World.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/GameReports.h"
#include "game/MetaIngameDataBridge.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/profile/EditedLevels.h"
#include "game/profile/ProfileFile.h"
#include "game/timers/ServerTime.h"
#include "game/utilities/Utility.h"
#include "tests/kit/Edit.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using namespace engine;
using namespace std::chrono_literals;
using Items = std::vector<DataItem>;

// Stands in for the online service and records what the store sends. The constructor registers the
// object, so a test has to create it before the calls it wants to observe. The two flags can be
// switched in the middle of a test.
struct FakeBackend : ProfileBackend {
    bool signedIn = true, checked = true;
    std::vector<DataContainer> uploads;
    std::vector<std::string> names;
    int deletions = 0;

    FakeBackend() { Register(); }
    bool IsAuthenticated() const override { return signedIn; }
    bool IsProfileLoaded() const override { return checked; }
    void UploadProfileData(const DataContainer& profile) override { uploads.push_back(profile); }
    Task<bool> DeleteUser() override {
        ++deletions;
        // The answer is a failure on purpose of nothing else here: DeleteData is still expected to
        // return true and to clear the local data.
        co_return false;
    }
    void UpdatePlayerName(const std::string& name, const std::string& country) override {
        names.push_back(name + " " + country);
    }
};

class ProfileStore : public kit::PlayerTest {
protected:
    // A new player's profile already holds an item, which would disturb the tests that compare the
    // whole item list.
    ProfileStore() { Store().Delete(); }
    // This tells only whether a file exists, so it proves a save just as long as the test hasn't
    // saved before.
    bool IsSaved() const { return std::filesystem::exists(data.folder / "data.bin"); }
};

TEST_F(ProfileStore, NumbersAreStoredInAFixedFormat) {
    struct {
        float number;
        const char* text;
    } const floats[] = {{4.99f, "4.99"}, {1e-5f, "1E-05"}, {1e15f, "1E+15"}, {1200, "1200"}, {-0.5f, "-0.5"}};
    for (const auto& [number, text] : floats) {
        Store().SetFloat("f", number);
        EXPECT_EQ(Store().GetString("f", ""), text);
        // The comparison is exact: the stored text must have enough digits to give back the very
        // same float.
        EXPECT_EQ(Store().GetFloat("f", 0), number);
    }
    // Reading a float accepts spaces around the number, a plus sign and thousands separators.
    // Reading the same text as an int throws.
    Store().AddString("n", " +1,234.5 ");
    EXPECT_EQ(Store().GetFloat("n", 0), 1234.5f);
    EXPECT_THROW(Store().GetInt("n", 0), FormatException);
    Store().AddString("n", " -12 ");
    EXPECT_EQ(Store().GetInt("n", 0), -12);
    // 5,000,000,000 is above 2,147,483,647, so reading it as an int must throw instead of cutting
    // off the upper bits.
    Store().SetLong("n", 5'000'000'000);
    EXPECT_EQ(Store().GetLong("n", 0), 5'000'000'000);
    EXPECT_THROW(Store().GetInt("n", 0), FormatException);
    // The key exists but has no text. That reads as 0, because the default of 7 is meant for
    // missing keys.
    Store().LoadData({{{"n", std::nullopt}}});
    EXPECT_EQ(Store().GetInt("n", 7), 0);
}

TEST_F(ProfileStore, FirstOfEqualKeysIsUsed) {
    // Setting and deleting both act on the first item with the key. After the first a is deleted,
    // the second one with the value 3 becomes visible.
    Store().LoadData({{{"a", "1"}, {"b", "2"}, {"a", "3"}}});
    Store().SetInt("a", 5);
    EXPECT_EQ(Store().DataContainer().DataItemList, (Items{{"a", "5"}, {"b", "2"}, {"a", "3"}}));
    Store().DeleteKey("a");
    EXPECT_EQ(Store().GetInt("a", 0), 3);
    EXPECT_FALSE(Store().HasKey("A"));
    Store().AddString("c", "two\nlines");
    EXPECT_EQ(Store().DataContainer().DataItemList, (Items{{"b", "2"}, {"a", "3"}, {"c", "two\nlines"}}));
}

TEST_F(ProfileStore, EighthChangeSavesAndUploads) {
    FakeBackend backend;
    backend.checked = false;
    for (int i = 0; i < 5; ++i) Store().SetInt("a", i);
    Store().SetInt("a", 4);  // no change
    Store().AddString("b", "1");
    for (int i = 0; i < 2; ++i) Store().SetString("c", "");  // an empty text always counts as a change
    EXPECT_FALSE(IsSaved());
    // The file is written although the backend hasn't checked the profile yet. Only the upload has
    // to wait for that.
    Store().SetInt("d", 1);
    EXPECT_TRUE(IsSaved());
    EXPECT_EQ(backend.uploads.size(), 0u);

    backend.checked = true;
    // The value is the same, so this adds no change, but the call still sends the changes that
    // were waiting for the backend.
    Store().SetInt("d", 1);
    ASSERT_EQ(backend.uploads.size(), 1u);
    EXPECT_EQ(backend.uploads[0].GetValue("LastDataSyncDeviceId"), Device::UniqueId());
    EXPECT_TRUE(log.Has("SyncPendingData 8"));
    Store().SetInt("d", 2);
    EXPECT_EQ(backend.uploads.size(), 1u);
    // Pausing uploads at once, without waiting for more changes, since a paused app may never get
    // to run again.
    World::SendPaused(true);
    EXPECT_EQ(backend.uploads.size(), 2u);
    EXPECT_EQ(ReadFile(data.folder / "data.bin").value().size(), WriteProfile(Store().DataContainer()).size());
}

TEST_F(ProfileStore, TransactionIsSavedOnceAtItsEnd) {
    FakeBackend backend;
    // The lambda reads the file and not the memory, so it shows what would survive a crash. It
    // needs an existing file, which is why the test saves once before the transaction.
    const auto saved = [this] {
        return ReadProfile(ReadFile(data.folder / "data.bin").value(), ProfileLayout::Current);
    };
    Store().SetInt("price", 9);
    Store().Save();
    {
        const SaveTransaction purchase;
        // Twenty changes would be more than enough to cause a save outside a transaction.
        for (int i = 0; i < 20; ++i) Store().SetInt("price", i);
        {
            // The end of an inner transaction must not save, or the file could hold the reward of
            // an unfinished purchase.
            const SaveTransaction reward;
            Store().SetInt("reward", 1);
        }
        // Even an explicit sync is held back while the outer transaction is open.
        Store().SyncPendingData();
        EXPECT_EQ(saved().DataItemList, (Items{{"price", "9"}}));
        EXPECT_EQ(backend.uploads.size(), 0u);
    }
    EXPECT_EQ(saved().GetValue("price"), "19");
    EXPECT_EQ(saved().GetValue("reward"), "1");
    EXPECT_EQ(backend.uploads.size(), 1u);
    EXPECT_EQ(saved().GetValue("Uploads"), "1") << "the upload must be counted before it's sent";
}

TEST_F(ProfileStore, FailedSaveIsRepeatedLater) {
    // A folder with the name of the temporary file keeps that file from being opened for writing,
    // so the save fails.
    const std::filesystem::path inTheWay = data.folder / "data.bin.new";
    std::filesystem::create_directory(inTheWay);
    for (int i = 1; i <= 9; ++i) Store().SetInt("a", i);
    EXPECT_EQ(Store().GetInt("a", 0), 9);
    EXPECT_FALSE(IsSaved());
    EXPECT_TRUE(log.Has("saving the profile"));
    std::filesystem::remove(inTheWay);
    // The failed save leaves its changes pending, so a single further change is enough to try
    // again.
    Store().SetInt("a", 10);
    EXPECT_TRUE(IsSaved());
}

TEST_F(ProfileStore, ProfileIsDeletedOnlyWhenSignedIn) {
    Store().SetInt("a", 1);
    Preferences::SetInt("p", 1);
    EXPECT_FALSE(Store().DeleteData());
    FakeBackend backend;
    backend.signedIn = false;
    EXPECT_FALSE(Store().DeleteData());
    EXPECT_TRUE(Store().HasKey("a") && Preferences::Has("p"));
    backend.signedIn = true;
    // The profile is saved first so that the last check can show that the file is deleted too.
    Store().Save();
    EXPECT_TRUE(Store().DeleteData());
    EXPECT_EQ(backend.deletions, 1);
    EXPECT_FALSE(Store().HasKey("a") || Preferences::Has("p") || IsSaved());
}

TEST_F(ProfileStore, SecondStoreIsDestroyedAtOnce) {
    Store().SetInt("a", 1);
    // The second store must neither take the place of the first one nor load the file again, which
    // would drop the unsaved value.
    SceneObject::Create("Second").Add<CustomDataManager>();
    EXPECT_EQ(Store().GetInt("a", 0), 1);
    EXPECT_EQ(log.Count("Load "), 1);
}

class PlayerState : public kit::PlayerTest {};

TEST_F(PlayerState, NewPlayerHasDefaultsAndASegment) {
    // The one stored item is the drawn segment, which has to survive a restart. Defaults such as
    // the 5 lives are returned without being written.
    EXPECT_EQ(Store().DataContainer().DataItemList.size(), 1u);
    EXPECT_TRUE(log.Has("****Segment set as UserProperty SEGMENT_"));
    EXPECT_TRUE(player.IsFirstTimeUser());
    EXPECT_EQ(player.SuppliesCount, 1);
    EXPECT_EQ(player.Lives.LivesCount, 5);
    std::string boosters;
    // The counts are joined into one text, a digit for each booster, so a single comparison covers
    // them all.
    for (const BoostersCountData& owned : player.BoostersOwned()) boosters += std::to_string(owned.Count);
    EXPECT_EQ(boosters, "22233333");
    EXPECT_FALSE(player.GDPRConsent());

    const eUserSegment drawn = player.UserSegment;
    std::string reported;
    GameReports::UserProperty.Add([&](const std::string&, const std::string& value) { reported = value; });
    Restart();
    EXPECT_EQ(player.UserSegment, drawn);
    EXPECT_EQ(reported, boost::describe::enum_to_string(drawn, "")) << "the group must be reported at each start";
    // The segment is drawn once and then read back, while its report is repeated after the
    // restart.
    EXPECT_EQ(log.Count("Segment set"), 1);
}

TEST_F(PlayerState, CoinsAndStarsAreEarnedAndSpent) {
    int updates = 0;
    player.MainUIUpdateCallback.Add(&Store(), [&] { ++updates; });
    player.CoinsCount = 5;
    // Spending more than the player has is refused as a whole: the coins stay at 5 and no update
    // is sent. Spending exactly 5 is allowed and leaves 0.
    EXPECT_FALSE(player.AddCoins(-10));
    EXPECT_EQ(updates, 0);
    EXPECT_TRUE(player.AddCoins(-5));
    EXPECT_EQ(player.CoinsCount, 0);
    EXPECT_EQ(updates, 1);
    player.CoinsCount = 2'000'000'000;
    // The sum of 4,000,000,000 doesn't fit into an int, so it's limited to the largest one. With
    // true as the second argument no update is sent, and the counter stays at 1.
    EXPECT_TRUE(player.AddCoins(2'000'000'000, true));
    EXPECT_EQ(player.CoinsCount, 2147483647);
    EXPECT_EQ(updates, 1);

    const int box = configs.rewardConfig->StarBoxStarCount;
    // The stars would fill two boxes, but the call stacks one and leaves the other box + 1 stars
    // collected.
    player.AddStars(2 * box + 1);
    EXPECT_EQ(player.StackedStarBoxes, 1);
    EXPECT_EQ(player.StarsCollected, box + 1);
    player.ConsumeStarBox();
    // Nothing is left to consume here, and the count must stay at 0 instead of becoming negative.
    player.ConsumeStarBox();
    EXPECT_EQ(player.StackedStarBoxes, 0);

    player.AddToTotalStars(5, 3);
    player.AddToTotalStars(6, 3);
    EXPECT_EQ(player.TotalStars, 18);
    // After the first win, the total is just that score. Later, a missing total is replaced with 1000 points per level.
    for (const auto& [nextLevel, total] : {std::pair{2, 500}, {10, 9500}}) {
        player.TotalScore = 0;
        // With 10 as the next level, 9 levels are done: the missing total becomes 9000, and the
        // new 500 points make 9500.
        player.CurrentMatchThreeLevel = nextLevel;
        player.AddLevelScore(500);
        EXPECT_EQ(player.TotalScore, total);
    }
}

TEST_F(PlayerState, SpenderBracketDependsOnPurchases) {
    EXPECT_EQ(player.GetSpenderBracket(), "non_spender");
    player.AddIAPDetails("$4.99");
    EXPECT_FLOAT_EQ(player.TotalIAPAmount, 4.99f);
    EXPECT_EQ(player.GetSpenderBracket(), "low_spender");
    // The price can't be read, and the exception must come before the purchase is counted, so the
    // count stays at 1.
    EXPECT_THROW(player.AddIAPDetails("4 €"), FormatException);
    EXPECT_EQ(player.TotalIAPCount, 1);
    // The upper limits belong to the lower bracket: 10 is still low and 100 still medium.
    struct {
        float amount;
        const char* bracket;
    } const brackets[] = {{0.99f, "non_spender"}, {10, "low_spender"}, {100, "medium_spender"}, {101, "high_spender"}};
    for (const auto& [amount, bracket] : brackets) {
        player.TotalIAPAmount = amount;
        EXPECT_EQ(player.GetSpenderBracket(), bracket);
    }
}

TEST_F(PlayerState, AllConfiguredBoostersCanBeOwned) {
    std::vector<std::pair<BoostType, bool>> updates;
    player.BoosterCountUpdate.Add(&Store(), [&](BoostType type, bool added) { updates.emplace_back(type, added); });
    player.AddBooster(BoostType::ExtraTime, 1);  // not in BOOSTERS_CONFIG
    EXPECT_TRUE(updates.empty());
    // The list in the configuration decides which boosters can be owned, so Drill is added to it
    // before it's used.
    kit::Edit(configs.boosterConfig).BoosterList.push_back({99, BoostType::Drill});
    player.RemoveBooster(BoostType::Drill, 1);
    EXPECT_TRUE(updates.empty());
    player.AddBooster(BoostType::Drill, 2);
    player.RemoveBooster(BoostType::Drill, 3);  // more than the player owns
    player.RemoveBooster(BoostType::Hand, 1);
    EXPECT_EQ(updates, (std::vector<std::pair<BoostType, bool>>{
                           {BoostType::Drill, true}, {BoostType::Drill, false}, {BoostType::Hand, false}}));
    Restart();
    // Removing 3 of 2 drills takes none away. A new player has 21 boosters; 2 drills more and 1
    // hand less make 22.
    EXPECT_EQ(player.BoosterQuantity(BoostType::Drill), 2);
    EXPECT_EQ(player.AllBoosterQuantity(), 22);
}

TEST_F(PlayerState, EndOfTheTutorialIsReportedOnce) {
    int reports = 0;
    // Other events may arrive through the same callback, so only those with this name are counted.
    GameReports::SocialAppEvent.Add(&Store(), [&](const std::string& name) { reports += name == "Tutorial Complete"; });
    EXPECT_TRUE(player.IsFtueRunning());
    player.UpdateFtueStageProgress(1000);
    EXPECT_FALSE(player.IsFtueRunning());
    EXPECT_FALSE(player.IsFtueRunning());
    EXPECT_EQ(reports, 1);
}

TEST_F(PlayerState, UnreadableValueIsReplacedByItsDefault) {
    // Each text fails in its own way: no number, an unknown name, no truth value, a number too
    // large for 64 bits, and a list with one unknown name in its middle.
    Store().LoadData({{{"CoinsCount", "many"},
                       {"UserSegment", "SEGMENT_Z"},
                       {"GDPRConsent", "perhaps"},
                       {"LivesTimeStamp", "99999999999999999999"},
                       {"UnforcedFtueData", "OnMapVisit,OnMoonVisit,OnTrashFill"}}});
    LocalDataManager::Instance().Init();
    EXPECT_EQ(player.CoinsCount, 2000);
    EXPECT_FALSE(player.GDPRConsent());
    EXPECT_FALSE(player.Lives.LivesTimeStamp.Get());
    // Only the unknown name is dropped from the list. The valid name after it must still count.
    EXPECT_TRUE(player.IsUnforcedFtueEventComplete(eUnforcedFtueEvent::OnTrashFill));
    // A segment that can't be read is replaced by a real one, not left at NONE.
    EXPECT_NE(player.UserSegment, eUserSegment::NONE);
    for (const char* key : {"CoinsCount", "UserSegment", "GDPRConsent", "LivesTimeStamp", "UnforcedFtueData"})
        EXPECT_TRUE(log.Has(std::string("The saved ") + key + " can't be read")) << key;
}

TEST_F(PlayerState, NumbersAreClampedToTheirRange) {
    // Levels are limited to 1 to 1,000,000 when they're read, whatever the store holds.
    for (const auto& [stored, level] : {std::pair{"0", 1}, {"-2147483648", 1}, {"7", 7}, {"2147483647", 1'000'000}}) {
        Store().LoadData({{{"CurrentMatchThreeLevel", stored}, {"CurrentLeagueStage", stored}}});
        EXPECT_EQ(player.CurrentMatchThreeLevel, level);
        EXPECT_EQ(player.CurrentLeagueStage, level);
    }
    Store().LoadData({{{"CurrentMatchThreeLevel", "-5"}, {"StackedStarBoxes", "-1"}}});
    // The stored -5 is read as 1, so completing the level stores 2 and not -4.
    player.OnLevelComplete();
    EXPECT_EQ(Store().GetInt("CurrentMatchThreeLevel", 0), 2);
    EXPECT_EQ(player.StackedStarBoxes, 0);
}

TEST_F(PlayerState, ExtremeNumbersDoNotOverflow) {
    // Signed overflow is undefined behaviour in C++, so the calls below must limit their sums at
    // both ends of the range. Some of them have no result to check and only need to run through.
    for (const char* number : {"2147483647", "-2147483648"}) {
        Store().LoadData({{{"StarsCollected", number},
                           {"StreakDay", number},
                           {"FreeCoinAdCount", number},
                           {"Hand", number},
                           {"Shovel", number},
                           {"TotalScore", "9223372036854775807"},
                           {"AvgSessionLength", "Infinity"},
                           {"AvgDailyPlayTime", "1E+300"}}});
        player.AddStars(3);
        player.AddToTotalStars(2147483647, 3);
        player.AddLevelScore(500);
        player.DailyLoginClaimed(Clock::UtcNow());
        player.UpdateFreeCoinsAdWatch();
        player.AllBoosterQuantity();
        EXPECT_EQ(player.TotalStars, 2147483647);
        EXPECT_EQ(player.TotalScore, 9223372036854775807);
        // Neither saved number is a finite float: one is infinite, and 1E+300 is above the largest
        // float. Both are replaced by their defaults.
        EXPECT_EQ(player.AvgSessionLength, UserData::DEF_AVG_SESSION_LEN_SECS);
        EXPECT_EQ(player.AvgDailyPlayTime, UserData::DEF_AVG_PLAYTIME_SECS);
    }
}

TEST_F(PlayerState, ValuesAreStoredUnderTheirKeys) {
    FakeBackend backend;
    backend.signedIn = false;
    // Deleting the store removes the segment as well, so the list at the end holds just what this
    // test writes.
    Store().Delete();
    player.SetPlayerName("Mia");
    EXPECT_EQ(backend.names, std::vector<std::string>{"Mia " + player.PlayerCountry});
    player.SetGDPRConsent(true);
    player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnPreBoosterIntro);
    player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnMapVisit);
    // The event is already in the list and must not be added twice.
    player.UnforcedFtueEventComplete(eUnforcedFtueEvent::OnPreBoosterIntro);
    player.JoinClanBonusGiven();
    player.DailyBonusData.StreakDay = 7;
    // A login after day 7 starts the streak again, so 1 is stored. It replaces the 7 in place and
    // keeps the item's position.
    player.DailyLoginClaimed(Clock::UtcNow());
    EXPECT_EQ(Store().DataContainer().DataItemList, (Items{{"PlayerName", "Mia"},
                                                           {"GDPRConsent", "True"},
                                                           {"UnforcedFtueData", "OnPreBoosterIntro,OnMapVisit"},
                                                           {"JoinClanBonusGiven", "1"},
                                                           {"StreakDay", "1"},
                                                           {"LastCollectedTime", "134168400000000000"}}));
}

TEST_F(PlayerState, RewardedInstallationsAreStored) {
    PromoData promo;
    promo.GamesInstallRewarded = {"one", "two"};
    promo.SaveGamesInstallRewarded();
    EXPECT_EQ(Store().GetString("GamesInstallRewarded", ""), "one~two");
    // A new object reads the list from the store, which shows that the joined text can be split
    // again.
    EXPECT_EQ(PromoData().GamesInstallRewarded, promo.GamesInstallRewarded);
}

TEST_F(PlayerState, SkillPointsDecideTheSkillLevel) {
    auto& config = kit::Edit(configs.miscellaneousConfigs).PlayerSkillLevelConfigData;
    config = {15, {10, 20, 30, 40, 50}};
    // No points have been set, so the configured 15 apply. They've passed the first limit, 10, and
    // that gives the second level.
    EXPECT_EQ(Utility::GetSkillLevel(), PlayerSkillLevel::SL_2);
    Utility::SetSkillPoints(20);
    // A limit belongs to the level above it, so exactly 20 points reach the third level.
    EXPECT_EQ(Utility::GetSkillLevel(), PlayerSkillLevel::SL_3);
    Utility::SetSkillPoints(99);
    // 99 is beyond all five limits, but there's no sixth level to reach.
    EXPECT_EQ(Utility::GetSkillLevel(), PlayerSkillLevel::SL_5);
    config.SkillPointBands.clear();
    EXPECT_EQ(Utility::GetSkillLevel(), PlayerSkillLevel::SL_1);
}

TEST_F(PlayerState, FreeAdsAreCountedUntilLocalMidnight) {
    Clock::SetZone(-5h);  // 7 in the morning
    const int cap = player.IsPlayerTopTierCountry() ? configs.rewardConfig->TopTAdWatchFreeCoinsCap
                                                    : configs.rewardConfig->AdWatchFreeCoinsCap;
    for (int watched = 0; watched < cap; ++watched) {
        EXPECT_TRUE(player.CanGetFreeCoinsAd());
        player.UpdateFreeCoinsAdWatch();
    }
    // Ads for boosters have a count of their own.
    const int boosterCap = player.IsPlayerTopTierCountry() ? configs.rewardConfig->TopTFreeBoosterCap
                                                           : configs.rewardConfig->FreeBoosterCap;
    for (int watched = 0; watched < boosterCap; ++watched) {
        EXPECT_TRUE(player.CanGetFreeBoosterAd());
        player.UpdateFreeBoosterAdWatch();
    }
    EXPECT_FALSE(player.CanGetFreeBoosterAd());
    // Now it's 23:00 in the player's zone but already the next day in UTC, so a cap counted by UTC
    // days would wrongly be lifted here.
    Clock::MoveWallClock(16h);
    EXPECT_FALSE(player.CanGetFreeCoinsAd());
    Clock::MoveWallClock(1h);
    EXPECT_TRUE(player.CanGetFreeCoinsAd());
    player.UpdateFreeCoinsAdWatch();
    // The first ad of the new day starts the count again instead of adding to the old one.
    EXPECT_EQ(player.FreeAdRewards.Coins.Count, 1);

    // The clock was a month ahead. That counts as another day, too.
    while (player.CanGetFreeCoinsAd()) player.UpdateFreeCoinsAdWatch();
    Clock::MoveWallClock(-30 * 24h);
    EXPECT_TRUE(player.CanGetFreeCoinsAd());
}

TEST_F(PlayerState, AdTimestampsIgnoreChangesOfTheDeviceClock) {
    SceneObject::Create("ServerTime").Add<ServerTime>();
    const UtcTime start = Clock::UtcNow();
    // The device clock jumps a day ahead, but only the 10 seconds that really pass may show up in
    // the timestamp. A difference of 86,410 seconds would mean that the jump was taken over.
    Clock::MoveWallClock(24h);
    Run(10);
    player.PlusFiveAdSeen();
    const Ticks passed = player.AdWatchData.LastPlusFiveTimestamp.Get().value() - start;
    EXPECT_NEAR(std::chrono::duration<double>(passed).count(), 10, 0.1);
    // 0 is a valid server time and must not be mistaken for a missing one.
    ServerTime::Instance()->TimeStampServer(0);
    EXPECT_EQ(ServerTime::GetServerUTCTime(), UtcTime());
    EXPECT_TRUE(ServerTime::Instance()->IsServerTimeReady());
}

TEST_F(PlayerState, ServerTimeComesFromTheConnectionCheck) {
    SceneObject::Create("ServerTime").Add<ServerTime>();
    struct Server : IHttpRequester {
        Task<HttpResponse> Request(HttpRequest, std::stop_token) override {
            // The server answers each request at once with a time 3 hours behind the simulated
            // clock, so the two can't be confused.
            return FinishedTask(HttpResponse{.Status = 200, .Headers = {{"date", "Sun, 01 Mar 2026 09:00:00 GMT"}}});
        }
    };
    NetworkConnectionListener::Instance().Start(std::make_shared<Server>(), std::make_shared<NCListenerSettings>());
    Run(1);
    EXPECT_TRUE(ServerTime::Instance()->IsServerTimeReady());
    // Rounding to hours absorbs the moment that passes between the answer and this check.
    EXPECT_EQ(std::chrono::round<std::chrono::hours>(Clock::UtcNow() - ServerTime::GetServerUTCTime()), 3h);
}

TEST_F(PlayerState, InfiniteBoostersExpireAndCanBeExtended) {
    InfiniteBoosterManager::AddBooster(BoostType::Shovel, 3600);
    Clock::SimulateSleep(10min);
    InfiniteBoosterManager::AddBooster(BoostType::Shovel, 1800);
    // The 1800 seconds are added to the running 3600. With 10 of the 90 minutes used up, the
    // booster ends in 80 minutes.
    EXPECT_EQ(Store().GetInt("Shovel_duration", 0), 5400);
    EXPECT_EQ(InfiniteBoosterManager::GetEndTime(BoostType::Shovel), Clock::UtcNow() + 80min);
    Restart();
    Clock::SimulateSleep(79min);
    // The restart shows that the end time is restored from the store. One minute is left here, and
    // at the exact end the booster is no longer active.
    EXPECT_TRUE(InfiniteBoosterManager::IsActive(BoostType::Shovel));
    Clock::SimulateSleep(1min);
    EXPECT_FALSE(InfiniteBoosterManager::IsActive(BoostType::Shovel));
    // The expired booster's start time is cleared but its key remains. The default x would appear
    // if the key were missing.
    EXPECT_EQ(Store().GetString("Shovel_start_time", "x"), "");

    InfiniteBoosterManager::AddBooster(BoostType::Hand, 60);
    Clock::SimulateSleep(1h);
    // The new minute has to count from now. Added to the old start, it would end in the past.
    InfiniteBoosterManager::AddBooster(BoostType::Hand, 60);  // without a check after the first one has expired
    EXPECT_EQ(InfiniteBoosterManager::GetEndTime(BoostType::Hand), Clock::UtcNow() + 60s);
}

TEST_F(PlayerState, LevelsComeFromTheBundlesFirst) {
    LocalDataManager& owner = LocalDataManager::Instance();
    owner.LoadStageAssets(
        [](std::string_view name) { return name == "3" ? std::optional<std::string>("three") : std::nullopt; });
    kit::Edit(configs.stageAssetBundleConfig).AndroidStageAssetBundleVersion = "7";
    EXPECT_EQ(owner.GetLevelTextAsset(3, false), "three");
    EXPECT_EQ(owner.CurrentLevelLoadSource(), "AB_v7");
    // The bundles don't have level 4, and with false the call doesn't find it anywhere else.
    EXPECT_EQ(owner.GetLevelTextAsset(4, false), std::nullopt);
    owner.LoadStageAssets({});
    EXPECT_EQ(owner.GetLevelTextAsset(1'000'000, true), std::nullopt);
    // The source is set even if the level wasn't found there.
    EXPECT_EQ(owner.CurrentLevelLoadSource(), "local");

    EditedLevels::Store("levels/3", "mine");
    // An edited level is ignored until editing is enabled, and after that it's still ignored by
    // calls with false.
    EXPECT_NE(owner.GetLevelTextAsset(3, true), "mine");
    EditedLevels::SetEnabled(true);
    EXPECT_EQ(owner.GetLevelTextAsset(3, true), "mine");
    EXPECT_EQ(owner.CurrentLevelLoadSource(), "Edited");
    EXPECT_NE(owner.GetLevelTextAsset(3, false), "mine");
}

TEST(MetaIngameDataBridge, BoosterIsAddedOnceAndOnlyPlainPiecesCount) {
    MetaIngameDataBridge bridge;
    EXPECT_TRUE(bridge.AddPreGameBooster(BoostType::Rainbow));
    EXPECT_FALSE(bridge.AddPreGameBooster(BoostType::Rainbow));
    bridge.AddPreGameInfiniteBooster(BoostType::Rainbow);
    bridge.AddPreGameInfiniteBooster(BoostType::Stripes);
    // Stripes was added only as an infinite booster, so removing it as an ordinary one leaves it
    // in the infinite list.
    bridge.RemovePreGameBooster(BoostType::Stripes);
    bridge.RemovePreGameBooster(BoostType::Rainbow);
    EXPECT_EQ(bridge.PreGameInfiniteBoostersList, std::vector{BoostType::Stripes});

    // The explosive piece isn't counted. The two calls with NONE add 3 each, which makes 6 for
    // color 2.
    bridge.UpdateLevelItemsDestroyed(2, ItemsTypes::EXPLOSIVE, 1);
    bridge.UpdateLevelItemsDestroyed(2, ItemsTypes::NONE, 3);
    bridge.UpdateLevelItemsDestroyed(2, ItemsTypes::NONE, 3);
    bridge.UpdateOnPowerupGenerated(ItemsTypes::NONE, 5);
    EXPECT_EQ(bridge.ColorItemsDestroyed, (std::map<int, int>{{2, 6}}));
    EXPECT_TRUE(bridge.PowerupGenerated.empty());
}

}  // namespace
}  // namespace brisklane
