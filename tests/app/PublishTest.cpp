/*
 * Tests which changes of game data can be published or taken back, and what the errors say. The
 * fixture points Options at a fresh data folder; a test writes files into its subfolder "new", and
 * PublishError runs Publish and returns the error as text, empty for success. Accepted changes
 * stay in the data folder, so within a test later calls are checked together with what earlier
 * ones published. Most inputs are built-in documents with one replaced detail. The last test
 * checks the addresses that RunGameServer accepts.
 */
#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <boost/regex.hpp>
#include <gmock/gmock.h>

#include "app/GameServer.h"
#include "engine/core/Content.h"
#include "engine/data/Files.h"
#include "game/config/DocumentErrors.h"
#include "playtest/Sandbox.h"
#include "server/Services.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using namespace brisklane;
using testing::AllOf;
using testing::HasSubstr;

class PublishTest : public kit::WorldTest {
protected:
    PublishTest() {
        options.data = data.folder;
        options.publish = data.folder / "new";
    }
    // Turns an exception into its message, so one helper serves for accepted and refused changes.
    // It reads the options at the time of the call, which lets a test change them between calls.
    std::string PublishError() const {
        try {
            Publish(options);
            return "";
        } catch (const Exception& error) {
            return error.what();
        }
    }

    Options options;
};

// Players couldn't get past a broken level.
TEST_F(PublishTest, RejectsUnreadableLevelsByName) {
    const std::filesystem::path level = data.folder / "new/levels/1.txt";
    const std::string whole = *ReadFile(Content::Root() / "levels/1.txt");
    // An empty file, the first half of a level, and a web page saved in place of one. The message
    // must name the file in each case.
    for (const std::string& broken : {std::string(), whole.substr(0, whole.size() / 2), std::string("<html></html>")}) {
        ReplaceFile(level, broken);
        EXPECT_THAT(PublishError(), HasSubstr("1.txt")) << broken;
    }
    ReplaceFile(level, "\xEF\xBB\xBF" + whole);  // some editors add this mark
    // The name contains that of a level, but the file must be ignored: its text would be refused
    // as a level.
    ReplaceFile(data.folder / "new/levels/.1.txt.swp", "of an editor");
    EXPECT_EQ(PublishError(), "");
}

// Operators undo a change by publishing an earlier file again.
TEST_F(PublishTest, PublishesASingleDocumentWithoutItsNeighbours) {
    for (const char* name : {"BOOSTERS_CONFIG.json", "QUEST_CONFIG.json"})
        ReplaceFile(data.folder / "new" / name, *ReadFile(Content::Root() / "configs" / name));
    // Names one file instead of the folder. The quest document beside it must stay unpublished,
    // which the second half of the test shows.
    options.publish = data.folder / "new/BOOSTERS_CONFIG.json";
    EXPECT_EQ(PublishError(), "");
    options.publish.clear();
    options.takeBack = {"QUEST_CONFIG.json"};
    // The quest document can't be taken back, because it was never published. The suggestion is
    // the one document that was.
    EXPECT_THAT(PublishError(), HasSubstr("did you mean BOOSTERS_CONFIG.json?"));
}

TEST_F(PublishTest, RejectsLevelsThatNobodyCanWinOrReach) {
    const std::string whole = *ReadFile(Content::Root() / "levels/12.txt");
    // With a limit of 1 instead of 25, level 12 is refused as too hard to win.
    ReplaceFile(data.folder / "new/levels/12.txt", boost::replace_first_copy(whole, "LIMIT 0/25", "LIMIT 0/1"));
    // A valid level, but its number is above MaxLevels, so players would not reach it.
    ReplaceFile(data.folder / "new/levels/81.txt", whole);
    // Both mistakes must be in one message, so that operators can correct them together.
    EXPECT_THAT(PublishError(), AllOf(HasSubstr("levels/12.txt, LIMIT is too low"),
                                      HasSubstr("levels/81.txt, players never get there: MaxLevels is 80")));
}

TEST_F(PublishTest, RejectsDocumentsThatTheGameWouldMisreadOrIgnore) {
    const auto change = [](const std::string& document, const char* from, const char* to) {
        const std::string text = ReadFile(Content::Root() / "configs" / document).value();
        // Without this, a case would go on with the unchanged document when the built-in one no
        // longer contains the text.
        EXPECT_NE(text.find(from), text.npos);
        return boost::replace_first_copy(text, from, to);
    };
    const std::string general = "MISCELLANEOUS_CONFIG.json", packs = "BOOSTERS_CONFIG.json",
                      sale = "STREET_SALE_CONFIG.json", quests = "QUEST_CONFIG.json", texts = "LANGUAGES_CONFIG.json",
                      offers = "OFFERS_CONFIG.json", league = "LEAGUE_CONFIG.json", pass = "CORVANE_PASS_CONFIG.json",
                      areas = "TASK_CONFIG.json", gifts = "REWARDS_BOX_CONFIG.json", store = "STORE_IAP_CONFIG.json",
                      news = "APP_ANNOUNCEMENT_DATA.json", help = "HELP_CONFIG.json",
                      tutorials = "APFTUE_SCRIPT_CONFIG.json", atHome = "FTUE_SCRIPT_CONFIG.json";
    // Builds a document with one text in one language. Double braces stand for single ones in a
    // format text, so the result begins with {"languages":[{"language":"German" for a German text.
    const auto say = [](const char* language, const char* id, const char* text) {
        return fmt::format(R"({{"languages":[{{"language":"{}","keys":[{{"text_id":"{}","text_val":"{}"}}]}}]}})",
                           language, id, text);
    };
    // Each row is published alone and checked together with the built-in documents, so a row can
    // also contradict one that it doesn't contain: MaxLevels 81 fails because the tutorials still
    // say 80. Some replacements insert text before the old value: the first row gives MaxLivesCost
    // the value "many" and leaves the old 900 to a new member "Was", which keeps the JSON valid. A
    // row whose mistake is in the syntax, such as 1,500, must be reported with its line.
    const struct {
        std::string file, text, error;
    } cases[] = {
        {general, change(general, "\"MaxLivesCost\": ", "\"MaxLivesCost\": \"many\", \"Was\": "), "MaxLivesCost"},
        {general, R"({"MaxLivesCost": 800})", "MaxLevels"},
        {general, "null", "expected an object"},
        {general, change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": 1,500"),
         "json:4: write numbers without commas"},
        {general, change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": null"), "MaxLivesCost: null"},
        {general, change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": -500"), "MaxLivesCost is -500"},
        {general, change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": 0"), "json:4: MaxLivesCost is 0"},
        {general, change(general, "\"ClanEnabled\": true,", ""), "FeatureSwitchConfig is incomplete: add ClanEnabled"},
        {general, change(general, "\"CoolDownSecs\": 3600, ", ""), "OffersPlacementCooldown.1 is incomplete"},
        {help, change(help, "\"Text\": \"match\"", "\"Text\": \"mach\""), "did you mean Images/Help/match?"},
        {help, change(help, ", \"Scale\": 1.3", ""), "basics_picture in English: an image needs a Scale"},
        {general, change(general, "\"MaxLives\": 5", "\"MaxLives\": 0"), "MaxLives is 0"},
        {general, change(general, "\"MaxLevels\": 80", "\"MaxLevels\": 81"), "80 in APFTUE_SCRIPT_CONFIG"},
        {packs, change(packs, "\"Cost\"", "\"Cots\""), "did you mean Cost?"},
        {packs, change(packs, "\"Cost\": 900,", "\"Cost\": 900,\n\"Cost\": 90,"),
         "json:13: \"Cost\" is already in line 12"},
        {packs, change(packs, "pieces/h_rocket", "pieces/hrocket"), "json:6: There is no image"},
        {packs, change(packs, "\"InstancesOnPurchase\": 3", "\"InstancesOnPurchase\": 0"), "empty pack"},
        {packs, change(packs, "\"Cost\": 900,", "\"Cost\": 0,"), "Cost is 0 for BoosterId 1"},
        {packs, change(packs, "\"Cost\": 900,", ""), "json:3: BoosterList.0 is incomplete: add Cost"},
        {gifts, change(gifts, "\"CoinsCost\": 1200,", "\"CoinsCost\": 0,"),
         "ContinueConfigList[1].CoinsCost: expected at least 1, not 0"},
        {gifts, change(gifts, "\"ExtraMovesWithCoins\": 5,", "\"ExtraMovesWithCoins\": 0,"),
         "ContinueConfigList[0].ExtraMovesWithCoins: expected at least 1"},
        {gifts, change(gifts, "{\"Booster\": 2", "{\"Booster\": 4"),
         "ContinueConfigList[1]: nobody would get booster 4; there are 1, 2, 5"},
        {gifts, change(gifts, "\"AdCount\": 1", "\"AdCount\": 3"), "ContinueConfigList[0].AdCount: expected at most 2"},
        {areas, change(areas, "\"Cost\": 1,", "\"Cost\": 0,"), "Cost is 0"},
        {areas, change(areas, "\"Name\": \"front_garden\"", "\"Name\": \"league\""),
         "remote/league.xml needs an <AreaController"},
        {areas, change(areas, "\"AssetName\": \"weeds\"", "\"AssetName\": \"weds\""), "did you mean weeds?"},
        {areas, change(areas, "\"RightNPCName\": \"Otto\"", "\"RightNPCName\": \"Oto\""),
         "json:14: front_garden: Oto is not in NPCCharacters; did you mean Otto?"},
        {areas, change(areas, "[\"Wren\", \"Otto\"]", "[\"Wren\", \"Otto\", \"Olive\"]"),
         "needs templates/narration/Olive.xml"},
        {areas, change(areas, "\"Name\": \"garden_path\"", "\"Name\": \"thistles\""), "have the name thistles"},
        {store, change(store, "brisklane.coins.2", "brisklane.coins.1"), "two products brisklane.coins.1"},
        {store, change(store, "brisklane.coins.2", "brisklane.coin.2"), "did you mean brisklane.coins.2?"},
        {store, change(store, "store/coins_1", "coins_1"), "json:18: There is no image"},
        {store, change(store, "\"Quantity\": 1000", "\"Quantity\": 0"), "brisklane.coins.1: players would pay"},
        {sale, "{\"Sale\": 1}", "Sale"},
        {sale, change(sale, "Friday", "Fryday"), "Fryday"},
        {sale, change(sale, "{\"InfiniteLivesDuration\": 900}", "{}"), "tier 3 for a non_spender is empty"},
        {sale, change(sale, "\"CoolDownDuration\": 86400", "\"CoolDownDuration\": 24"), "in seconds"},
        {quests, change(quests, "Wednesday", "Sunday"), "never runs"},
        {quests, change(quests, "fruit_basket", "pear_basket"), "pear_basket_lose_msg"},
        {quests, change(quests, "\"CoinReward\": 30}", "\"CoinReward\": 0}"), "a milestone has no reward"},
        {quests, change(quests, "POWERUP", "PEARS"),
         "Quests[1].QuestType: unknown name; there are COLOR_ELEMENT, POWERUP"},
        {news, change(news, "\"ShowPopup\": false", "\"ShowPopup\": true"), "Version is empty"},
        {news,
         boost::replace_first_copy(change(news, "\"ShowPopup\": false", "\"ShowPopup\": true"), "English", "Welsh"),
         "Titles has no English text"},
        {gifts, change(gifts, "\"DailyLoginReward\": [", "\"DailyLoginReward\": [{}, "),
         "DailyLoginReward: there is no"},
        {areas, change(areas, "\"TotalPopularityPoints\": 100", "\"TotalPopularityPoints\": 0"), "the tasks give 100"},
        {areas, change(areas, "\"TaskSets\": [", R"("TaskSets": [{"PreSpeech": [], "Tasks": [], "PostSpeech": []}, )"),
         "empty set of tasks"},
        {pass, change(pass, "\"BattlePassData\": [", R"("BattlePassData": [{"TargetType": "empty", "Data": []}, )"),
         "the set \"empty\" has no tiers"},
        {league, change(league, "\"FirstSet\": [", "\"FirstSet\": [[0, 1], "),
         "row 1 of FirstSet has 2 levels, not 100"},
        {league, change(league, "\"end\": 16", "\"end\": 2147483647"), "stages/81.txt is missing"},
        {offers,
         change(offers, R"("FollowUpOfferOnExpiry": "comeback_pack")", R"("FollowUpOfferOnExpiry": "treasure_box")"),
         "another kind"},
        {offers, change(offers, "\"comeback_pack\",\n            \"Title\"", "\"starter_pack\", \"Title\""), "same Id"},
        {offers, change(offers, "\"Countries\": []", "\"Countries\": [\"Germany\"]"), "such as DE"},
        {offers, change(offers, "\"non_spender\"", "\"nonspender\""), "did you mean non_spender?"},
        {offers, change(offers, "\"UserSegment\": \"\"", "\"UserSegment\": \"A\""), "there are NONE, SEGMENT_A"},
        {offers, change(offers, "\"German\"", "\"Deutsch\""), "Title.2.Language is \"Deutsch\": there are English"},
        {help, change(help, "\"German\"", "\"german\""), "did you mean German?"},
        {league, change(league, "\"BoosterType\": 25", "\"BoosterType\": \"Drill\""),
         "players could never use this; the BoosterType must be one of 2, 4, 5, 6, 14, 20"},
        {pass, change(pass, "\"BoosterType\": 25", "\"BoosterType\": 1"), "could never use this"},
        {gifts, change(gifts, "\"BoosterType\": 2, \"Duration\"", "\"BoosterType\": 4, \"Duration\""),
         "must be one of 2, 5, 14"},
        {news, change(news, "\"Rewards\": {}", R"("Rewards": {"Boosters": [{"BoosterType": 4, "Count": 0}]})"),
         "Count must be at least 1"},
        {quests, change(quests, "propeller_race", "fruit_basket"), "give each its own Id"},
        {quests, change(quests, "strQuestFruitTitle", "srtQuestFruitTitle"), "json:5: Quests.0.TitleTextId is"},
        {areas, change(areas, "strFrontGardenThistles", "StrFrontGardenThistles"),
         "did you mean strFrontGardenThistles?"},
        {packs, change(packs, "strBoosterRockets", "strboosterRockets"), "did you mean strBoosterRockets?"},
        {tutorials, change(tutorials, "Bottom", "Botom"), "json:7: StagesData[0].StepsData[0].Data[0]: no \"Botom\""},
        {tutorials, change(tutorials, "\"0.6\"", "\"0,6\""), "\"0,6\" is not a number"},
        {tutorials, change(tutorials, "\"tap\"", "\"tapp\""), "did you mean tap?"},
        {tutorials, change(tutorials, "\"(3,2)\"", "\"(3,9)\""), "level 1 has no cell (3,9)"},
        {tutorials, change(tutorials, "\"(3,2)\"", "\"(2,2)\""), "level 1 must begin with the pieces for this swap"},
        {tutorials, change(tutorials, "WIREBLOCK", "THRIVING"), "level 8 has no THRIVING"},
        {tutorials, change(tutorials, "\"Targets\"", "\"Target\""), "did you mean Targets?"},
        {tutorials, change(tutorials, "\"level\": 2", "\"level\": 1"), "only shows the first tutorial of level 1"},
        {atHome, change(atHome, "\"PlayNormal\"", "\"PlayNorml\""), "did you mean PlayNormal?"},
        {atHome, change(atHome, "\"LEVEL_GOALS\"", "\"LEVEL_GOAL\""), "did you mean LEVEL_GOALS?"},
        {atHome, change(atHome, "\"FtueEvent\": 5", "\"FtueEvent\": 1"), "only shows the first tutorial"},
        {texts, say("Englisch", "strPlay", "Go"), "Englisch"},
        {texts, say("German", "strLevelNumber", "Level {1}"), "strLevelNumber"},
        {texts, say("German", "strLevelNumber", "Level {0"), "invalid placeholder"},
        {texts, say("German", "strLevelNumber", "Level"), "the same placeholders"},
        {texts, say("German", "strPlay", ""), "the text is empty"},
        {texts, say("English", "strPlai", "Go"), "strPlai"},
        {"MISCELANEOUS_CONFIG.json", "{}", "no such document"},
        {"season_pass_92d7d21dcedf/icon.png", "", "season_pass_92d7d21dcedf"},
        {"levels.bundle", "", "levels.bundle"},
        {"levels/level1.txt", "", "level1.txt"},
    };
    const std::filesystem::path folder = options.publish;
    for (const auto& [file, text, error] : cases) {
        ReplaceFile(folder / file, text);
        // The message must name the file or, for one in a subfolder, the first folder:
        // "levels/level1.txt" gives "levels". Without a slash, find returns npos and substr keeps
        // the whole name.
        EXPECT_THAT(PublishError(), AllOf(HasSubstr(file.substr(0, file.find('/'))), HasSubstr(error)));
        // Also removes the folders that a case created, so that the next one is published alone.
        std::filesystem::remove_all(folder);
    }
    // The loop has removed the folder, and the copy creates it again. From here on, valid but
    // unusual variations replace some of the built-in documents, and all must pass together.
    std::filesystem::copy(Content::Root() / "configs", folder);
    // A reward can leave out everything. An older release may not know a member of the items in a list.
    ReplaceFile(folder / pass, change(pass, "\"CoinReward\": 50", ""));  // the only part of TeamMemberReward
    ReplaceFile(folder / offers,
                boost::erase_all_copy(change(offers, "\"UserSegment\": \"\"", "\"UserSegment\": \"NONE\""),
                                      "\"IconSkinName\": \"\","));
    // A booster can be given by its name as well as its number. "Drill" was refused above because
    // players can't use it there, not because it is a name.
    ReplaceFile(folder / league, change(league, "\"BoosterType\": 25", "\"BoosterType\": \"Shovel\""));
    // Backups and leftovers of editors and merge tools. If one of them were read as a document or
    // a level, its text would cause an error.
    for (const char* name : {".QUEST_CONFIG.json.swp", "QUEST_CONFIG.json~", "#QUEST_CONFIG.json#", "levels/12.txt~",
                             "QUEST_CONFIG.json.orig", "levels/12.txt.bak", "levels/12.txt.rej"})
        ReplaceFile(folder / name, "of an editor");
    EXPECT_EQ(PublishError(), "");
}

TEST_F(PublishTest, ErrorsThatAnOlderReleasePublishedDoNotStopOtherChanges) {
    const std::string help = "HELP_CONFIG.json", quests = "QUEST_CONFIG.json";
    const std::filesystem::path folder = options.publish;
    const std::string old =
        boost::replace_first_copy(*ReadFile(Content::Root() / "configs" / help), "\"German\"", "\"Deutsch\"");
    ReplaceFile(folder / help, old);
    // Publishes the document directly, without the checks of Publish, which would refuse it. This
    // gives the data folder a published document with an error.
    server::ChangeGameData({.publish = folder}, data.folder / "services", "localhost");
    // The error counts when the change itself contains it.
    EXPECT_THAT(PublishError(), HasSubstr("Deutsch"));
    // Removes the document only from the folder of changes; it stays published. The next two
    // changes must be accepted although its error is still there.
    std::filesystem::remove(folder / help);
    ReplaceFile(folder / quests, *ReadFile(Content::Root() / "configs" / quests));
    EXPECT_EQ(PublishError(), "");
    options.publish.clear();
    // Taking a document back is checked as well, and must not fail because of the help document
    // either.
    options.takeBack = {quests};
    EXPECT_EQ(PublishError(), "");
}

TEST_F(PublishTest, UnusualContentIsPublishedWithRemarks) {
    // Writes a changed copy of a built-in document into the folder to publish. It replaces every
    // match, so a pattern for one place must be specific enough; "UnlockLevel", for example,
    // changes in all quests.
    const auto change = [this](const char* document, const char* pattern, const char* replacement) {
        const std::string text = ReadFile(Content::Root() / "configs" / document).value();
        ReplaceFile(std::filesystem::path(options.publish) / document,
                    boost::regex_replace(text, boost::regex(pattern), replacement));
    };
    // Move the first universal offer to the past, and let the other two start when it ends.
    change("OFFERS_CONFIG.json",
           R"re("17975\d+",(\s+"EndTime": )"17988\d+"(.*)"18054\d+"(.*)"18132\d+"(.*)"MinLevel": 12)re",
           R"("1609459200000",$1"1610064000000"$2"1610150400000"$3"1610150400000"$4"MinLevel": 90)");
    // The popup stays off in this document, so nobody would receive the gift. That causes a
    // remark, not an error.
    change("APP_ANNOUNCEMENT_DATA.json", R"("Rewards": \{\})", R"("Rewards": {"CoinReward": 100})");
    change("QUEST_CONFIG.json", R"("UnlockLevel": \d+)", R"("UnlockLevel": 90)");
    change("TASK_CONFIG.json", "strFrontGardenThistles", "Trick-or-Treat");  // the text itself instead of an id
    // Swap a rocket with a random piece, and explain all special pieces together.
    change("APFTUE_SCRIPT_CONFIG.json", R"re("\(1,5\)"(,\s*)"\(2,5\)"(.*?)things MultiStage")re",
           R"re("(2,6)"$1"(2,7)"$2things SPECIAL")re");
    // Remarks are printed on stdout, while errors are thrown. The output must therefore be
    // captured before the call, which is still expected to succeed.
    testing::internal::CaptureStdout();
    EXPECT_EQ(PublishError(), "");
    EXPECT_THAT(
        testing::internal::GetCapturedStdout(),
        AllOf(HasSubstr("winter_2026 runs from 2021-01-01 00:00:00 to 2021-01-09 00:00:00 in UTC−8. It is over\n"),
              HasSubstr("in UTC−8. Players who have summer_2027 don't see it\n"),
              HasSubstr("UserOfferSegment.MinLevel is 90, but the last level is 80"),
              HasSubstr("players don't get the gift, because ShowPopup is false"),
              HasSubstr("QUEST_CONFIG.json:46: UnlockLevel is 90, but the last level is 80")));
}

// The build checks its own documents, without any published ones.
TEST_F(PublishTest, BuildRejectsDocumentsThatContradictEachOther) {
    const Sandbox sandbox;
    const std::string general = Content::Read("configs/MISCELLANEOUS_CONFIG.json").value();
    // Changes the number in one document only, which causes exactly two errors: the tutorials
    // still say 80, and there is no level 81.
    ReplaceFile(data.folder / "new/MISCELLANEOUS_CONFIG.json",
                boost::replace_first_copy(general, "\"MaxLevels\": 80", "\"MaxLevels\": 81"));
    // The empty second argument means that there are no published documents to consider.
    EXPECT_THAT(
        FindDocumentErrors(data.folder / "new", {}),
        testing::UnorderedElementsAre(HasSubstr("80 in APFTUE_SCRIPT_CONFIG"), HasSubstr("levels/81.txt is missing")));
}

TEST_F(PublishTest, ChecksChangesTogetherWithPublishedFiles) {
    // A copy, because takeBack below clears options.publish and needs the path to restore it.
    const std::filesystem::path folder = options.publish;
    // Clears the folder first, so each call publishes exactly the given files; what earlier calls
    // published remains in force. The variant stays set after the call and also applies to a later
    // takeBack.
    const auto publish = [&](const std::map<std::string, std::string>& files, const std::string& variant = "default") {
        std::filesystem::remove_all(folder);
        for (const auto& [file, text] : files) ReplaceFile(folder / file, text);
        options.variant = variant;
        return PublishError();
    };
    // Only one of the two options is set at a time, so "publish" is cleared during the call and
    // restored afterwards for the next use of the other helper.
    const auto takeBack = [&](const std::vector<std::string>& files) {
        options.publish.clear();
        options.takeBack = files;
        const std::string error = PublishError();
        options.publish = folder;
        options.takeBack.clear();
        return error;
    };
    const std::string general = "MISCELLANEOUS_CONFIG.json", tutorials = "APFTUE_SCRIPT_CONFIG.json",
                      quests = "QUEST_CONFIG.json", texts = "LANGUAGES_CONFIG.json", level = "levels/81.txt";
    const auto built = [](const std::string& file) { return ReadFile(Content::Root() / file).value(); };
    // Both documents contain MaxLevels, and they must agree. That is why the calls below change
    // them together.
    const auto with81 = [&](const std::string& document) {
        return boost::replace_first_copy(built("configs/" + document), "\"MaxLevels\": 80", "\"MaxLevels\": 81");
    };
    // The documents agree on 81 now, but the level itself is missing. The next call adds it, as a
    // copy of level 12, and succeeds.
    EXPECT_THAT(publish({{general, with81(general)}, {tutorials, with81(tutorials)}}), HasSubstr(level));
    EXPECT_EQ(publish({{general, with81(general)}, {tutorials, with81(tutorials)}, {level, built("levels/12.txt")}}),
              "");
    // The published documents still promise 81 levels, so the level can't go alone.
    EXPECT_THAT(takeBack({level}), HasSubstr(level));
    // Without the published document the built-in one applies again, with 80 levels, while the
    // published tutorials say 81.
    EXPECT_THAT(takeBack({general}), HasSubstr("81 in APFTUE_SCRIPT_CONFIG"));

    // The texts of a quest must be published before the quest or together with it.
    const auto textsOf = [&](const std::string& fruits, const std::string& language = "English") {
        // For "Pears" this gives the texts strPearsTitle and Pears_basket_lose_msg, the second
        // with the placeholder {0}: the double braces around the 0 become single ones, while {1}
        // is replaced by the fruit.
        return fmt::format(R"({{"languages":[{{"language":"{0}","keys":[{{"text_id":"str{1}Title","text_val":"{1}"}},
            {{"text_id":"{1}_basket_lose_msg","text_val":"You lose {{0}} {1}"}}]}}]}})",
                           language, fruits);
    };
    // Renames a quest and the text of its title together, since the names of its texts depend on
    // both. For "Pears", the id becomes Pears_basket and the title strPearsTitle.
    const auto rename = [](const std::string& document, const char* id, const char* title, const std::string& fruits) {
        return boost::replace_first_copy(boost::replace_first_copy(document, id, fruits + "_basket"), title,
                                         "str" + fruits + "Title");
    };
    const std::string pears = rename(built("configs/" + quests), "fruit_basket", "strQuestFruitTitle", "Pears");
    // A German text alone isn't enough for a new quest; the same change with English texts is
    // accepted.
    EXPECT_THAT(publish({{quests, pears}, {texts, textsOf("Pears", "German")}}), HasSubstr("strPearsTitle"));
    EXPECT_EQ(publish({{quests, pears}, {texts, textsOf("Pears")}}), "");
    // Builds on the document with the pears, so it needs the texts of both fruits. Variant B
    // publishes only those for plums and is accepted, because it can also use the texts published
    // for "default".
    const std::string plums = rename(pears, "propeller_race", "strQuestPropellerTitle", "Plums");
    EXPECT_EQ(publish({{quests, plums}, {texts, textsOf("Plums")}}, "B"), "");
    // The call before left "B" in the options.
    options.variant = "default";
    // The quests published for "default" still use these texts.
    EXPECT_THAT(takeBack({texts}), HasSubstr("strPearsTitle"));
    // Taking the quests back too solves this for "default", but the quests of B still need the
    // pear texts. The message says which players are affected.
    EXPECT_THAT(takeBack({texts, quests}), HasSubstr("For players of B: "));
    // Level 82 was never published, so the message suggests 81, which was.
    EXPECT_THAT(takeBack({"levels/82.txt"}), HasSubstr("levels/81.txt"));
    options.variant = "B";
    // Takes back everything of variant B at once, so none of its documents is left to miss a text.
    EXPECT_EQ(takeBack({"all"}), "");
}

TEST_F(PublishTest, AcceptsABuiltSeasonPassAndRejectsBrokenOnesByName) {
    const std::filesystem::path folder = options.publish + "/season_pass";
    const std::string texts = "BATLLE_PASS_LANG.json", popup = "BATTLE_PASS_POPUP.xml";
    // Each row adds or replaces one file of the valid pass, and the message must contain "error".
    // Some errors come from the content of a file, such as an unknown tag or picture, others from
    // its name alone.
    const struct {
        std::string file, text, error;
    } cases[] = {
        {popup, "<object", popup},
        {popup, "<object><Labl/></object>", "Labl"},
        {popup, R"(<object><Image sprite="no_such_picture"/></object>)", "no_such_picture"},
        {popup, R"(<object><Label/><TextBrisklane stringID="strNoSuchText"/></object>)", "strNoSuchText"},
        {"icon_ticket.png", "", "icon_ticket.png"},
        {"icon_ticket.svg", "<svg/>", "bundles/season_pass_"},
        {texts, R"({"strSeasonPass": {"en": "Next Pass"}})", texts},
        {"notes.txt", "", "notes.txt"},
    };
    for (const auto& [file, text, error] : cases) {
        // copy creates the folder season_pass itself, but not the one above it.
        std::filesystem::create_directory(options.publish);
        for (const auto& built : std::filesystem::directory_iterator(Content::Root() / "bundles"))
            std::filesystem::copy(built, folder);
        // The unchanged pass must be accepted first, so that the error below can only come from
        // the replaced file.
        EXPECT_EQ(PublishError(), "");
        ReplaceFile(folder / file, text);
        EXPECT_THAT(PublishError(), AllOf(HasSubstr("season_pass: "), HasSubstr(error))) << file;
        std::filesystem::remove_all(folder);
    }
    // The loop has removed the folder, so the pass now consists of its texts only and lacks the
    // popup.
    ReplaceFile(folder / texts, R"({"languages": []})");
    EXPECT_THAT(PublishError(), HasSubstr(popup + " is missing"));
}

TEST(GameServerTest, RejectsInvalidAddresses) {
    Options options;
    // In order: no port, no host, an empty port, a port that isn't a number, and one above 65535,
    // the highest possible port.
    for (const char* address : {"127.0.0.1", ":8480", "127.0.0.1:", "127.0.0.1:http", "127.0.0.1:99999"}) {
        options.services = address;
        EXPECT_THROW(RunGameServer(options), FormatException) << address;
    }
}
