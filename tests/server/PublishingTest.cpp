/*
 * Publishes changed game data through server::ChangeGameData and reads it back over HTTP as a game
 * would. A test writes files into a scratch folder, publishes them and follows the manifest of a
 * release to the current set, whose key addresses its documents and bundles. The same fixture also
 * checks the reports that operators see, the merging of texts, variants for experiments, campaigns
 * and analytics. Tests that simulate another release point Content to another root and must set it
 * back, because the comparisons with built-in files read from there.
 */
#include <boost/algorithm/string/case_conv.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <fstream>
#include <gmock/gmock.h>

#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Records.h"
#include "engine/data/Bundles.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/Publication.h"
#include "server/ChangedValues.h"
#include "server/framework/Fields.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::TestClient;
using server::Fields;
using testing::AllOf, testing::HasSubstr, testing::Not;

namespace {

// The path under which a release asks for its manifest. A variant follows as a further part, such
// as "/B". The last part is checked: with another word in its place, the server answers 403.
const std::string client = "/v1.0/brisklane/1.0.0/android/3f9c1b7e5a2d4086";

// Any value that is no object becomes empty fields, so an unexpected reply leads to a failed
// expectation instead of a null pointer.
Fields Object(const Value& value) { return Fields(value.As<Value::Map>() ? *value.As<Value::Map>() : Value::Map()); }

class PublishingTest : public kit::WorldTest {
protected:
    void Write(const std::string& name, const std::string& text) const {
        // Names may contain a folder, as in "levels/1.txt", and Publish deletes everything, so the
        // parents are created each time.
        std::filesystem::create_directories((folder / name).parent_path());
        // The stream is a temporary. It is closed at the end of the statement, so the file is
        // complete before anything publishes it.
        std::ofstream(folder / name) << text;
    }
    // Publishes or takes back, under the address that players use. ChangedAddressIsReported calls
    // the server's function directly, because it needs another address.
    static std::vector<std::string> Change(const server::GameDataChange& change) {
        return server::ChangeGameData(change, DataFolder::Root() / "services", "backend.brisklane.example");
    }
    // Publishes the folder and deletes it. Returns which files change for players, without the changed values.
    std::vector<std::string> Publish(const std::string& variant = "default") const {
        std::filesystem::create_directories(folder);
        auto changes = Change({.publish = folder, .variant = variant});
        // Keeps the first line: "A.json: changed\n  x: 1 → 2" becomes "A.json: changed". Without a
        // line break, find returns npos and substr keeps the whole text.
        for (std::string& change : changes) change = change.substr(0, change.find('\n'));
        // An exception from Change skips this line, so the refused files stay in the folder and
        // the next call would publish them again.
        std::filesystem::remove_all(folder);
        return changes;
    }
    // Returns the key of the set that players get now. The variant is part of a path here and
    // needs its slash, "/B", while Publish takes the bare name "B".
    std::string Current(const std::string& variant = "") const {
        return Object(ParseJson(Get(client + variant + "/manifest.json").Content)).Text("gamedata");
    }
    // Asks for the current key on each call, so the reply reflects the latest publication, not the
    // one at the start of the test.
    HttpResponse GetObject(const std::string& name, const std::string& variant = "") const {
        return Get("/v1.0/brisklane/" + Current(variant) + "/" + name);
    }
    // Returns the bundle of a kind: "Level" or "Stage".
    Bundles::Files GetBundle(const std::string& kind) const {
        // "Level" becomes "LEVEL_ASSET_BUNDLE_INFO_CONFIG.json". This document holds the address
        // and the checksum of the bundle.
        const std::string document = boost::algorithm::to_upper_copy(kind) + "_ASSET_BUNDLE_INFO_CONFIG.json";
        const Fields info = Object(ParseJson(GetObject(document).Content));
        const std::string address = info.Text("Android" + kind + "AssetBundleURL");
        // Drops the host in front of "/files/", because the client expects a path. An address
        // without this part makes substr throw, which fails the test.
        const std::string bundle = Get(address.substr(address.find("/files/"))).Content;
        EXPECT_EQ(info.Text("Android" + kind + "AssetBundleCRC"), std::to_string(Bundles::Checksum(bundle)));
        return Bundles::Unpack(bundle);
    }
    Bundles::Files Levels() const { return GetBundle("Level"); }
    HttpResponse Get(const std::string& path) const { return visitor.Request("GET", path); }

    const std::filesystem::path folder = data.folder / "new";
    kit::RealBackend services;
    // Declared after the backend, so the server runs before the client is created and until it is
    // gone.
    const TestClient visitor;
};

}  // namespace

TEST_F(PublishingTest, FilesAreAddressedByTheirHash) {
    // Even before anything is published there is a set, with the documents that come with the
    // server.
    const std::string packaged = Current();
    EXPECT_EQ(Sha1(Get("/v1.0/brisklane/" + packaged + "/manifest.json").Content), packaged);
    EXPECT_EQ(Get("/v1.0/brisklane/" + packaged + "/HELP_CONFIG.json").Status, 200);
    Write("HELP_CONFIG.json", R"({"new":"help"})");
    Write("levels/1.txt", "\xEF\xBB\xBFnew level");  // with a byte order mark
    Publish();

    const std::string key = Current();
    // The name of a variant leads to the key of its set, and the key is the hash of the set's
    // manifest. Whoever knows the key can therefore check the manifest, and through it each
    // document.
    EXPECT_EQ(Get("/v1.0/brisklane/default").Content, key);
    const std::string set = Get("/v1.0/brisklane/" + key + "/manifest.json").Content;
    EXPECT_EQ(Sha1(set), key);
    const Fields objects = Object(ParseJson(set)).Map("objects");
    // Each entry of the manifest names a file and the hash of its content, so the loop downloads
    // the files and compares them.
    for (const auto& [name, object] : objects.All())
        EXPECT_EQ(Sha1(GetObject(Object(object).Text("filename")).Content), Object(object).Text("key")) << name;
    EXPECT_EQ(GetObject("HELP_CONFIG.json").Content, R"({"new":"help"})");
    EXPECT_EQ(Levels().at("1.txt"), "new level");
    // Documents that weren't published aren't in the set, because every build contains them.
    EXPECT_FALSE(objects.Has("MISCELLANEOUS_CONFIG"));
}

// Older releases lack levels that are built into this one. To reach a new level, their players need all of them.
TEST_F(PublishingTest, OlderReleasesGetTheLevelsThatTheyLack) {
    Write("levels/500.txt", "beyond the last");
    Write("LEAGUE_CONFIG.json", "{}");  // refers to stages
    Publish();
    const std::filesystem::path built = Content::Root(), older = data.folder / "older";
    ReplaceFile(older / releaseDateFile, "1");
    for (const auto& [kind, folder] : {std::pair("Level", "levels/"), std::pair("Stage", "stages/")}) {
        const Bundles::Files bundle = GetBundle(kind);
        // The bundle brings a list of publications, which tells a game for each path whether the
        // published file takes the place of its own.
        const auto publications = FromJson<std::map<std::string, Publication>>(bundle.at("PUBLICATIONS.json"));
        const std::string same = std::string(folder) + "1.txt", changed = std::string(folder) + "2.txt",
                          missing = std::string(folder) + "80.txt";
        ReplaceFile(older / same, ReadFile(built / same).value());
        ReplaceFile(older / changed, "as it was");
        EXPECT_EQ(bundle.at("80.txt"), ReadFile(built / missing)) << folder;
        // ReplacesBuiltIn looks at the files below the content root. Changing the root makes this
        // process answer as the older release would.
        Content::SetRoot(older);
        // The older release lacks level 80 and takes it from the bundle. It has a level 2 of its
        // own with another text, which must stay.
        EXPECT_TRUE(publications.at(missing).ReplacesBuiltIn(missing));
        EXPECT_FALSE(publications.at(changed).ReplacesBuiltIn(changed));
        Content::SetRoot(built);
    }
}

TEST_F(PublishingTest, PublishingAddsFilesUntilTheyAreTakenBack) {
    const auto takeBack = [](const std::string& path) { return Change({.takeBack = {path}}); };
    Write("HELP_CONFIG.json", "{}");
    Write("levels/500.txt", "beyond the last");
    // A file counts as changed if the game contains one of this name, and as new otherwise. Levels
    // end before 500.
    EXPECT_THAT(Publish(), testing::ElementsAre("HELP_CONFIG.json: changed", "levels/500.txt: new"));
    Write("levels/1.txt", "a new level");
    Write("levels/500.txt", "beyond the last");
    // Level 500 is published a second time with the same text, so only level 1 is reported.
    EXPECT_THAT(Publish(), testing::ElementsAre("levels/1.txt: changed"));
    // The game reads tutorials only from the bundle of levels.
    Write("APFTUE_SCRIPT_CONFIG.json", R"({"MaxLevels":7})");
    Publish();
    EXPECT_EQ(GetObject("HELP_CONFIG.json").Content, "{}");
    EXPECT_EQ(GetObject("APFTUE_SCRIPT_CONFIG.json").Status, 404);
    for (const char* name : {"1.txt", "500.txt", "APFTUE_SCRIPT_CONFIG.json"}) EXPECT_TRUE(Levels().contains(name));

    EXPECT_THAT(takeBack("levels/1.txt"), testing::ElementsAre("levels/1.txt: built-in version restored"));
    EXPECT_NE(Levels().at("1.txt"), "a new level");
    // Level 1 was taken back two lines before, so there is nothing left to take back, which is an
    // error rather than an empty report.
    EXPECT_THROW(takeBack("levels/1.txt"), Exception);
    EXPECT_THAT(takeBack("levels/500.txt"), testing::ElementsAre("levels/500.txt: removed"));
    // Four files were published and two levels are taken back already, which leaves the help and
    // the tutorial script.
    EXPECT_EQ(takeBack("all").size(), 2);
    EXPECT_EQ(GetObject("HELP_CONFIG.json").Status, 404);
}

// A game server contains the documents of its own release. Games of other releases must not take them over.
TEST_F(PublishingTest, BuiltInDocumentsReplaceNoOtherReleases) {
    const Value::Map set = ParseObject(Get("/v1.0/brisklane/" + Current() + "/manifest.json").Content);
    // Takes the condition from the manifest, where games find it as well, instead of computing it
    // here.
    const Publication quests{.replaces = Fields(set).Map("objects").Map("QUEST_CONFIG").Text("replaces")};
    const std::filesystem::path built = Content::Root(), other = data.folder / "other";
    EXPECT_TRUE(quests.ReplacesBuiltIn("configs/QUEST_CONFIG.json"));
    ReplaceFile(other / "configs/QUEST_CONFIG.json", "{}");
    ReplaceFile(other / releaseDateFile, "1");
    Content::SetRoot(other);
    // The other release contains a different document under this name, so the condition no longer
    // holds and it keeps its own.
    EXPECT_FALSE(quests.ReplacesBuiltIn("configs/QUEST_CONFIG.json"));
    Content::SetRoot(built);
}

// Shows operators that they publish an outdated copy, which undoes earlier changes.
TEST_F(PublishingTest, ChangedValuesAreListed) {
    const std::string general = Content::Read("configs/MISCELLANEOUS_CONFIG.json").value(),
                      news = Content::Read("configs/APP_ANNOUNCEMENT_DATA.json").value();
    const auto change = [](const std::string& document, const std::string& from, const std::string& to) {
        // replace_first_copy returns the text unchanged if it finds nothing. Without this check, a
        // renamed value in the content would surface as a puzzling failure later.
        EXPECT_THAT(document, HasSubstr(from));
        return boost::replace_first_copy(document, from, to);
    };
    // Uses Change instead of Publish, because Publish cuts off the values that are compared here.
    // The folder therefore keeps its files, and at(0) throws if nothing has changed.
    const auto publish = [this](const std::string& file, const std::string& text) {
        Write(file, text);
        return Change({.publish = folder}).at(0);
    };
    const std::string cheaper = change(general, "\"MaxLivesCost\": 900", "\"MaxLivesCost\": 700");
    EXPECT_EQ(publish("MISCELLANEOUS_CONFIG.json", cheaper),
              "MISCELLANEOUS_CONFIG.json: changed\n  MaxLivesCost: 900 → 700");
    // This copy starts from the built-in document, where the cost is still 900. Publishing it
    // raises the lives to 6 and silently undoes the 700 from before, so both lines must appear.
    EXPECT_EQ(publish("MISCELLANEOUS_CONFIG.json", change(general, "\"MaxLives\": 5", "\"MaxLives\": 6")),
              "MISCELLANEOUS_CONFIG.json: changed\n  MaxLives: 5 → 6\n  MaxLivesCost: 700 → 900");
    // Otherwise, the next call would publish this document again, together with the texts.
    std::filesystem::remove_all(folder);
    // Only the lives are listed, because the cost is back at its built-in 900 already.
    EXPECT_EQ(Change({.takeBack = {"all"}}).at(0),
              "MISCELLANEOUS_CONFIG.json: built-in version restored\n  MaxLives: 6 → 5");
    const auto publishText = [&](const std::string& id, const std::string& text, const std::string& variant) {
        Write("LANGUAGES_CONFIG.json", R"({"languages":[{"language":"English","keys":[{"text_id":")" + id +
                                           R"(","text_val":")" + text + R"("}]}]})");
        return Change({.publish = folder, .variant = variant}).at(0);
    };
    const std::string textsChanged = "LANGUAGES_CONFIG.json: changed\n  English.";
    EXPECT_EQ(publishText("strPlay", "Go", "default"), textsChanged + "strPlay: \"Play\" → \"Go\"");
    EXPECT_EQ(publishText("strHelp", "Tips", "B"), textsChanged + "strHelp: \"Help\" → \"Tips\"");
    // A variant that is taken back falls back to what everybody gets, so the report names that
    // version rather than the built-in one.
    EXPECT_EQ(Change({.takeBack = {"all"}, .variant = "B"}).at(0),
              "LANGUAGES_CONFIG.json: version for all players restored\n  English.strHelp: \"Tips\" → \"Help\"");
    // A later release doesn't use the published text, because it has changed its own.
    const std::filesystem::path built = Content::Root(), later = data.folder / "later";
    ReplaceFile(later / "configs/LANGUAGES_CONFIG.json",
                R"({"languages":[{"language":"English","keys":[{"text_id":"strPlay","text_val":"Start"}]}]})");
    Content::SetRoot(later);
    // The comparison starts from "Start", the later release's own text, and not from the "Go" that
    // was published for everybody.
    EXPECT_EQ(publishText("strPlay", "Begin", "default"), textsChanged + "strPlay: \"Start\" → \"Begin\"");
    Content::SetRoot(built);
    std::filesystem::remove_all(folder);

    // Players see each version of the announcement once.
    const std::string first = change(change(news, "\"ShowPopup\": false", "\"ShowPopup\": true"), "\"Version\": \"\"",
                                     "\"Version\": \"spring\""),
                      warning = "Warning: players who have seen";
    EXPECT_THAT(publish("APP_ANNOUNCEMENT_DATA.json", first), Not(HasSubstr(warning)));
    // The text changes but the version stays "spring", so players who have seen the first text
    // wouldn't see this one.
    const std::string second = change(first, "Welcome to Brisklane!", "Spring has come!");
    EXPECT_THAT(publish("APP_ANNOUNCEMENT_DATA.json", second), HasSubstr(warning));
    // The search is case-sensitive: "Spring has come!" stays, and the version becomes "summer",
    // which makes the warning disappear.
    EXPECT_THAT(publish("APP_ANNOUNCEMENT_DATA.json", change(second, "spring", "summer")), Not(HasSubstr(warning)));
}

TEST(ChangedValuesTest, ItemsOfListsAreMatched) {
    // Items are matched before they are compared. Inserting 7 into [1,2,3] is therefore one
    // addition at index 1, not a change of each later item. An object whose field changed is
    // reported by the field.
    const struct {
        const char *before, *after;
        std::vector<std::string> changes;
    } cases[] = {
        {R"([{"a":1},{"a":2}])", R"([{"a":1},{"a":3}])", {"list[1].a: 2 → 3"}},
        {"[1,2,3]", "[1,7,2,3]", {"list[1]: added 7"}},
        {"[1,2,3]", "[1,3]", {"list[1]: removed 2"}},
        {"[]", "[{}]", {"list[0]: added {}"}},
        {"[1]", "1", {"list: [1] → 1"}},
    };
    for (const auto& [before, after, changes] : cases)
        EXPECT_EQ(
            server::ChangedValues(Value::Map{{"list", ParseJson(before)}}, Value::Map{{"list", ParseJson(after)}}),
            changes);
    // Each of the 100 values has 99 characters, so the lines must be shortened to stay below 100.
    // Twelve values are listed, and the last line sums up the other 88.
    const auto many = server::ChangedValues(Value::List(), Value::List(100, std::string(99, 'x')));
    EXPECT_THAT(many, testing::Each(testing::SizeIs(testing::Lt(100))));
    EXPECT_EQ(many.back(), "… and 88 more values");
}

// Older releases may have other documents, even if this one's don't change.
TEST_F(PublishingTest, UnchangedFilesAreReportedAsSuch) {
    const auto builtIn = [](const std::string& path) { return Content::Read(path).value(); };
    const std::string unchanged = ": unchanged, but new for older releases";
    // Parsing and writing the document may change its spacing, but not its values, so it still
    // counts as unchanged.
    Write("HELP_CONFIG.json", WriteJson(ParseJson(builtIn("configs/HELP_CONFIG.json"))));
    // The document in the sources has no address for its bundle, unlike the built one. This
    // difference must not count as a change either.
    Write("CORVANE_PASS_CONFIG.json", *ReadFile(kit::ProjectRoot() / "content/configs/CORVANE_PASS_CONFIG.json"));
    Write("UI_CONFIG_DATA.json", "{}");
    Write("LANGUAGES_CONFIG.json",
          R"({"languages":[{"language":"English","keys":[{"text_id":"strPlay","text_val":"Play"}]}]})");
    Write("levels/1.txt", builtIn("levels/1.txt"));
    EXPECT_THAT(Publish(), testing::ElementsAre("CORVANE_PASS_CONFIG.json" + unchanged, "HELP_CONFIG.json" + unchanged,
                                                "LANGUAGES_CONFIG.json" + unchanged, "UI_CONFIG_DATA.json: changed",
                                                "levels/1.txt" + unchanged));
    // Equal to the built-in document, but not to the "{}" that players have by now, so it is a
    // change.
    Write("UI_CONFIG_DATA.json", builtIn("configs/UI_CONFIG_DATA.json"));
    EXPECT_THAT(Publish(), testing::ElementsAre("UI_CONFIG_DATA.json: changed"));
}

// The settings of the server's address may be lost when it moves to another machine.
TEST_F(PublishingTest, ChangedAddressIsReported) {
    Write("levels/1.txt", "a new level");
    Publish();
    Write("levels/1.txt", "a new level");
    // The level is the same as before, so the one line in the report comes from the address alone.
    EXPECT_THAT(server::ChangeGameData({.publish = folder}, DataFolder::Root() / "services", "game.example.org"),
                testing::ElementsAre(AllOf(HasSubstr("from game.example.org"), HasSubstr("from backend.brisklane"))));
}

// Publishing a document with a few texts keeps the texts that were published before.
TEST_F(PublishingTest, TextsAreMergedOneByOne) {
    const std::string document = "LANGUAGES_CONFIG.json";
    const auto publish = [&](const std::string& id, const std::string& text, const std::string& variant = "default") {
        Write(document, R"({"languages":[{"language":"English","keys":[{"text_id":")" + id + R"(","text_val":")" +
                            text + R"("}]}]})");
        // The number of reported changes, which is 0 if the text was published already.
        return Publish(variant).size();
    };
    // Lists the published texts as "id:replaced=new ". One id can have several entries: the one
    // without a replaced text, and one for each built-in text that it replaces.
    const auto texts = [&](const std::string& variant = "") {
        const Fields published(ParseObject(GetObject(document, variant).Content));
        std::string all;
        for (const Value& text : Object(published.List("languages").at(0)).List("keys"))
            all += Object(text).Text("text_id") + ":" + Object(text).Text("replaces") + "=" +
                   Object(text).Text("text_val") + " ";
        return all;
    };
    publish("strPlay", "Go");
    publish("strHelp", "Tips");
    publish("strPlay", "Off we go");
    // Builds without a text use the first one with its id.
    EXPECT_EQ(texts(), "strHelp:=Tips strHelp:Help=Tips strPlay:=Off we go strPlay:Play=Off we go ");
    EXPECT_EQ(publish("strPlay", "Off we go"), 0);
    publish("strHelp", "Tricks", "B");
    // The variant has its own help text and takes the text that everybody gets for its other id.
    EXPECT_EQ(texts("/B"), "strHelp:=Tricks strHelp:Help=Tricks strPlay:=Off we go strPlay:Play=Off we go ");
    EXPECT_EQ(texts(), "strHelp:=Tips strHelp:Help=Tips strPlay:=Off we go strPlay:Play=Off we go ");

    // A later build contains another text. What it publishes must not change this text for players of earlier builds.
    const std::filesystem::path built = Content::Root(), later = data.folder / "later";
    ReplaceFile(later / "configs" / document,
                R"({"languages":[{"language":"English","keys":[{"text_id":"strPlay","text_val":"Start"}]}]})");
    Content::SetRoot(later);
    // Neither build contains this id, so there is no text to replace and a single entry is enough.
    publish("strHome", "House");
    publish("strPlay", "Begin");
    Content::SetRoot(built);
    // "Off we go" still replaces "Play" for earlier builds, while "Begin" replaces "Start". The
    // entry without a replaced text follows the latest publication and becomes "Begin".
    EXPECT_EQ(texts(),
              "strHelp:=Tips strHelp:Help=Tips strHome:=House "
              "strPlay:=Begin strPlay:Play=Off we go strPlay:Start=Begin ");
}

// Sets of older builds contain all documents, even unchanged ones.
TEST_F(PublishingTest, ChangeListsDocumentsOfAnOlderBuild) {
    const std::filesystem::path gameData = DataFolder::Root() / "services/gamedata";
    // The file named after the variant holds the key of its current set, here "old", and the
    // folder of this name holds the manifest.
    ReplaceFile(gameData / "references/default", "old");
    // Doubled braces become single ones, and the remaining pair receives the hash of the built-in
    // quests. That document equals the built-in one, so dropping it is no change for players,
    // while the help had another key and is reported.
    ReplaceFile(gameData / "sets/old/manifest.json",
                fmt::format(R"({{"game":"brisklane","spec":"1","version":"1","variant":"default","objects":{{
                    "HELP_CONFIG":{{"filename":"HELP_CONFIG.json","key":"another"}},
                    "QUEST_CONFIG":{{"filename":"QUEST_CONFIG.json","key":"{}"}}}}}})",
                            Sha1(Content::Read("configs/QUEST_CONFIG.json").value())));
    Write("UI_CONFIG_DATA.json", "{}");
    EXPECT_THAT(Publish(),
                testing::ElementsAre("UI_CONFIG_DATA.json: changed", "HELP_CONFIG.json: built-in version restored"));
}

// Another web server may serve the files, and run as another user.
TEST_F(PublishingTest, PublishedFilesAreReadableByEverybody) {
    Write("HELP_CONFIG.json", "{}");
    Publish();
    // The iterator also returns folders, which need the permission as well to be listed.
    for (const auto& place : std::filesystem::recursive_directory_iterator(DataFolder::Root() / "services/gamedata"))
        EXPECT_NE(place.status().permissions() & std::filesystem::perms::others_read, std::filesystem::perms::none)
            << place.path();
}

// The game server reads the game's rules from published documents, and must work even if they are damaged.
TEST_F(PublishingTest, UnreadableDocumentIsReplacedByTheBuiltInOne) {
    const std::string document = "MISCELLANEOUS_CONFIG.json";
    Write(document, "{}");
    Publish();
    // The first round damages a document of an intact set, the second one the manifest as well,
    // because the first damage stays.
    for (const std::string& file : {document, std::string("manifest.json")}) {
        ReplaceFile(DataFolder::Root() / "services/gamedata/sets" / Current() / file, "{broken");
        EXPECT_EQ(Get("/v1.0/leaderboard/global/players").Status, 200) << file;
    }
}

// Other builds lack the built-in bundle. A document that was copied from the sources has no address for it, and one
// from a build has the address of the built-in bundle.
TEST_F(PublishingTest, SeasonPassIsPublishedWithItsDocument) {
    const std::string document = "CORVANE_PASS_CONFIG.json";
    const std::string builtIn = Content::Read("configs/" + document).value();
    // The three rounds publish a document without an address, the built-in document, and no
    // document but a changed file of the pass. Publish empties the folder each time, so the last
    // round contains only this file.
    for (const std::string& text :
         {std::string(R"({"DefaultAndroidAssetURL": "", "Duration": 30})"), builtIn, std::string()}) {
        if (!text.empty())
            Write(document, text);
        else
            Write("season_pass/BATTLE_PASS_POPUP.xml", "the next one");
        Publish();
        const std::string address = Object(ParseJson(GetObject(document).Content)).Text("DefaultAndroidAssetURL");
        // Stops the test here, because the next line searches the address for "/files/".
        ASSERT_THAT(address, testing::StartsWith("https://backend.brisklane.example/files/")) << text;
        const Bundles::Files pass = Bundles::Unpack(Get(address.substr(address.find("/files/"))).Content);
        // Only the last round published another popup. The first two must deliver the built-in
        // one, although the bundle gets a new address.
        EXPECT_EQ(pass.at("BATTLE_PASS_POPUP.xml") == "the next one", text.empty());
    }
}

TEST_F(PublishingTest, VariantsAndSecretsAreSeparate) {
    Write("HELP_CONFIG.json", R"({"for":"all"})");
    Publish();
    Write("QUEST_CONFIG.json", R"({"for":"B"})");
    Publish("B");
    const std::string variant = Current("/B");
    // Unknown names and paths that lead out of the folder, plain or encoded, all end in 404. The
    // name of 300 characters is longer than the 255 that Linux file systems usually allow, so an
    // error of the file system must become a 404, too.
    const std::pair<std::string, int> paths[] = {
        {client + "/manifest.json", 200},
        {client + "/B/manifest.json", 200},
        {client + "/C/manifest.json", 404},
        {"/v1.0/brisklane/1.0.0/android/guessed/manifest.json", 403},
        {"/v1.0/brisklane/" + variant + "/..%2F..%2F..%2Fservices.key", 404},
        {"/v1.0/brisklane/../manifest.json", 404},
        {"/v1.0/brisklane/unknown", 404},
        {"/files/" + variant + "/unknown", 404},
        {"/files/" + std::string(300, 'a') + "/unknown", 404},
    };
    for (const auto& [path, status] : paths) EXPECT_EQ(Get(path).Status, status) << path;
    // An experiment changes one document. Its players get all others like everybody else.
    Write("HELP_CONFIG.json", R"({"for":"all, later"})");
    Publish();
    // The variant was published earlier but still gets the later help, because it only stores what
    // differs.
    EXPECT_EQ(GetObject("HELP_CONFIG.json", "/B").Content, R"({"for":"all, later"})");
    EXPECT_EQ(GetObject("QUEST_CONFIG.json", "/B").Status, 200);
    EXPECT_EQ(GetObject("QUEST_CONFIG.json").Status, 404);
    Write("HELP_CONFIG.json", "{broken");
    EXPECT_THROW(Publish(), JsonError);
    // The broken document was refused before anything changed, so players still get the previous
    // set.
    EXPECT_EQ(Get(client + "/manifest.json").Status, 200);
}

TEST_F(PublishingTest, CampaignsReferToExistingImagesAndVideos) {
    const HttpResponse response =
        visitor.Request("POST", "/v1.0/crosspromo/match", R"({"test":false,"language":"en","metrics":{"age":"30"}})");
    const Value::List campaigns = Object(ParseJson(response.Content)).List("campaigns");
    // The loop below would pass without checking anything if the list were empty.
    ASSERT_FALSE(campaigns.empty());
    for (const Value& campaign : campaigns) {
        const std::string source = Object(campaign).Map("creative").Text("source");
        // The first bytes tell the format: "OggS" begins an Ogg file, and the byte 0x89 followed
        // by "PNG" a PNG image.
        const char* kind = source.ends_with(".ogv") ? "OggS" : "\x89PNG";
        EXPECT_TRUE(Get(source.substr(source.find("/media/"))).Content.starts_with(kind)) << source;
    }
}

TEST_F(PublishingTest, CampaignsUseThePlayersLanguage) {
    // The reply has the title directly in "popuploc", although a campaign stores one group of
    // texts for each language. The server chooses the group, and an unknown language gets English.
    const auto textIn = [this](const std::string& language) {
        const HttpResponse response =
            visitor.Request("POST", "/v1.0/crosspromo/match", R"({"test":false,"language":")" + language + R"("})");
        return Object(Object(ParseJson(response.Content)).List("campaigns").front())
            .Map("creative")
            .Map("popuploc")
            .Text("title");
    };
    EXPECT_EQ(textIn("de"), "Laternensteg");
    EXPECT_EQ(textIn("xx"), textIn("en"));
}

TEST_F(PublishingTest, ChildrenGetNoCampaigns) {
    const HttpResponse response = visitor.Request("POST", "/v1.0/crosspromo/match",
                                                  R"({"test":false,"language":"en","metrics":{"coppa":"true"}})");
    // The same request with an age instead of this metric returns campaigns, so the empty list is
    // due to the metric.
    EXPECT_EQ(Object(ParseJson(response.Content)).List("campaigns").size(), 0u);
}

TEST_F(PublishingTest, LocationCheckReturnsTheSimulatedRegion) {
    const std::pair<std::string, std::string> regions[] = {{"", R"({"is_gdpr":false,"is_us":false})"},
                                                           {"DE", R"({"is_gdpr":true,"is_us":false})"},
                                                           {"US", R"({"is_gdpr":false,"is_us":true})"}};
    for (const auto& [region, response] : regions) {
        // The first round sends the command without a region, which stands for a place where
        // neither rule applies.
        services.Execute("region " + region);
        EXPECT_EQ(Get("/location_check").Content, response);
    }
}

TEST_F(PublishingTest, DamagedReportsAreRefused) {
    const std::string chunk = R"({"events":[]})";
    const struct {
        std::string body, digest;
        // The digest is optional. One that fits the body is accepted and one that doesn't is
        // refused. The last body is valid JSON, but a list instead of an object.
        int status;
    } reports[] = {{chunk, "", 200},
                   {chunk, "fCmuSaKW+uMbeo92M2HSTg==", 200},
                   {chunk, "1B2M2Y8AsgTpgAmY7PhCfg==", 400},
                   {"[1,2]", "", 400}};
    for (const auto& report : reports) {
        HttpRequest request{"POST", "https://backend.brisklane.example/v1.0/analytics/send", {}, report.body};
        if (!report.digest.empty()) request.SetHeader("Content-Md5", report.digest);
        EXPECT_EQ(Finish(HttpClient().Send(request)).Status, report.status) << report.body << report.digest;
    }
}
