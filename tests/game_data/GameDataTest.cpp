/*
 * Checks how the game gets its configuration documents: from a published set, from files kept on
 * the device, or from the set built into the package. A publisher on a local server offers sets
 * and can be told to fail. Each start wipes the state in memory but keeps the data folder, so a
 * series of starts acts like a player who opens the app again and again. Most results are read
 * from one number, the highest level, which differs between the sets.
 */
#include <gmock/gmock.h>

#include "engine/core/Content.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/World.h"
#include "foundation/storage/EncryptedCTRStream.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/texts/LanguageManager.h"
#include "game_data/AssetBundleManager.h"
#include "game_data/DefaultPylonBuilder.h"
#include "game_data/GamedataTools.h"
#include "game_data/PylonConfigDataManager.h"
#include "tests/kit/GamedataPublisher.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

using Response = kit::LocalServer::Response;
using Texts = kit::GamedataPublisher::Texts;
using testing::AllOf, testing::EndsWith, testing::HasSubstr, testing::StartsWith;

constexpr const char* documentName = "MISCELLANEOUS_CONFIG";
// The sets differ only in the number of levels. The language document is the same in all of them,
// which matters where requests are counted.
Texts WithLevels(int levels) {
    return {{documentName, "{\"MaxLevels\":" + std::to_string(levels) + "}"},
            {"LANGUAGES_CONFIG",
             R"({"languages":[{"language":"English","keys":[{"text_id":"strPlay","text_val":"Off we go"}]}]})"}};
}

class GameDataTest : public kit::WorldTest {
protected:
    // Starts the game like a new process with the same data, until the documents are loaded.
    void StartGame() {
        KillGame();
        SceneObject::Create("Profile").Add<CustomDataManager>();
        PylonConfigDataManager::Instance().InitializePylonService();
        Finish(PylonConfigDataManager::Instance().BootstrapFromLocalManifest({}));
    }
    // Ends the game without saving anything: objects, requests and singletons go, and preferences
    // are read again from storage. Files in the data folder stay, and unsaved preferences are
    // lost.
    static void KillGame() {
        World::Clear();
        HttpClient::Clear();
        ResetSingletons();
        Preferences::Reload();
    }
    static int MaxLevels() { return Miscellaneous().MaxLevels; }

    kit::GamedataPublisher service;
    // The number in the built-in document, read directly from the package. Tests compare with it
    // to see that the game fell back to the built-in set.
    const int packagedLevels =
        FromJson<MiscellaneousData>(Content::Text("configs/MISCELLANEOUS_CONFIG").value(), JsonRules::FieldNames)
            .MaxLevels;
};

TEST_F(GameDataTest, PublishedSetIsUsedOnlineAndOffline) {
    // Nothing has been stored yet and the service fails, so the built-in documents are all there
    // is.
    service.ReplaceReply("", {.Status = 503});
    StartGame();
    EXPECT_EQ(MaxLevels(), packagedLevels);

    service.RestoreReplies();
    const std::string key = service.Publish(WithLevels(77));
    StartGame();
    EXPECT_EQ(MaxLevels(), 77);
    EXPECT_EQ(LanguageManager::Instance().GetTextFromID("strPlay"), "Off we go");
    // The published set has two documents, and this one is not among them.
    EXPECT_TRUE(LoadedGameConfigurations::Instance().boosterConfig) << "missing documents come from the built-in set";

    // Counting also resets the count, so this call discards the requests of the earlier starts.
    service.CountRequests();
    StartGame();
    EXPECT_EQ(service.CountRequests(), 1) << "the client manifest";
    EXPECT_EQ(PylonConfigDataManager::Instance().gamedataHash, key);

    service.ReplaceReply("", {.Status = 503});
    StartGame();
    EXPECT_EQ(MaxLevels(), 77);
    // Changing the version of the app must not discard the stored set, since the service still
    // fails and nothing could be downloaded again.
    service.WriteSettings(R"("Version":"1.1.0",)");
    StartGame();
    EXPECT_EQ(MaxLevels(), 77) << "after an update of the app";
}

TEST_F(GameDataTest, SetRefersToABundleOfLevels) {
    const std::string bundle = Bundles::Pack({{"1.txt", "another first level"}});
    service.Put("/levels", bundle);
    // The published document carries the address, checksum and version of the bundle, so the
    // bundle manager needs no settings from the test.
    service.Publish({{"LEVEL_ASSET_BUNDLE_INFO_CONFIG",
                      fmt::format(R"({{"AndroidLevelAssetBundleURL":"{}/levels","AndroidLevelAssetBundleCRC":"{}",)"
                                  R"("AndroidLevelAssetBundleVersion":"2"}})",
                                  service.Address(), Bundles::Checksum(bundle))}});
    StartGame();
    Finish(AssetBundleManager::Instance().LoadLevelAssetBundle());
    EXPECT_EQ(LocalDataManager::Instance().GetLevelTextAsset(1, true), "another first level");
}

TEST_F(GameDataTest, BrokenUpdateIsNeverUsed) {
    service.Publish(WithLevels(77));
    StartGame();
    const std::string key = service.Publish(WithLevels(88));
    const std::string document = std::string(documentName) + ".json";
    // A well-formed document with 99 levels that belongs to no published set. It stands for
    // content that can be read but is not what the manifest asks for.
    const Texts other = WithLevels(99);

    // Keep the order of the requests, because downloaded files stay on the device.
    const std::pair<std::string, Response> faults[] = {
        {"client-secret/manifest.json", {.Body = "{\"secret\":\"client-secret"}},
        {"client-secret/manifest.json", {.Body = "{\"secret\":\"client-secret\"}"}},
        {"client-secret/manifest.json", {.Body = "null"}},
        {"client-secret/manifest.json", {.Status = 403}},
        {"client-secret/manifest.json", {.Cut = true}},
        {key + "/manifest.json", {.Body = R"({"game":"garden","version":"7","objects":{}})"}},
        {key + "/manifest.json", {.Body = "<html>"}},
        {document, {.Body = "{\"MaxLevels\":8"}},
        {document, {.Body = other.at(documentName)}},
        {document, {.Body = WithLevels(88).at("LANGUAGES_CONFIG")}},
        {document, {.Status = 404}},
        {document, {.Status = 500}},
        {document, {.Cut = true}},
    };
    // Each fault hits one step of the update from 77 to 88. A start with a fault must keep the
    // complete set of 77 levels and never mix in a part of the new one.
    for (const auto& [ending, response] : faults) {
        service.ReplaceReply(ending, response);
        StartGame();
        EXPECT_EQ(MaxLevels(), 77) << ending << " " << response.Status << " " << response.Body;
        service.RestoreReplies();
    }
    // The failed replies must not bring the secret into the log.
    EXPECT_FALSE(log.Has(kit::GamedataPublisher::secret));

    // With the normal replies back, the failed attempts must not stand in the way of the update.
    StartGame();
    EXPECT_EQ(MaxLevels(), 88);
}

TEST_F(GameDataTest, InterruptedUpdateContinuesAtTheNextStart) {
    service.Publish(WithLevels(77));
    StartGame();
    service.Publish(WithLevels(88));
    service.ReplaceReply(std::string(documentName) + ".json", {.Silent = true});
    // The start is written out here because StartGame waits for the end of the update, which can't
    // come while one reply is missing.
    KillGame();
    PylonConfigDataManager::Instance().InitializePylonService();
    service.CountRequests();
    const Task<> updating = PylonConfigDataManager::Instance().BootstrapFromLocalManifest({});
    // The document without a reply is requested last.
    for (int requests = 0; requests < 3 && !updating.IsDone(); requests += service.CountRequests()) {
        MainQueue::WaitForOutsideWork(std::chrono::milliseconds(10));
        // Very short frames let hardly any game time pass, so the open request is not given up
        // meanwhile.
        RunFrame(0.001);
    }
    ASSERT_FALSE(updating.IsDone());
    KillGame();

    service.ReplaceReply("", {.Status = 503});
    // The new set is incomplete and the service fails, so the old one has to be used.
    StartGame();
    EXPECT_EQ(MaxLevels(), 77);
    service.RestoreReplies();
    service.CountRequests();
    StartGame();
    EXPECT_EQ(MaxLevels(), 88);
    EXPECT_EQ(service.CountRequests(), 2) << "the client manifest and the missing document";
}

TEST_F(GameDataTest, DamagedFilesAreRepairedByTheNextStart) {
    service.Publish(WithLevels(77));
    StartGame();
    // The paths are collected first, because the starts below write into the same folders.
    std::vector<std::filesystem::path> stored;
    for (const auto& file : std::filesystem::recursive_directory_iterator(data.folder / "pylon"))
        if (file.is_regular_file()) stored.push_back(file.path());
    ASSERT_EQ(stored.size(), 6u);

    for (const std::filesystem::path& file : stored) {
        const std::string whole = ReadFile(file).value();
        // Half a file, an empty file, and valid JSON of the wrong shape.
        for (const std::string& damaged : {whole.substr(0, whole.size() / 2), std::string(), std::string("[7]")}) {
            ReplaceFile(file, damaged);
            StartGame();
            // The first start with a damaged file may fall back to the built-in set, but the
            // second must have the published one again.
            EXPECT_THAT(MaxLevels(), testing::AnyOf(77, packagedLevels)) << file;
            StartGame();
            EXPECT_EQ(MaxLevels(), 77) << file << " held " << damaged;
        }
    }
}

TEST_F(GameDataTest, ExperimentGetsItsOwnDocuments) {
    service.Publish(WithLevels(77));
    service.Publish(WithLevels(88), "harder");
    const auto playedWith = [this](const std::string& variant) {
        Preferences::SetText("experiment", "levels");
        Preferences::SetText("variant", variant);
        // StartGame reads the preferences again from storage, so unsaved values would be lost.
        Preferences::Save();
        StartGame();
        return PylonConfigDataManager::Instance().pylonService->ExperimentLoaded().value();
    };
    EXPECT_EQ(playedWith("harder"), (ClientExperiment{"levels", "harder"}));
    EXPECT_EQ(MaxLevels(), 88);
    // Nothing is published for this variant, so the player gets the default documents and is also
    // reported as "default".
    EXPECT_EQ(playedWith("forgotten"), (ClientExperiment{"levels", "default"}));
    EXPECT_EQ(MaxLevels(), 77);
}

TEST_F(GameDataTest, TestersCanChooseASetByReference) {
    // A reference is a small file that holds the key of a set. The set of 77 levels is published
    // afterwards, so 88 can be reached only by the reference.
    service.Put("/v1.0/garden/next", service.Publish(WithLevels(88)));
    service.Put("/v1.0/garden/nonsense", "no key");
    service.Publish(WithLevels(77));
    const auto chosen = data.folder / "pylon/configuration/override";

    ReplaceFile(chosen, R"({"reference":"next","branch":"main"})");
    StartGame();
    EXPECT_EQ(MaxLevels(), 88);
    ReplaceFile(chosen, R"({"reference":"nonsense"})");
    StartGame();
    // A chosen reference that leads to no valid key gives the built-in set and not the published
    // one, so a tester notices the mistake.
    EXPECT_EQ(MaxLevels(), packagedLevels);
    EXPECT_TRUE(log.Has("Failed resolving gamedata reference: nonsense, invalid hash: no key"));

    // The override file still names "nonsense", so this shows that the reference in the settings
    // takes precedence.
    service.WriteSettings(R"("ForcedGamedataReference":"next",)");
    StartGame();
    EXPECT_EQ(MaxLevels(), 88);
}

TEST_F(GameDataTest, ToolsShowADocumentAndItsOrigin) {
    service.Publish(WithLevels(77));
    StartGame();
    // Published after the start, so the game still uses 77 while the service already offers 88.
    // The tools must tell the two apart.
    const std::string key = service.Publish(WithLevels(88));
    const auto describe = [this](const std::string& place) {
        return Finish(GamedataTools::DescribeDocument(documentName + place));
    };
    service.CountRequests();
    EXPECT_THAT(describe(""), AllOf(StartsWith("Pinned "), EndsWith(" default/default\n{\"MaxLevels\":77}")));
    EXPECT_THAT(describe(" packaged"), AllOf(StartsWith("Static "), HasSubstr(fmt::format("{}", packagedLevels))));
    // Neither the set in use nor the built-in one needs the service.
    EXPECT_EQ(service.CountRequests(), 0);
    EXPECT_EQ(describe(" published"), "Pinned " + key + " default/default\n{\"MaxLevels\":88}");
    EXPECT_THAT(Finish(GamedataTools::DescribeSet()), EndsWith("LANGUAGES_CONFIG\nMISCELLANEOUS_CONFIG\n"));
    EXPECT_THROW(Finish(GamedataTools::DescribeDocument("NOTHING")), ValidationException);

    std::vector<std::string> folders;
    for (const auto& entry : std::filesystem::directory_iterator(data.folder))
        if (entry.is_directory()) folders.push_back(entry.path().filename());
    // A folder whose name has 36 characters counts as a temporary one here.
    EXPECT_THAT(folders, testing::Not(testing::Contains(testing::SizeIs(36))))
        << "tools must delete their temporary folders";
    // Looking at the published set must not keep the next start from updating to it.
    StartGame();
    EXPECT_EQ(MaxLevels(), 88);
}

TEST_F(GameDataTest, LocalManifestDefinesTheNextSet) {
    service.Publish(WithLevels(77));
    StartGame();
    service.ReplaceReply("", {.Status = 503});
    KillGame();
    PylonConfigDataManager::Instance().InitializePylonService();
    DefaultPylonService& pylon = *PylonConfigDataManager::Instance().pylonService;
    // Staging needs a manifest. The service can't deliver one, so staging fails until the local
    // one is loaded, and then works without the service because the set is already stored.
    EXPECT_THROW(Finish(pylon.StageGamedataUpdate({})), PylonException);
    pylon.LoadManifest();
    Finish(pylon.StageGamedataUpdate({}));
}

TEST(Manifests, MayContainAnythingInUnusedMembers) {
    const std::string client = R"("game":"g","secret":"s","version":"1","platform":"p","lifecycle":"qa")";
    // Members that the game doesn't use may have any type or be unknown, so a change on the side
    // of the service can't break the reading of a manifest.
    for (const char* more : {"", R"(,"addressables":[{"buildIdentifier":"b"}],"services":{"a":"b"},"metadata":{})",
                             R"(,"addressables":"none","services":[7],"metadata":null,"adressables":{})"})
        EXPECT_NO_THROW(Validated::Read<ClientManifest>("{" + client + more + "}")) << more;
    for (const char* spec : {"\"2\"", "2", "null", "{}"})
        EXPECT_NO_THROW(
            Validated::Read<GamedataManifest>(fmt::format(R"({{"game":"g","version":"1","spec":{}}})", spec)))
            << spec;
}

TEST_F(GameDataTest, BuilderThrowsWithoutSettingsOrRequester) {
    const DefaultPylonSettings settings;
    const auto build = [](const DefaultPylonSettings* given, std::shared_ptr<IHttpRequester> requester) {
        DefaultPylonBuilder::FromSettings(given, Log(), std::move(requester), {}, GamedataSources::All,
                                          GamedataStorage::Persistent);
    };
    // The other argument is valid in each call, so the exception comes from the missing one.
    EXPECT_THROW(build(nullptr, std::make_shared<HttpRequester>(Log(), HttpRequester::Configuration())),
                 ArgumentException);
    EXPECT_THROW(build(&settings, nullptr), ArgumentException);
}

TEST_F(GameDataTest, ObjectsCanBeStoredEncrypted) {
    service.Publish(WithLevels(77));
    service.WriteSettings(R"("UseEncryption":true,)");
    StartGame();
    // The second start has to read back what the first one stored encrypted, as the service no
    // longer delivers anything.
    service.ReplaceReply("", {.Status = 503});
    StartGame();
    EXPECT_EQ(MaxLevels(), 77);
    // The published language document contains "strPlay", so finding it in a stored object would
    // mean that the object was written as plain text.
    for (const auto& file : std::filesystem::directory_iterator(data.folder / "pylon/enc/gamedata/objects"))
        EXPECT_THAT(ReadFile(file.path()).value(), testing::Not(testing::HasSubstr("strPlay")));
}

TEST_F(GameDataTest, BuiltInSetIsCompleteEvenIfEncrypted) {
    // Number of documents in the built-in set, and so the number of messages that a start from it
    // writes to the log.
    constexpr int documents = 21;
    service.ReplaceReply("", {.Status = 503});
    StartGame();
    EXPECT_EQ(log.Count(" loaded from gameData"), documents);

    // Works on a copy, because the files are encrypted in place. The copy is made before the root
    // changes, while Content::Root still gives the real package.
    for (const char* folder : {"configs", "pylon"}) {
        std::filesystem::create_directories(data.folder / "package" / folder);
        std::filesystem::copy(Content::Root() / folder, data.folder / "package" / folder,
                              std::filesystem::copy_options::recursive);
    }
    Content::SetRoot(data.folder / "package");
    for (const auto& file : std::filesystem::directory_iterator(data.folder / "package/pylon/gamedata")) {
        // The writer is a temporary that ends with its statement, before the encrypted text is
        // taken from the stream.
        std::stringstream encrypted;
        *EncryptedCTRStream::WriteStream(encrypted) << ReadFile(file.path()).value();
        ReplaceFile(file.path(), encrypted.str());
    }
    service.WriteSettings(R"("EncryptStreamingAssets":true,)");
    StartGame();
    // The log still holds the messages of the first start, so the total doubles if the encrypted
    // set is complete too.
    EXPECT_EQ(log.Count(" loaded from gameData"), 2 * documents);
}

}  // namespace
}  // namespace brisklane
