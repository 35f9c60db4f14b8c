#include "engine/core/Content.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "engine/data/HttpClient.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/WorldTest.h"

using namespace engine;

class HostOverrideTest : public kit::WorldTest {};

TEST_F(HostOverrideTest, SettingsOverrideCodeAndExactNamesOverrideWildcards) {
    ReplaceFile(data.folder / "settings/engine.network.json",
                R"({"Hosts":{"a.maker.example":"1:1"},"TrustedCertificates":["mine.pem","missing.pem"]})");
    ReplaceFile(data.folder / "settings/mine.pem", kit::LocalServer::Certificate());
    HostOverride hosts("theirs", "secret");
    hosts.Redirect("a.maker.example", "2:2");
    hosts.Redirect("*.maker.example", "3:3");
    hosts.Redirect("b.maker.example", "4:4");
    const std::pair<const char*, std::optional<std::string>> addresses[] = {
        {"https://a.maker.example/x", "1:1"},
        {"https://b.maker.example", "4:4"},
        {"https://c.d.maker.example:99/", "3:3"},
        {"https://maker.example/", std::nullopt},
        {"https://other.example/?a.maker.example", std::nullopt},
    };
    for (const auto& [uri, address] : addresses) EXPECT_EQ(HostOverride::Find(uri), address) << uri;
    EXPECT_EQ(HostOverride::TrustedCertificates(), kit::LocalServer::Certificate() + "\ntheirs\n");
    EXPECT_TRUE(log.Has("missing.pem"));
    EXPECT_EQ(HostOverride::SecretFor("https://a.maker.example/x"), "") << "the settings name another server";
}

TEST_F(HostOverrideTest, SettingsInTheContentAreForPlayersWithoutTheirOwn) {
    Content::SetRoot(data.folder / "content");
    const std::string uri = "https://a.maker.example";
    const auto write = [this](const char* folder, const char* address) {
        ReplaceFile(
            data.folder / folder / "engine.network.json",
            std::string(R"({"Hosts":{"*.maker.example":")") + address + R"("},"TrustedCertificates":["a.pem"]})");
        ReplaceFile(data.folder / folder / "a.pem", address);
    };
    write("content/settings", "1:1");
    EXPECT_EQ(HostOverride::Find(uri), std::nullopt) << "tests must not play on a real server";
    HostOverride::UseBuiltInSettings();
    EXPECT_EQ(HostOverride::Find(uri), "1:1");
    EXPECT_EQ(HostOverride::TrustedCertificates(), "1:1\n");

    write("settings", "2:2");
    ResetSingletons();
    HostOverride::UseBuiltInSettings();
    EXPECT_EQ(HostOverride::Find(uri), "2:2");
    EXPECT_EQ(HostOverride::TrustedCertificates(), "2:2\n");
}

TEST_F(HostOverrideTest, RedirectedRequestsKeepTheirHostNameAndBringTheSecret) {
    kit::LocalServer server({.Body = "led"});
    HostOverride hosts("", "open sesame");
    hosts.Redirect("*.maker.example", server.Address("127.0.0.1").substr(7));
    const HttpResponse response = Finish(HttpClient().Send({.Uri = "http://files.maker.example/a"}));
    EXPECT_EQ(response.Content, "led");
    Finish(HttpClient().Send({.Uri = server.Address()}));
    EXPECT_EQ(server.Requests()[0].Headers.at("host"), "files.maker.example");
    EXPECT_EQ(server.Requests()[0].Headers.at(HostOverride::secretHeader), "open sesame");
    EXPECT_FALSE(server.Requests()[1].Headers.contains(HostOverride::secretHeader)) << "a stranger's server";
}

TEST_F(HostOverrideTest, FramesInManualTimeWaitForResponses) {
    kit::LocalServer server({.Body = "late", .Delay = 0.1});
    const Task<HttpResponse> first = HttpClient().Send({.Uri = server.Address()});
    const Task<HttpResponse> second = HttpClient().Send({.Uri = server.Address() + "/2"});
    MainQueue::WaitUntilIdle(std::chrono::milliseconds(1));
    RunFrame();
    EXPECT_TRUE(first.IsDone() && second.IsDone());
}
