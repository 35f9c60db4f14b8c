/*
 * Checks how build settings are found by their IDs, how environments are loaded from JSON files,
 * and how classes are registered and looked up by module. The environment test writes its own
 * files into a temporary content folder, and follows one handler from a failed load to a
 * successful one. The registry tests use small local types, whose registrations are shared within
 * the process.
 */
#include <gmock/gmock.h>

#include "engine/core/Content.h"
#include "engine/data/Files.h"
#include "foundation/build/DerivedTypes.h"
#include "foundation/build/EnvironmentHandler.h"
#include "foundation/logging/LogChannels.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using testing::ElementsAre;

TEST(BuildOptions, OptionsAreFoundByIdInAnyCase) {
    EXPECT_EQ(OptionFromId<CompressionType>("lz4"), CompressionType::LZ4);
    // An unknown ID gives the default option instead of an exception.
    EXPECT_EQ(OptionFromId<CompressionType>("zip"), CompressionType::Default);
}

namespace {

class EnvironmentsTest : public kit::WorldTest {
protected:
    // The handler is a member, so it is constructed before this body runs. The root has to be set
    // before the environments are loaded.
    EnvironmentsTest() { Content::SetRoot(data.folder / "content"); }
    void Write(const std::string& name, const std::string& text) {
        ReplaceFile(data.folder / "content/environments" / name, text);
    }
    EnvironmentHandler handler{Log(std::make_shared<LogChannelConsole>("build", LogLevel::All)),
                               std::make_shared<AssetReader>("")};
};

}  // namespace

TEST_F(EnvironmentsTest, EnvironmentsAreLoadedOnceForAllCallers) {
    std::vector<std::string> loadedIds;
    // Asks for both environments with callbacks, once before loading and once after it.
    const auto request = [&] {
        handler.RequestBuildEnvironment([&](const BuildEnvironment& build) { loadedIds.push_back(build.id); });
        handler.RequestClientEnvironment(
            [&](const auto& client) { loadedIds.push_back(client ? client->id : "none"); });
    };
    request();
    // There are no files yet, so loading fails. The callbacks from above must survive this,
    // because they are expected to run after the next attempt.
    EXPECT_THROW(Finish(handler.LoadEnvironments()), Exception);
    EXPECT_FALSE(handler.IsEnvironmentsLoaded());

    Write("environment_client", R"({"id":"release","environmentScriptingDefine":"C","additionalScriptingDefines":["D"],
                                    "androidMinification":{"id":"GRADLE"}})");
    // "clientEnvironment" refers to the client's file by its ID, "release".
    Write("environment_build", R"({"id":"store","environmentScriptingDefine":"B","clientEnvironment":"release",
                                   "xcodeVersion":"","iosSigning":{"id":"adhoc"}})");
    const Task<> loading = handler.LoadEnvironments();
    // A second call during loading just logs a message, and the callbacks still run once.
    handler.LoadEnvironments();
    EXPECT_EQ(log.Count("build: Trying to load environments again when it's already loaded"), 1);
    Finish(loading);
    EXPECT_THAT(loadedIds, ElementsAre("store", "release"));
    request();
    // After loading, the callbacks run within the request itself, without another frame: 2 IDs
    // from before and 2 new ones.
    EXPECT_EQ(loadedIds.size(), 4u);

    const BuildEnvironment& build = *EnvironmentHandler::CachedBuildEnvironment;
    // The build's own define comes first, then the client's, then the client's additional ones.
    EXPECT_EQ(build.ScriptingDefineString(), "B,C,D");
    EXPECT_EQ(build.LoadedEnvironment()->androidMinification, AndroidMinificationType::Gradle);
    // The files don't mention the Android distribution or the symbols, so these lines show default
    // values.
    EXPECT_THAT(build.ToString(), testing::HasSubstr("Client Environment Id: release\nAndroid Distribution: "
                                                     "development\niOS Signing: adhoc\nXCode Version: LATEST\n"
                                                     "Enable Android Symbols Generation: False"));
    EXPECT_EQ(FromJson<ClientEnvironment>(ToJson(*build.LoadedEnvironment())).ToString(),
              build.LoadedEnvironment()->ToString());
}

namespace {

struct Provider {
    virtual ~Provider() = default;
    virtual std::string Name() const = 0;
};
struct NamedProvider : Provider {
    explicit NamedProvider(std::string name) : name(std::move(name)) {}
    std::string Name() const override { return name; }
    std::string name;
};

struct Greeter {
    virtual ~Greeter() = default;
};
struct Farewell {
    virtual ~Farewell() = default;
};
struct Guide : Greeter, Farewell {};
struct Doorman : Farewell {};

}  // namespace

TEST(DerivedTypes, ClassesAreFoundByModule) {
    using Providers = DerivedTypes<Provider, std::string>;
    Providers::Add<NamedProvider>("Ads.One");
    Providers::Add<NamedProvider>("Other");
    Providers::Add<NamedProvider>("Ads.Two");
    std::vector<std::string> modules;
    // Make passes its argument to the constructor, so the name is "!" and the text becomes
    // "Ads.One!". "Other" doesn't match the filter, and the rest keep the order in which they were
    // added.
    for (const auto& type : Providers::GetAll("Ads")) modules.push_back(type.Module + type.Make("!")->Name());
    EXPECT_THAT(modules, ElementsAre("Ads.One!", "Ads.Two!"));
    const auto all = Providers::GetAll({}, true);
    // Three registered classes, plus the base, which the second argument asks for.
    ASSERT_EQ(all.size(), 4u);
    EXPECT_TRUE(all.back().Name.ends_with("::Provider")) << "the base comes last";

    DerivedTypes<Greeter>::Add<Guide>("Ads.One");
    DerivedTypes<Farewell>::Add<Guide>("Ads.One");
    DerivedTypes<Farewell>::Add<Doorman>("Other");
    // Guide is registered for both interfaces but listed once. The extra parentheses keep the
    // macro from splitting the template arguments at their comma.
    EXPECT_THAT((GetAllInterfaceImplementations<Greeter, Farewell>()),
                ElementsAre(testing::EndsWith("Guide"), testing::EndsWith("Doorman")));
    EXPECT_EQ((GetAllInterfaceImplementations<Greeter, Farewell>("Ads").size()), 1u);
}
