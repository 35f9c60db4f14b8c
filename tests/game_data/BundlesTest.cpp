/*
 * Checks how bundles of levels, stages and season pass texts are loaded and which content the game
 * uses afterwards. A test writes an address, checksum and version into the configuration, lets the
 * bundle manager load from a local server, and then reads a level or a text through the same
 * managers as the game. The cases cover the cache, bad settings, wrong content and loads that
 * overlap.
 */
#include <gmock/gmock.h>

#include "engine/data/HttpClient.h"
#include "game/config/records/AssetBundleInfoData.h"
#include "game/texts/LanguageManager.h"
#include "game_data/AssetBundleManager.h"
#include "tests/kit/Edit.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

class AssetBundlesTest : public kit::PlayerTest {
protected:
    void Configure(const std::string& address, const std::string& checksum, const std::string& version) {
        kit::Edit(configs.assetBundleConfig).AndroidLevelAssetBundleURL = address;
        kit::Edit(configs.assetBundleConfig).AndroidLevelAssetBundleCRC = checksum;
        kit::Edit(configs.assetBundleConfig).AndroidLevelAssetBundleVersion = version;
    }
    // The second argument selects the normal levels; the test of the stages passes false instead.
    static std::optional<std::string> Level(int number) {
        return LocalDataManager::Instance().GetLevelTextAsset(number, true);
    }

    const std::string levels =
        Bundles::Pack({{"1.txt", "new level"}, {"APFTUE_SCRIPT_CONFIG.json", "{\"MaxLevels\":9}"}});
    // Computed from the member above, so the order of these two declarations matters.
    const std::string checksum = std::to_string(Bundles::Checksum(levels));
    AssetBundleManager& bundles = AssetBundleManager::Instance();
};

TEST_F(AssetBundlesTest, LoadedBundleReplacesTheLevels) {
    const std::string packaged = Level(1).value();
    std::string address;
    {
        // The server ends with this block, so the same load right after it can succeed only from
        // the cache.
        kit::LocalServer server({.Body = levels});
        address = server.Address() + "/levels";
        Configure(address, checksum, "3");
        Finish(bundles.LoadLevelAssetBundle());
        EXPECT_EQ(Level(1), "new level");
        EXPECT_EQ(configs.apFtueConfig->MaxLevels, 9);
    }
    Finish(bundles.LoadLevelAssetBundle());
    EXPECT_EQ(Level(1), "new level") << "offline, from the cache";

    // A checksum that is not a number stops the load before anything is replaced, so the earlier
    // bundle stays in use.
    Configure(address, "twelve", "4");
    Finish(bundles.LoadLevelAssetBundle());
    EXPECT_TRUE(log.Has("LoadLevelAssetBundle Expected a whole number"));
    EXPECT_EQ(Level(1), "new level") << "the loaded bundle stays";

    kit::LocalServer forger({.Body = Bundles::Pack({{"1.txt", "forged"}})});
    // The checksum belongs to the other pack, so this content is refused. Unlike the unreadable
    // checksum, this also drops the earlier bundle: level 1 and the number of levels are the
    // built-in ones again.
    Configure(forger.Address(), checksum, "5");
    Finish(bundles.LoadLevelAssetBundle());
    EXPECT_TRUE(log.Has("LoadConfigBundleData CRC mismatch"));
    EXPECT_EQ(Level(1), packaged);
    EXPECT_GT(configs.apFtueConfig->MaxLevels, 9) << "the built-in number of levels must be used again";
}

TEST_F(AssetBundlesTest, SlowBundleNeverReplacesALaterOne) {
    kit::LocalServer server([](const kit::LocalServer::Request& request) -> kit::LocalServer::Response {
        // The level text is the requested path, which shows whose bundle is in use. The reply to
        // "/old" is delayed by 0.3 seconds, so the load that started first ends last.
        return {.Body = Bundles::Pack({{"1.txt", request.Target}}), .Delay = request.Target == "/old" ? 0.3 : 0};
    });
    const auto load = [&](const std::string& name) {
        // Both bundles load with the checksum "0" although their contents differ, so this value is
        // not compared.
        Configure(server.Address() + name, "0", "1");
        return bundles.LoadLevelAssetBundle();
    };
    const Task<> old = load("/old"), next = load("/next");
    Finish(next);
    Finish(old);
    EXPECT_EQ(Level(1), "/next");
}

TEST_F(AssetBundlesTest, StagesHaveTheirOwnBundle) {
    kit::LocalServer server({.Body = Bundles::Pack({{"1.txt", "new stage"}})});
    kit::Edit(configs.stageAssetBundleConfig).AndroidStageAssetBundleURL = server.Address();
    // The version is still missing here, and the load is refused with a message until it is set.
    kit::Edit(configs.stageAssetBundleConfig).AndroidStageAssetBundleCRC = "0";
    Finish(bundles.LoadStageAssetBundle());
    EXPECT_TRUE(log.Has("LoadStageAssetBundle url/crc/version missing"));
    kit::Edit(configs.stageAssetBundleConfig).AndroidStageAssetBundleVersion = "1";
    Finish(bundles.LoadStageAssetBundle());
    EXPECT_EQ(LocalDataManager::Instance().GetLevelTextAsset(1, false), "new stage");
    // Stage 1 and level 1 have the same file name in their bundles but must not replace each
    // other.
    EXPECT_NE(Level(1), "new stage");
}

TEST_F(AssetBundlesTest, SeasonPassBundleAddsItsTexts) {
    const auto play = [] { return LanguageManager::Instance().GetTextFromID("strPlay"); };
    kit::LocalServer server([](const kit::LocalServer::Request& request) -> kit::LocalServer::Response {
        const std::string texts =
            R"({"languages":[{"language":"English","keys":[{"text_id":"strPlay","text_val":"Season"}]}]})";
        // The path decides the name of the file in the bundle: "/pass" has the name that the
        // manager looks for, any other path does not.
        return {.Body = Bundles::Pack({{request.Target == "/pass" ? "BATLLE_PASS_LANG.json" : "other.json", texts}})};
    });
    Finish(bundles.LoadBattlePassAssetBundle(server.Address() + "/pass"));
    EXPECT_EQ(play(), "Season");
    // Loading the documents again replaces the texts, so those of the season bundle have to be
    // applied once more on top.
    ConfigManager::Instance().LoadGameConfigData();
    EXPECT_EQ(play(), "Season") << "after a restart with new documents";

    Finish(bundles.LoadBattlePassAssetBundle(server.Address() + "/untold"));
    // A bundle without texts is still kept as the current one. The old season text is gone after
    // the next loading of the documents.
    EXPECT_TRUE(bundles.BattlePassBundle());
    EXPECT_TRUE(log.Has("LoadBattlePassAssetBundle The bundle has no BATLLE_PASS_LANG"));
    ConfigManager::Instance().LoadGameConfigData();
    EXPECT_NE(play(), "Season");
}

}  // namespace
}  // namespace brisklane
