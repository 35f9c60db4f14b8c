/*
 * Checks what the services hand out to the game over HTTP: published game data, campaigns, the
 * region answer and the verdict on reports. Publishing tests follow the key that Publish returns
 * through the manifests down to documents and bundles. A document has to be written before the
 * Publish call that should carry it, and it stays in the folder for later calls. The fixture is
 * built anew for each test, with its own services and a visitor to ask them.
 */
#include <fstream>
#include <gmock/gmock.h>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/data/Bundles.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "services/frame/Fields.h"
#include "tests/kit/MakersServices.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::PlainPlayer;
using services::Fields;

namespace {

constexpr const char* client = "/v1.0/brisklane/1.0.0/android/3f9c1b7e5a2d4086";

// A value that is no map, such as a JSON null or list, becomes an empty set of fields, so a broken
// answer fails an expectation instead of dereferencing null.
Fields Object(const Value& value) { return Fields(value.As<Value::Map>() ? *value.As<Value::Map>() : Value::Map()); }

// Members are built in the order of their declaration and destroyed in reverse, so the services
// run before the visitor exists and outlive it.
class PublishingTest : public kit::WorldTest {
protected:
    // Names may hold folders, as in levels/1.txt. The stream is a temporary that closes at the end
    // of its statement, so the text is in the file before Publish reads it.
    void Write(const std::string& name, const std::string& text) const {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << text;
    }
    // Returns the key of the set. The folder is made here too, because some tests publish without
    // writing anything.
    std::string Publish(const std::string& variant = "default") const {
        std::filesystem::create_directories(folder);
        return services::PublishGameData(folder, DataFolder::Root() / "services", variant, "backend.brisklane.example");
    }
    HttpResponse Get(const std::string& path) const { return visitor.Ask("GET", path); }

    const std::filesystem::path folder = data.folder / "new";
    kit::MakersServices services;
    const PlainPlayer visitor;
};

}  // namespace

TEST_F(PublishingTest, GameDataIsFoundByItsContent) {
    const std::string manifestPath = std::string(client) + "/manifest.json";
    // The test has published nothing yet, so this is the set that the services offer on their own.
    // Its key has to be the SHA-1 of its manifest as well.
    const std::string packaged = Object(ParseJson(Get(manifestPath).Content)).Text("gamedata");
    EXPECT_EQ(Sha1(Get("/v1.0/brisklane/" + packaged + "/manifest.json").Content), packaged);
    EXPECT_EQ(Get("/v1.0/brisklane/" + packaged + "/HELP_CONFIG.json").Status, 200);
    Write("HELP_CONFIG.json", R"({"new":"help"})");
    Write("levels/1.txt", "a new level");
    const std::string key = Publish();

    const Fields manifest = Object(ParseJson(Get(manifestPath).Content));
    EXPECT_EQ(manifest.Text("gamedata"), key);
    EXPECT_EQ(manifest.Text("lifecycle"), "production");
    EXPECT_EQ(Get("/v1.0/brisklane/default").Content, key);
    const std::string set = Get("/v1.0/brisklane/" + key + "/manifest.json").Content;
    EXPECT_EQ(Sha1(set), key);
    const Fields objects = Object(ParseJson(set)).Map("objects");
    // The rule holds one step further down: each file's SHA-1 is the key listed for it. An empty
    // list would pass here, but the check for MISCELLANEOUS_CONFIG below rules that out.
    for (const auto& [name, object] : objects.All())
        EXPECT_EQ(Sha1(Get("/v1.0/brisklane/" + key + "/" + Object(object).Text("filename")).Content),
                  Object(object).Text("key"))
            << name;
    EXPECT_EQ(Get("/v1.0/brisklane/" + key + "/HELP_CONFIG.json").Content, R"({"new":"help"})");
    EXPECT_TRUE(objects.Has("MISCELLANEOUS_CONFIG"));  // as the game was built with it

    const Fields levels =
        Object(ParseJson(Get("/v1.0/brisklane/" + key + "/LEVEL_ASSET_BUNDLE_INFO_CONFIG.json").Content));
    const auto loading =
        Bundles::Load(levels.Text("AndroidLevelAssetBundleURL"),
                      static_cast<std::uint32_t>(std::stoul(levels.Text("AndroidLevelAssetBundleVersion"))),
                      static_cast<std::uint32_t>(std::stoul(levels.Text("AndroidLevelAssetBundleCRC"))));
    const Ref<Bundle> bundle = Finish(loading);
    EXPECT_EQ(bundle->Text("1"), "a new level");
    // Level 2 was never written to the folder, so finding it shows that one changed level doesn't
    // push out the others.
    EXPECT_TRUE(bundle->Text("2"));
}

// The game reads them from the bundle of the levels only.
TEST_F(PublishingTest, ChangedLessonsTravelWithTheLevels) {
    const std::string bundles = "/LEVEL_ASSET_BUNDLE_INFO_CONFIG.json";
    const std::string before = Get("/v1.0/brisklane/" + Publish() + bundles).Content;
    Write("APFTUE_SCRIPT_CONFIG.json", R"({"MaxLevels":7})");
    EXPECT_NE(Get("/v1.0/brisklane/" + Publish() + bundles).Content, before);
}

// The services follow the game's rules, and answer whatever lies there.
TEST_F(PublishingTest, AStoredDocumentThatCannotBeReadGivesWayToTheBuiltInOne) {
    const std::string set = "services/gamedata/sets/" + Publish();
    // This is valid JSON but no map, and it goes straight into the stored set, past Publish.
    ReplaceFile(DataFolder::Root() / set / "MISCELLANEOUS_CONFIG.json", "null");
    EXPECT_EQ(Get("/v1.0/leaderboard/global/players").Status, 200);
}

// Games of other builds don't have it, and a document that was copied from the sources names none.
TEST_F(PublishingTest, TheSeasonPassTravelsWithEverySet) {
    const std::string document = "CORVANE_PASS_CONFIG.json";
    // The empty text means that no document is written. It must come first, since the file of the
    // other round stays in the folder.
    for (const char* text : {"", R"({"DefaultAndroidAssetURL": "", "Duration": 30})"}) {
        if (*text) Write(document, text);
        const std::string published = Get("/v1.0/brisklane/" + Publish() + "/" + document).Content;
        const std::string address = Object(ParseJson(published)).Text("DefaultAndroidAssetURL");
        // Stops the test on a wrong address, because substr below would throw if /files/ were not
        // found.
        ASSERT_THAT(address, testing::StartsWith("https://backend.brisklane.example/files/")) << text;
        const Bundles::Files pass = Bundles::Unpack(Get(address.substr(address.find("/files/"))).Content);
        EXPECT_TRUE(pass.contains("BATTLE_PASS_POPUP.xml")) << text;
    }
}

TEST_F(PublishingTest, VariantsAndSecretsAreKeptApart) {
    Publish();
    const std::string variant = Publish("B");
    // Three steps up from a set's folder in services/gamedata/sets lead to the services folder, so
    // the path with encoded slashes names a file outside the set and has to give 404. A variant
    // that was never published gives 404 too, a guessed last part of the client path 403.
    const std::pair<std::string, int> paths[] = {
        {std::string(client) + "/manifest.json", 200},
        {std::string(client) + "/B/manifest.json", 200},
        {std::string(client) + "/C/manifest.json", 404},
        {"/v1.0/brisklane/1.0.0/android/guessed/manifest.json", 403},
        {"/v1.0/brisklane/" + variant + "/..%2F..%2F..%2Fservices.key", 404},
        {"/v1.0/brisklane/../manifest.json", 404},
        {"/v1.0/brisklane/unknown", 404},
        {"/files/" + variant + "/unknown", 404},
    };
    for (const auto& [path, status] : paths) EXPECT_EQ(Get(path).Status, status) << path;
    EXPECT_EQ(Object(ParseJson(Get(std::string(client) + "/B/manifest.json").Content)).Text("gamedata"), variant);
    Write("HELP_CONFIG.json", "{broken");
    // A document that doesn't parse ends the publishing with an exception, and a manifest is still
    // served afterwards.
    EXPECT_THROW(Publish(), JsonError);
    EXPECT_EQ(Get(std::string(client) + "/manifest.json").Status, 200);
}

TEST_F(PublishingTest, CampaignsNamePicturesAndFilmsThatAreThere) {
    const HttpResponse answer =
        visitor.Ask("POST", "/v1.0/crosspromo/match", R"({"test":false,"language":"en","metrics":{"age":"30"}})");
    const Value::List campaigns = Object(ParseJson(answer.Content)).List("campaigns");
    ASSERT_FALSE(campaigns.empty());
    for (const Value& campaign : campaigns) {
        const std::string source = Object(campaign).Map("creative").Text("source");
        // Ogg files open with OggS, PNG files with the byte 0x89 and then PNG. The escape ends
        // before the P because that is no hexadecimal digit.
        const char* kind = source.ends_with(".ogv") ? "OggS" : "\x89PNG";
        EXPECT_TRUE(Get(source.substr(source.find("/media/"))).Content.starts_with(kind)) << source;
    }
}

TEST_F(PublishingTest, CampaignsSpeakThePlayersLanguage) {
    const auto saidIn = [this](const std::string& language) {
        const HttpResponse answer =
            visitor.Ask("POST", "/v1.0/crosspromo/match", R"({"test":false,"language":")" + language + R"("})");
        return Object(Object(ParseJson(answer.Content)).List("campaigns").front())
            .Map("creative")
            .Map("popuploc")
            .Text("bottom");
    };
    EXPECT_EQ(saidIn("de"), "Von den Machern deines Gartens");
    EXPECT_EQ(saidIn("xx"), saidIn("en"));
}

TEST_F(PublishingTest, TellsTheRegionThatItWasTold) {
    const std::pair<std::string, std::string> regions[] = {{"", R"({"is_gdpr":false,"is_us":false})"},
                                                           {"DE", R"({"is_gdpr":true,"is_us":false})"},
                                                           {"US", R"({"is_gdpr":false,"is_us":true})"}};
    // The answer is compared as text, so the order of the fields and the spacing count too.
    for (const auto& [region, answer] : regions) {
        services.Obey("region " + region);
        EXPECT_EQ(Get("/location_check").Content, answer);
    }
}

TEST_F(PublishingTest, ReportsAreTakenUnlessTheyCameDamaged) {
    const std::string chunk = R"({"events":[]})";
    // The second and third reports share a body, and only the digest tells them apart: 200 if it
    // fits, 400 if not. The last is valid JSON without a digest, but a list instead of an object.
    const struct {
        std::string body, digest;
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
