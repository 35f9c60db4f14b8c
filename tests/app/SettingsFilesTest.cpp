/*
 * Checks how the game reads its settings: where addresses come from when a file omits them, which
 * values in the shipped content are ignored, and whether odd file names are reported and
 * documented. The tests that compare values write JSON below the test's data folder and call
 * Settings::Forget before the next Fetch, because settings that were already read would otherwise
 * be returned again. The last test looks through the source tree instead, and so covers settings
 * types that are added later.
 */
#include <gmock/gmock.h>

#include "analytics/AnalyticsSettings.h"
#include "app/EngineerTools.h"
#include "engine/core/Content.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "foundation/Settings.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game_data/DefaultPylonSettings.h"
#include "meta_shell/dialogs/LegalPages.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;
using testing::HasSubstr;

using SettingsFilesTest = kit::WorldTest;

TEST_F(SettingsFilesTest, MissingAddressesDefaultToTheBackend) {
    ReplaceFile(data.folder / "settings/quvo.backend.json", R"({"ServerURL":"https://own.test:8443"})");
    Settings::Forget();
    EXPECT_EQ(Settings::Fetch<NCListenerSettings>()->PingHost, "https://own.test:8443");
    EXPECT_EQ(Settings::Fetch<AnalyticsProjectSettings>()->BaseURL, "https://own.test:8443");
    EXPECT_EQ(Settings::Fetch<DefaultPylonSettings>()->HostnameGamedata, "own.test:8443");
}

// Otherwise, they would register players there, and send invented events.
TEST_F(SettingsFilesTest, TestsDoNotUseTheServersInTheContent) {
    Content::SetRoot(data.folder / "content");
    const auto write = [this](const char* id, const char* text) {
        ReplaceFile(data.folder / "content/settings" / (std::string(id) + ".json"), text);
    };
    write("quvo.backend", R"({"ServerURL":"https://real.test"})");
    write("quvo.analytics.project", R"({"BaseURL":"https://real.test","DebugEnabled":true})");
    write("quvo.pylon.default", R"({"Game":"garden","HostnameGamedata":"real.test"})");
    Settings::Forget();
    EXPECT_EQ(Settings::Fetch<AnalyticsProjectSettings>()->BaseURL, "https://backend.brisklane.example");
    // DebugEnabled and Game do come from the content. Without these two checks, the test would
    // also pass if the files were not found at all.
    EXPECT_TRUE(Settings::Fetch<AnalyticsProjectSettings>()->DebugEnabled);
    EXPECT_EQ(Settings::Fetch<DefaultPylonSettings>()->HostnameGamedata, "backend.brisklane.example");
    EXPECT_EQ(Settings::Fetch<DefaultPylonSettings>()->Game, "garden");
}

TEST_F(SettingsFilesTest, LegalPagesAreOnTheGameServerOrAnotherSite) {
    HostOverride hosts;
    hosts.Redirect("*.brisklane.example", "127.0.0.1:8480");
    EXPECT_EQ(TermsOfServicePage(), "http://127.0.0.1:8480/terms-of-service");
    // The redirect is still active, but its pattern doesn't match own.test. The slash at the end
    // of Site must not be doubled in the page's address.
    ReplaceFile(data.folder / "settings/brisklane.legal.json", R"({"Site":"https://own.test/"})");
    Settings::Forget();
    EXPECT_EQ(PrivacyPolicyPage(), "https://own.test/privacy-policy");
}

TEST_F(SettingsFilesTest, MisspeltNamesAreReported) {
    // Only the first name is wrong. The count of 1 below proves that the two correct names and the
    // certificate are left alone.
    for (const char* name : {"quvo.backed.json", "quvo.backend.json", "engine.network.json", "own.pem"})
        ReplaceFile(data.folder / "settings" / name, "{}");
    WarnAboutUnknownSettingsFiles();
    EXPECT_TRUE(log.Has("settings/quvo.backed.json; did you mean quvo.backend?"));
    EXPECT_EQ(log.Count("The game doesn't read"), 1);
}

TEST_F(SettingsFilesTest, UnreadableFolderDoesNotStopTheGame) {
    std::filesystem::create_directory_symlink("settings", data.folder / "settings");  // leads to itself
    EXPECT_NO_THROW(WarnAboutUnknownSettingsFiles());
}

// Also checks that the documentation lists each file with an address, for people who run a server of their own.
TEST_F(SettingsFilesTest, AllAreDocumented) {
    const auto tool = std::ranges::find(EngineerTools(), std::string_view("settings"), &EngineerTool::name);
    const std::string told = Finish(tool->run(""));
    const std::string documented = ReadFile(kit::ProjectRoot() / "docs/server.md").value();
    // The line break and the four spaces are part of the pattern, so a settingsId that is indented
    // or declared differently is not found.
    const std::string begins = "\n    static constexpr const char* settingsId = \"";
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(kit::ProjectRoot() / "source")) {
        if (!entry.is_regular_file()) continue;
        const std::string text = ReadFile(entry).value();
        for (std::size_t at = text.find(begins); at != text.npos; at = text.find(begins, at + 1), ++count) {
            const std::string rest = text.substr(at + begins.size());
            // The type's text ends at the first "};" at the start of a line, so an address in the
            // next type isn't counted for this one.
            const std::string id = rest.substr(0, rest.find('"')), type = rest.substr(0, rest.find("\n};"));
            EXPECT_THAT(told, HasSubstr("settings/" + id + ".json"));
            if (type.find("BackendSettings::") != type.npos || type.find(".example") != type.npos)
                EXPECT_THAT(documented, HasSubstr("`" + id + "`"));
        }
    }
    // If the way of declaring settingsId changed, the loop would find nothing and check nothing.
    // This makes that fail.
    EXPECT_GT(count, 10);
}
