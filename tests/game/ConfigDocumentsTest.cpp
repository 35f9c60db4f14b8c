/*
 * Tests the built-in configuration documents and the way that downloads and asset bundles replace
 * them. The fixture loads the documents through ConfigManager, and the tests read the parsed
 * records from LoadedGameConfigurations and a few global pointers. Some tests are about loading,
 * with its fallbacks for damaged text. Others check the content itself: levels and stages exist as
 * files, products contain something, and special prices are no worse than the shop's. The last
 * ones test the random choices that two config records make.
 */
#include <filesystem>
#include <gmock/gmock.h>
#include <sstream>

#include "engine/core/Exception.h"
#include "game/boosters/InfiniteBoosterManager.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/config/records/RewardsData.h"
#include "game/config/records/StoreIAPData.h"
#include "game/config/records/TutorialScripts.h"
#include "game/texts/LanguageManager.h"
#include "progression/season_pass/BattlePassConfigData.h"
#include "social/league/LeagueConfig.h"
#include "store/offers/OffersConfig.h"
#include "store/purchases/Goods.h"
#include "store/street_sale/StreetSaleConfigData.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/ProjectRoot.h"

namespace brisklane {
namespace {

using namespace engine;
using testing::ElementsAre;

// Loads the built-in documents again for each test.
class ConfigDocuments : public kit::WorldTest {
protected:
    // The manager is a singleton, so a bundle or download left by an earlier test has to go before
    // the documents are loaded.
    ConfigDocuments() {
        manager.SetAssetBundle({});
        manager.ClearGameData();
        manager.InitConfigManager();
    }

    // Only hands the text to the manager. The loaded records don't change until LoadGameConfigData
    // runs.
    void Download(const std::string& name, const std::string& text) {
        manager.AddGameData(name, std::make_unique<std::istringstream>(text));
    }

    ConfigManager& manager = ConfigManager::Instance();
    LoadedGameConfigurations& configs = LoadedGameConfigurations::Instance();
};

TEST_F(ConfigDocuments, BuiltInDocumentsCanBeRead) {
    EXPECT_TRUE(manager.ConfigLoaded && configs.configsLoaded);
    EXPECT_EQ(log.Count("using the built-in version"), 0);
    EXPECT_EQ(configs.miscellaneousConfigs->MaxLives, 5);
    // Two documents contain this number, and they have to agree.
    EXPECT_EQ(configs.miscellaneousConfigs->MaxLevels, configs.apFtueConfig->MaxLevels);
    EXPECT_EQ(configs.rewardConfig->DailyLoginReward.size(), 7u);
    EXPECT_EQ(corvanePassConfig->BattlePassData.size(), 2u);
    EXPECT_GE(leagueConfig->FirstSet.size(), 4u);
    for (const auto& row : leagueConfig->FirstSet) EXPECT_GE(row.size(), 100u);
}

TEST_F(ConfigDocuments, AllLevelsAndStagesInUseExist) {
    const auto exists = [](const char* folder, int number) {
        return std::filesystem::exists(kit::ProjectRoot() / "content" / folder / fmt::format("{}.txt", number));
    };
    const int last = configs.miscellaneousConfigs->MaxLevels;
    for (int level = 1; level <= last; ++level) EXPECT_TRUE(exists("levels", level)) << level;
    EXPECT_FALSE(exists("levels", last + 1)) << "this level would never be played";

    const LeagueConfig& league = *leagueConfig;
    for (const auto& band :
         {league.VeryEasyLevels, league.EasyLevels, league.MediumLevels, league.HardLevels, league.VeryHardLevels}) {
        EXPECT_LE(band.start, band.end);
        // Both ends belong to the band: one from 3 to 5 needs the files 3.txt, 4.txt and 5.txt.
        for (int stage = band.start; stage <= band.end; ++stage) EXPECT_TRUE(exists("stages", stage)) << stage;
    }
}

TEST_F(ConfigDocuments, DownloadedDocumentIsUsedOnlyForTheNextLoad) {
    // The three bytes before the brace are a UTF-8 byte order mark, which must not prevent
    // reading.
    Download("MISCELLANEOUS_CONFIG", "\xEF\xBB\xBF{\"MaxLives\":7}");
    Download("LEVEL_MOVES_CONFIG", "");
    Download("APFTUE_SCRIPT_CONFIG", R"({"MaxLevels":1})");
    // Keeps hold of the old record, which must stay unchanged for code that still uses it after
    // the reload.
    const auto before = configs.miscellaneousConfigs;
    manager.LoadGameConfigData();
    EXPECT_EQ(configs.miscellaneousConfigs->MaxLives, 7);
    // A download replaces the whole record and isn't merged with the built-in one, so a field that
    // it leaves out is 0.
    EXPECT_EQ(configs.miscellaneousConfigs->LiveGenerationTime, 0);
    EXPECT_EQ(before->MaxLives, 5);
    // The downloaded tutorial with its MaxLevels of 1 isn't used here.
    EXPECT_GT(configs.apFtueConfig->MaxLevels, 1);
    EXPECT_TRUE(log.Has("MISCELLANEOUS_CONFIG loaded from gameData"));

    // The first load has used up the download, so this one returns to the built-in document.
    manager.LoadGameConfigData();
    EXPECT_EQ(configs.miscellaneousConfigs->MaxLives, 5);
}

TEST_F(ConfigDocuments, DamagedDownloadIsReplacedByTheBuiltInDocument) {
    // Three kinds of damage: JSON that is cut off before its last brace, a text in place of a
    // number, and a text in place of nested data.
    Download("MISCELLANEOUS_CONFIG", "{\"MaxLives\":7");
    Download("REWARDS_BOX_CONFIG", R"({"StarBoxStarCount":"many"})");
    Download("LANGUAGES_CONFIG", R"({"languages":[{"language":"English","keys":"many"}]})");
    manager.LoadGameConfigData();
    EXPECT_EQ(log.Count("using the built-in version"), 3);
    EXPECT_EQ(configs.miscellaneousConfigs->MaxLives, 5);
    EXPECT_GT(configs.rewardConfig->StarBoxStarCount, 0);
    // A missing text comes back as its ID, so any other result shows that the built-in texts are
    // there.
    EXPECT_NE(LanguageManager::Instance().GetTextFromID("strYes"), "strYes");
}

TEST_F(ConfigDocuments, LevelsBundleReplacesTheLevelTutorial) {
    // The function returns a document's text by its name, or nullopt if the bundle doesn't have
    // it.
    configs.SetAssetBundle([](std::string_view name) -> std::optional<std::string> {
        return name == "APFTUE_SCRIPT_CONFIG" ? std::optional(R"({"MaxLevels":99})") : std::nullopt;
    });
    EXPECT_EQ(configs.apFtueConfig->MaxLevels, 99);
    // Taking the bundle away doesn't undo what it has delivered, so 99 stays.
    configs.SetAssetBundle({});
    EXPECT_EQ(configs.apFtueConfig->MaxLevels, 99);
    // Unreadable text brings back the built-in tutorial; the 99 from the bundle before is not
    // kept.
    configs.SetAssetBundle([](std::string_view) { return "<html>"; });
    EXPECT_EQ(configs.apFtueConfig->MaxLevels, configs.miscellaneousConfigs->MaxLevels);
    EXPECT_FALSE(LocalDataManager::Instance().GetAPFTUEScript()->StagesData.empty())
        << "a broken document removed the tutorials";
    configs.SetAssetBundle({});

    EXPECT_EQ(manager.ConfigStringData("TASK_CONFIG"), manager.GetDefaultConfig(eGameConfigurations::TASK_CONFIG));
    EXPECT_THROW(manager.ConfigStringData("ITEMS_CONFIG"), ArgumentException);
}

TEST_F(ConfigDocuments, EveryProductHasContents) {
    for (const StoreIAPItem& item : configs.storeIAPConfig->IAPItemsList) {
        // Compares two truths, so it fails both for a gems pack without content and for another
        // type that has some.
        EXPECT_EQ(item.PackType == eStoreIAPItemType::GEMS_PACK, !item.ItemContent.empty()) << item.ProductIDAndroid;
        if (item.PackType == eStoreIAPItemType::OFFER_PACK) {
            // The goods of an offer pack come from its completed order, which is built here from
            // the product ID alone.
            EXPECT_FALSE(RewardItems(Completed({.ProductId = item.ProductIDAndroid}).Reward).empty())
                << "players would pay for nothing if " << item.ProductIDAndroid << " is still on order";
        }
    }
}

// In coins, with boosters at their price in the game.
double ValuePerDollar(const StoreIAPItem& product, const GenericRewardData& goods) {
    double value = goods.CoinReward;
    for (const BoostersCountData& some : goods.Boosters) {
        // The booster has to be in boosterConfig, because the result of Find is dereferenced at
        // once.
        const BoosterData& booster = *LoadedGameConfigurations::Instance().boosterConfig->Find(some.BoosterType);
        // Cost pays for InstancesOnPurchase boosters: at 900 coins for 3, a reward of 2 is worth
        // 600. The leading 1.0 makes this a floating-point division, which keeps fractions.
        value += 1.0 * some.Count * booster.Cost / booster.InstancesOnPurchase;
    }
    return value / std::stod(product.DefaultPrice);
}

TEST_F(ConfigDocuments, SpecialPricesBeatTheShopAndBestValueIsTrue) {
    // These point into the loaded record, so the documents must not be reloaded while the list is
    // in use.
    std::vector<const StoreIAPItem*> packs;
    for (const StoreIAPItem& item : configs.storeIAPConfig->IAPItemsList)
        if (item.PackType == eStoreIAPItemType::GEMS_PACK || item.PackType == eStoreIAPItemType::COMBO_PACK)
            packs.push_back(&item);
    const auto valueOf = [](const StoreIAPItem& pack) { return ValuePerDollar(pack, OrderOf(pack).Reward); };

    // Compares the goods only with packs that cost the same or less. An offer for 4.99 has to
    // match the packs for 1.99 and 4.99, while one for 9.99 may give more per dollar.
    const auto expectGoodPrice = [&](const std::string& productId, const GenericRewardData& goods) {
        const StoreIAPItem& product = *FindInCatalogue(productId);
        for (const StoreIAPItem* pack : packs)
            if (std::stod(pack->DefaultPrice) <= std::stod(product.DefaultPrice)) {
                EXPECT_GE(ValuePerDollar(product, goods), valueOf(*pack))
                    << goods.CoinReward << " coins for " << product.DefaultPrice << ", and " << pack->ProductIDAndroid;
            }
    };
    for (const OfferConfigData& offer : offersConfig->OffersList)
        for (const OfferPack& pack : offer.OfferPacks) expectGoodPrice(pack.ProductIDAndroid, pack.PackItems);
    for (const StreetSale& row : streetSaleConfig->StreetSale)
        for (const StreetSaleData& tier : row.Data)
            if (tier.SaleProductIDAndroid != "None") expectGoodPrice(tier.SaleProductIDAndroid, tier.Reward);

    // A pack with this tag competes only with packs of its own type. It also meets itself, which
    // passes because the values are equal.
    for (const StoreIAPItem* best : packs)
        for (const StoreIAPItem* pack : packs)
            if (best->PackTag == "strTagBestValue" && best->PackType == pack->PackType) {
                EXPECT_GE(valueOf(*best), valueOf(*pack)) << best->ProductIDAndroid;
            }
}

class ConfigRules : public kit::PlayerTest {};

TEST_F(ConfigRules, RandomBoosterFollowsWeightsAndSkipsInfiniteOnes) {
    const BoosterRewardConfig draw{{{BoostType::Stripes, 3}, {BoostType::Rainbow, 5}}};
    std::map<BoostType, int> counts;
    SetLogEnabled(false);  // each draw logs
    for (int i = 0; i < 4000; ++i) ++counts[draw.GenerateReward()];
    SetLogEnabled(true);
    // The first booster also gets the draws that equal its weight, so its chance is 4 in 8.
    EXPECT_NEAR(counts[BoostType::Stripes], 2000, 150);

    InfiniteBoosterManager::AddBooster(BoostType::Stripes, 60);
    EXPECT_EQ(draw.GenerateReward(), BoostType::Rainbow);
    InfiniteBoosterManager::AddBooster(BoostType::Rainbow, 60);
    // With both boosters infinite nothing is left to draw, and the result is one that isn't in the
    // list.
    EXPECT_EQ(draw.GenerateReward(), BoostType::ExtraMoves);
}

TEST_F(ConfigRules, ChanceOfTheAdOfferDependsOnTheLevelRange) {
    // Chances of 0 and 100 percent make the result certain, so the test doesn't depend on the
    // random numbers. Level 9 still has the first chance, and level 10 is the first with the
    // second.
    const ExtraMoveProbability chance{10, {0, 100}};
    EXPECT_FALSE(chance.IsProbabiltyTrue(9));
    EXPECT_TRUE(chance.IsProbabiltyTrue(10));
    EXPECT_TRUE(chance.IsProbabiltyTrue(500));
    // With 0 as the first value, even a high level gets no offer.
    EXPECT_FALSE((ExtraMoveProbability{0, {0, 100}}.IsProbabiltyTrue(500)));
}

}  // namespace
}  // namespace brisklane
