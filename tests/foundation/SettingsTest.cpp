/*
 * Checks how settings are put together from defaults, built-in files and the player's data folder,
 * and how log channels, content files and singletons behave. The fixture points the content root
 * into the test's own data folder, so both layers of settings are ordinary files there. Tests
 * write them first and then fetch, because a type is read once and kept until a fetch asks for a
 * fresh read.
 */
#include <fstream>

#include "engine/core/Content.h"
#include "engine/core/Records.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "engine/scene/SceneSingleton.h"
#include "foundation/AssetReader.h"
#include "foundation/Settings.h"
#include "foundation/logging/LogChannels.h"
#include "foundation/storage/Convert.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

// The id is the name of the settings file without its .json ending.
struct ProjectSettings {
    static constexpr const char* settingsId = "test.project";
    std::string BaseURL = "https://default";
    std::map<std::string, int> SampledEvents;
    bool DebugEnabled = true;
};
// Fields are visible by name only through this list, so a new field has to be added here as well.
BOOST_DESCRIBE_STRUCT(ProjectSettings, (), (BaseURL, SampledEvents, DebugEnabled))

struct Rain {
    static constexpr const char* settingsId = "";
    int Drops = 1;
};
BOOST_DESCRIBE_STRUCT(Rain, (), (Drops))
struct Snow {
    static constexpr const char* settingsId = "";
    std::string Flakes;
};
BOOST_DESCRIBE_STRUCT(Snow, (), (Flakes))

class SettingsTest : public kit::WorldTest {
protected:
    // Must happen before the first fetch, so that built-in settings come from the test's folder.
    SettingsTest() { Content::SetRoot(data.folder / "content"); }
    void WriteBuiltIn(const std::string& id, std::string_view text) {
        ReplaceFile(data.folder / "content/settings" / (id + ".json"), text);
    }
    void WriteOwn(const std::string& id, std::string_view text) {
        ReplaceFile(data.folder / "settings" / (id + ".json"), text);
    }
};

}  // namespace

TEST_F(SettingsTest, FilesOverrideDefaultsAndTheDataFolderWins) {
    EXPECT_EQ(Settings::Fetch<ProjectSettings>()->BaseURL, "https://default");
    EXPECT_TRUE(Settings::Fetch<ProjectSettings>()->DebugEnabled);

    WriteBuiltIn("test.project", R"({"BaseURL":"https://built-in","DebugEnabled":true})");
    // Read after the built-in file. The null leaves the built-in BaseURL in place, but the missing
    // DebugEnabled turns to false although both the default and the built-in file say true.
    WriteOwn("test.project", R"({"SampledEvents":{"a":5},"BaseURL":null})");
    EXPECT_EQ(Settings::Fetch<ProjectSettings>()->BaseURL, "https://default") << "read once";
    // Values already handed out don't change: a fresh read makes a new object, and this one keeps
    // the default address.
    const auto old = Settings::Fetch<ProjectSettings>();
    const auto settings = Settings::Fetch<ProjectSettings>(true);
    EXPECT_EQ(settings->BaseURL, "https://built-in");
    EXPECT_EQ(settings->SampledEvents.at("a"), 5);
    EXPECT_FALSE(settings->DebugEnabled) << "missing in the last file";
    EXPECT_EQ(old->BaseURL, "https://default");
}

TEST_F(SettingsTest, BrokenFilesAreLoggedAndIgnored) {
    WriteBuiltIn("test.project", "{");
    WriteOwn("test.project", R"({"BaseURL":"https://own"})");
    EXPECT_EQ(Settings::Fetch<ProjectSettings>()->BaseURL, "https://own");
    EXPECT_TRUE(log.Has("JsonError: "));
    WriteBuiltIn("test.project", R"({"BaseURL":"https://built-in"})");
    // One value of the wrong type discards the whole file, so BaseURL doesn't become "x" either.
    WriteOwn("test.project", R"({"BaseURL":"x","DebugEnabled":7})");
    EXPECT_EQ(Settings::Fetch<ProjectSettings>(true)->BaseURL, "https://built-in");
    EXPECT_EQ(log.Count("SettingsReader: DebugEnabled"), 1);

    // The first text breaks off inside a string and the second has the wrong type. Neither message
    // may quote the file's content.
    for (const char* broken : {R"({"BaseURL":"a secret)", R"({"DebugEnabled":"a secret"})"}) {
        WriteOwn("test.project", broken);
        Settings::Fetch<ProjectSettings>(true);
    }
    EXPECT_EQ(log.Count("SettingsReader: "), 3);
    EXPECT_FALSE(log.Has("a secret"));
}

TEST_F(SettingsTest, MisspeltKeysAreReported) {
    // Names are compared with their case. The key "any" belongs to a map and may be anything, and
    // a null still counts as a known field, so just one key is reported.
    WriteOwn("test.project", R"({"BaseUrl":"https://own","SampledEvents":{"any":5},"DebugEnabled":null})");
    Settings::Fetch<ProjectSettings>();
    EXPECT_TRUE(log.Has("settings/test.project.json: the game doesn't know \"BaseUrl\"; there are BaseURL, "));
    EXPECT_EQ(log.Count("doesn't know"), 1);
    // Otherwise the game would play on a server of its own, without a word.
    WriteOwn("engine.network", R"({"Host":{"*.brisklane.example":"127.0.0.1:8480"}})");
    EXPECT_FALSE(HostOverride::Find("https://backend.brisklane.example"));
    EXPECT_TRUE(log.Has("settings/engine.network.json: the game doesn't know \"Host\""));
}

TEST_F(SettingsTest, TypeWithoutAnIdUsesItsName) {
    // The files carry the names of the types, one in each layer.
    WriteBuiltIn("Rain", R"({"Drops":7})");
    WriteOwn("Snow", R"({"Flakes":"many"})");
    EXPECT_EQ(Settings::Fetch<Rain>()->Drops, 7);
    EXPECT_EQ(Settings::Fetch<Snow>()->Flakes, "many");
}

TEST_F(SettingsTest, LogChannelsTakeTheirLevelFromSettings) {
    WriteBuiltIn("quvo.logging.channels", R"({"Levels":{"auth":1,"ads":"Warning"}})");
    // Levels are merged by channel: "auth" keeps its 1 from the built-in file and "ads" changes to
    // 0. A level may be a number or a name.
    WriteOwn("quvo.logging.channels", R"({"Levels":{"ads":0}})");
    const auto auth = LogChannels::Console("auth", LogLevel::All);
    // The second call finds the existing channel, so the level it passes has no effect.
    EXPECT_EQ(LogChannels::Console("auth", LogLevel(7)), auth);
    const auto second = std::make_shared<LogChannelConsole>("auth", LogLevel::All);
    EXPECT_EQ(LogChannels::Register(second), second);
    // A channel that is registered ready-made keeps its own level, whatever the settings say.
    EXPECT_EQ(second->Level(), LogLevel::All);

    const Log logger(auth);
    // Level 1 drops warnings but lets errors through.
    logger.Warning("unheard");
    logger.ErrorFormat("{0} of {1}", 1, true);
    // Level 0 silences even exceptions.
    Log(LogChannels::Console("ads", LogLevel(7))).Exception(std::make_exception_ptr(Exception("unheard")));
    // No file mentions "boot", so the level given here applies.
    Log(LogChannels::Console("boot", LogLevel(7))).Info("heard");
    Log().Error("unheard");
    EXPECT_TRUE(log.Has("auth: 1 of True"));
    EXPECT_TRUE(log.Has("boot: heard"));
    EXPECT_FALSE(log.Has("unheard"));
    EXPECT_EQ(Log::Null().Channel().Name(), "null");
}

TEST_F(SettingsTest, ContentFilesAreReadBelowTheirRoot) {
    // The text starts with a UTF-8 byte order mark, which ReadString removes and ReadStream passes
    // on.
    WriteBuiltIn("a", "\xEF\xBB\xBFtext");
    const AssetReader reader = AssetReader::MakeScoped("settings");
    EXPECT_TRUE(reader.FileExists("a.json"));
    EXPECT_EQ(reader.ReadString("a.json"), "text");
    EXPECT_EQ(Convert::ToBytes(*reader.ReadStream("a.json")), "\xEF\xBB\xBFtext");
    EXPECT_EQ(AssetReader("").ReadString("settings/a.json"), "text");
    // A leading slash starts at the content root and ignores the reader's scope.
    EXPECT_EQ(AssetReader("other").ReadString("/settings/a.json"), "text");
    // The path climbs out of the content root and isn't held back at it, so it doesn't end at the
    // existing file.
    EXPECT_FALSE(reader.FileExists("../../settings/a.json"));
    EXPECT_THROW(reader.ReadStream("b.json"), FileNotFoundException);
    EXPECT_THROW(reader.ReadString("b/a.json"), DirectoryNotFoundException);
    EXPECT_EQ(AssetReader("x/").ScopeTo("client").PathTo("y"), "x/client/y");
    EXPECT_EQ(AssetReader("x").ScopeTo("/client").PathTo(""), "/client");
}

namespace {

struct Service : Singleton<Service> {
    int initialised = 0;
    Service* seenInside = nullptr;
    void Initialize() override {
        ++initialised;
        // Asking for the instance here must return this object and not create another, so it has
        // to be known before Initialize runs.
        seenInside = &Instance();
    }
};

struct Bridge : SceneSingleton<Bridge, Duplicate::DestroyNewComponent> {
    int initialised = 0;
    void Initialize() override { ++initialised; }
};

}  // namespace

using SingletonTest = kit::WorldTest;

TEST_F(SingletonTest, SingletonIsCreatedOnceUntilItIsReset) {
    Service& first = Service::Instance();
    EXPECT_EQ(&Service::Instance(), &first);
    EXPECT_EQ(first.seenInside, &first);
    EXPECT_EQ(first.initialised, 1);
    Service::Reset();
    // The test compares with the first object and reads it after the reset, so it relies on Reset
    // leaving that object in memory.
    EXPECT_NE(&Service::Instance(), &first);
    EXPECT_EQ(first.initialised, 1);
}

TEST_F(SingletonTest, FirstComponentStaysUntilItIsDestroyed) {
    EXPECT_FALSE(Bridge::Instance());
    SceneObject& holder = SceneObject::Create("first");
    Bridge& first = holder.Add<Bridge>();
    SceneObject& other = SceneObject::Create("second");
    // The newcomer is destroyed while it is being added, hence the weak reference. Only the
    // component goes; its object stays and can take a new one later.
    const WeakRef<Bridge> second(&other.Add<Bridge>());
    EXPECT_FALSE(second);
    EXPECT_TRUE(other.Exists());
    EXPECT_EQ(Bridge::Instance().Get(), &first);
    EXPECT_EQ(first.initialised, 1);

    // Frees the place, so the next component added becomes the instance.
    holder.Destroy();
    EXPECT_FALSE(Bridge::Instance());
    Bridge& third = other.Add<Bridge>();
    EXPECT_EQ(Bridge::Instance().Get(), &third);
}
