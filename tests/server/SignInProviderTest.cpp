/*
 * Runs a real backend whose Google sign-in goes through an OpenID provider under the test's
 * control. The tests check which tokens are accepted, what is answered when the provider fails,
 * and what becomes of accounts when sign-in.json comes or goes. The fixture writes or deletes that
 * file and builds the backend anew around it, so one test can switch between real sign-ins and
 * plain names over the same data folder. Send posts a token to an auth route and PlayerIn reads
 * the account from the reply. Connect has to come before login, since only connect takes a token
 * to the provider.
 */
#include <gmock/gmock.h>
#include <list>

#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "server/framework/Fields.h"
#include "tests/kit/OpenIdProvider.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::OpenIdProvider;
using kit::TestClient;
using testing::HasSubstr;

namespace {

// The settings and the tokens have to name the same address: a token made for another server is
// refused.
constexpr const char* address = "https://backend.brisklane.example";

// Players of a game server with a real sign-in.
class SignInProviderTest : public kit::WorldTest {
protected:
    SignInProviderTest() { StartServer(); }

    void StartServer() {
        // The old backend has to be gone before its settings change. With emplace alone it would
        // still be running while the file is written. Calling this twice is a plain restart on the
        // same data.
        services.reset();
        provider.WriteSettings(data.folder / "services", address);
        services.emplace();
    }
    // Players then sign in with names, like with an earlier release, which ignores the settings.
    void StartServerWithNames() {
        services.reset();
        // Removing a file that doesn't exist is no error, so this also works when names are
        // already in use.
        std::filesystem::remove(data.folder / "services/sign-in.json");
        services.emplace();
    }
    // The request is the service and the action, as in "google/connect". Disconnect needs no token
    // and gets an empty one.
    static HttpResponse Send(const TestClient& player, const std::string& request, const std::string& token) {
        return player.Request("POST", "/v1.0/auth/" + request, WriteJson(Value::Map{{"token", token}}));
    }
    // Without a user in the reply, this returns the whole content, so that a failed comparison
    // shows the server's error message.
    static std::string PlayerIn(const HttpResponse& reply) {
        const server::Fields state(ParseObject(reply.Content));
        return state.Has("user") ? state.Map("user").Text("id") : reply.Content;
    }

    // Declared before the backend and so destroyed after it: the provider is there for as long as
    // the backend may ask it.
    OpenIdProvider provider;
    std::optional<kit::RealBackend> services;
};

}  // namespace

// Each case makes one token, tries to connect with it and then to log in with it. A refused
// connect must not leave the token usable for login.
TEST_F(SignInProviderTest, RefusesEveryFalseSignIn) {
    const TestClient ann;
    // Ann spends this code first, so that a later case can offer a code that was accepted once,
    // but with another secret.
    const std::string used = provider.MakeToken("ann", address);
    ASSERT_EQ(Send(ann, "google/connect", used).Status, 200);
    const std::string proof(43, 'a'), redirect = "http://127.0.0.1:8000";
    // A token is a port, a secret and a code, with spaces between them. The prefix "8000 secret "
    // has 4 + 1 + 6 + 1 = 12 characters, so substr(12) below leaves the code and substr(4) cuts
    // just the port.
    const auto valid = [this] { return provider.MakeToken("eve", address); };
    // Returns a function, because the changed claim may only be in force during its own case. Name
    // and value are captured as copies, since the parameters are gone when the case runs.
    const auto claim = [&](const char* name, const Value& value) {
        return [&, name, value] {
            provider.changeClaims = [name, value](Value::Map& claims) { claims.Set(name, value); };
            return valid();
        };
    };
    // Works like claim, but sets the reply with which the provider fails.
    const auto reply = [&](kit::LocalServer::Response response) {
        return [&, response] {
            provider.failure = response;
            return valid();
        };
    };
    // Status 400 blames the token, 503 the provider or the server's own access to it. The reason
    // is only a part of the message.
    const struct {
        const char* what;
        std::function<std::string()> makeToken;
        int status;
        const char* reason;
    } cases[] = {
        {"a name", [] { return "google:ann"; }, 400, "needs a real sign-in"},
        {"no port", [&] { return "80000000" + valid(); }, 400, "needs a real sign-in"},
        {"a forged code", [] { return "8000 secret code/9999"; }, 400, "refuses the code"},
        {"a stolen code", [&] { return "8000 guess " + valid().substr(12); }, 400, "refuses the code"},
        {"a used code with another secret", [&] { return "8000 other " + used.substr(12); }, 400, "refuses the code"},
        {"a code for another port", [&] { return "8001" + valid().substr(4); }, 400, "refuses the code"},
        {"a code of another server", [this] { return provider.MakeToken("eve", "https://evil.example"); }, 400,
         "refuses the code"},
        {"a code of another app",
         [&] {
             // Port and secret look as usual here. What differs is the app for which the provider
             // signs Eve in.
             return "8000 secret " + provider.SignIn("eve", {redirect, proof, proof, "another app"});
         },
         400, "refuses the code"},
        {"another issuer", claim("iss", "https://evil.example"), 400, "another provider"},
        {"another audience", claim("aud", "another app"), 400, "another app"},
        {"several audiences", claim("aud", Value::List{"the game", "another app"}), 400, "another app"},
        {"another nonce", claim("nonce", "other"), 400, "another request"},
        {"an old token", claim("exp", 1'700'000'000), 400, "has expired"},
        {"no id", claim("sub", ""), 400, "no valid id"},
        {"a long id", claim("sub", std::string(256, 'a')), 400, "no valid id"},
        {"an error of the provider", reply({.Status = 500}), 503, "doesn't work at the moment"},
        {"a web page", reply({.Body = "<html>the secret token"}), 503, "doesn't work at the moment"},
        {"a wrong client", reply({.Status = 401, .Body = R"({"error":"invalid_client"})"}), 503, "doesn't work"},
    };
    for (const auto& [what, makeToken, status, reason] : cases) {
        SCOPED_TRACE(what);
        const std::string token = makeToken();
        // Each request comes from a new player, so that no case depends on what an earlier one
        // left in an account.
        const HttpResponse response = Send(TestClient(), "google/connect", token);
        EXPECT_EQ(response.Status, status);
        EXPECT_THAT(response.Content, HasSubstr(reason));
        EXPECT_NE(Send(TestClient(), "google/login", token).Status, 200);
        // Without this, the next case would inherit the changed claim or the failure and might be
        // refused for the wrong reason.
        provider.changeClaims = [](Value::Map&) {};
        provider.failure.reset();
    }
    // Names are refused for the other service, too, or they would still open accounts there.
    EXPECT_EQ(Send(ann, "facebook/connect", "facebook:ann").Status, 400);
    // Three cases end in 503, but the message is logged once.
    EXPECT_EQ(log.Count("Players can't sign in"), 1) << "strangers could fill the disk";
    // The word is part of the tokens and of the web page above, so neither of them may be copied
    // to the log.
    EXPECT_FALSE(log.Has("secret"));
}

TEST_F(SignInProviderTest, SignInLeadsToTheSameAccountOnEachDevice) {
    const TestClient phone, tablet;
    // One person, two tokens: each device brings its own.
    const std::string first = provider.MakeToken("ann", address), second = provider.MakeToken("ann", address);
    EXPECT_EQ(PlayerIn(Send(phone, "google/connect", first)), phone.id);
    EXPECT_EQ(PlayerIn(Send(phone, "google/connect", first)), phone.id) << "the first reply may be lost";
    EXPECT_EQ(Send(tablet, "google/login", second).Status, 400) << "only connect asks the provider";
    // Ann already belongs to the phone's account, hence the conflict. The provider has confirmed
    // the token by now, though, so the same token works for login in the next step.
    EXPECT_EQ(Send(tablet, "google/connect", second).Status, 409);
    const HttpResponse other = Send(tablet, "google/login", second);
    EXPECT_EQ(PlayerIn(other), phone.id);
    EXPECT_THAT(other.Content, HasSubstr(R"("signInClient":"the game")"));
    EXPECT_THAT(other.Content, HasSubstr(R"("links":[{"type":"google","id":"ann"}])"));
    // Five requests led to two exchanges, one for each token. Repeated tokens are answered from
    // what the server remembers.
    EXPECT_EQ(provider.CountExchanges(), 2u);
    // What the server remembers about a token ends after some minutes: the login that worked
    // before is refused 11 minutes later.
    Clock::MoveWallClock(std::chrono::minutes(11));
    EXPECT_EQ(Send(tablet, "google/login", second).Status, 400);

    EXPECT_EQ(Send(phone, "google/disconnect", "").Status, 200);
    // Ids are compared with their case. The account still remembers "ann" after the disconnect, so
    // it takes her back, but nobody else.
    EXPECT_EQ(Send(phone, "google/connect", provider.MakeToken("ANN", address)).Status, 409) << "another player";
    EXPECT_EQ(PlayerIn(Send(phone, "google/connect", provider.MakeToken("ann", address))), phone.id);
}

TEST_F(SignInProviderTest, PlayersWithNamesKeepTheirAccounts) {
    StartServerWithNames();
    const TestClient ann, bob, guest;
    for (const auto& [player, name] : {std::pair(&ann, "google:ann"), {&bob, "google:bob"}})
        ASSERT_EQ(Send(*player, "google/connect", name).Status, 200);
    // Ann stays linked to her name and Bob doesn't, so that both kinds of account go through the
    // change.
    ASSERT_EQ(Send(bob, "google/disconnect", "").Status, 200);

    // The second start meets data that the first one has already changed, and must do no further
    // harm to it.
    for (int start = 0; start < 2; ++start) StartServer();
    for (const TestClient* player : {&ann, &bob}) {
        const std::string refresh = WriteJson(Value::Map{{"refreshToken", player->refreshToken}});
        EXPECT_THAT(player->Request("POST", "/v1.0/auth/refresh", refresh).Content, HasSubstr(R"("isGuest":true)"))
            << "the name doesn't open the account any more";
        const std::string token = provider.MakeToken(player->id, address);
        // Written out instead of using Send, because this body has a second entry.
        const HttpResponse linked = player->Request("POST", "/v1.0/auth/google/connect",
                                                    WriteJson(Value::Map{{"token", token}, {"isFirst", true}}));
        EXPECT_EQ(PlayerIn(linked), player->id);
        EXPECT_THAT(linked.Content, HasSubstr(R"("links":[{"type":"google","id":")" + player->id + "\"}]"));
    }

    StartServerWithNames();
    // Once real sign-ins have been in use, the old names lead to no account, even when the server
    // accepts names again.
    for (const char* name : {"google:ann", "google:bob"}) EXPECT_EQ(Send(guest, "google/login", name).Status, 404);
    // The encoded slash stays within one part of the path, so the service asked for is
    // "name/google".
    EXPECT_EQ(Send(guest, "name%2Fgoogle/login", "name/google:ann").Status, 404);
}

TEST_F(SignInProviderTest, PlayersFindTheirAccountsWhenNamesReturn) {
    const TestClient ann;
    ASSERT_EQ(Send(ann, "google/connect", provider.MakeToken("ann", address)).Status, 200);
    ASSERT_EQ(Send(ann, "google/disconnect", "").Status, 200);
    StartServerWithNames();
    const std::string refresh = WriteJson(Value::Map{{"refreshToken", ann.refreshToken}});
    EXPECT_THAT(ann.Request("POST", "/v1.0/auth/refresh", refresh).Content, HasSubstr(R"("isGuest":true)"));
    // Her former link to the provider doesn't stop her from using a name, and she gets her own
    // account.
    EXPECT_EQ(PlayerIn(Send(ann, "google/connect", "google:ann")), ann.id);
}

// Ids at a provider are no secret.
TEST_F(SignInProviderTest, NamesNeverStandForRealSignIns) {
    const TestClient ann, bob, eve;
    // A name has the form service:id, as in "google:ann". An issuer that starts with "http:" could
    // therefore pass for a name at a service called "http".
    const std::string scheme = "http", issuer = provider.Issuer();
    ASSERT_EQ(Send(ann, "google/connect", provider.MakeToken("ann", address)).Status, 200);
    ASSERT_EQ(Send(ann, "google/disconnect", "").Status, 200);
    StartServerWithNames();
    EXPECT_EQ(Send(eve, scheme + "/login", issuer + ":ann").Status, 400) << "Eve gets Ann's account";
    EXPECT_EQ(Send(eve, scheme + "/connect", issuer + ":bob").Status, 400);
    StartServer();
    // If Eve's connect above had stored anything under Bob's id, this would return her account.
    EXPECT_EQ(PlayerIn(Send(bob, "google/connect", provider.MakeToken("bob", address))), bob.id) << "Bob gets Eve's";
}

TEST_F(SignInProviderTest, PlayersWithTheSameNameKeepTheirAccounts) {
    std::list<TestClient> players;
    // Twice, the server goes from names to real sign-ins. In the second round, new players take
    // the same two names, which makes four accounts in the end. The last player of each round has
    // disconnected.
    for (int time = 0; time < 2; ++time) {
        StartServerWithNames();
        for (const char* name : {"google:ann", "google:bob"})
            ASSERT_EQ(Send(players.emplace_back(), "google/connect", name).Status, 200);
        ASSERT_EQ(Send(players.back(), "google/disconnect", "").Status, 200);
        StartServer();
    }
    for (const TestClient& player : players) {
        EXPECT_EQ(PlayerIn(Send(player, "google/connect", provider.MakeToken(player.id, address))), player.id);
    }
}

// Strangers can register any number of players.
TEST_F(SignInProviderTest, SilentProviderDelaysNobody) {
    provider.failure = kit::LocalServer::Response{.Silent = true};
    const TestClient player, other;
    // More players than the 50 exchanges awaited below, so that some are left over.
    std::list<TestClient> strangers(60);
    std::vector<Task<HttpResponse>> signIns;
    for (const TestClient& stranger : strangers) {
        // Sent without waiting for replies, which Send would do one after the other. The token has
        // the three parts of a real one.
        HttpRequest request{"POST", std::string(address) + "/v1.0/auth/google/connect", {}, R"({"token":"1 2 3"})"};
        request.SetHeader("Authorization", "Bearer " + stranger.token);
        signIns.push_back(HttpClient().Send(std::move(request)));
    }
    ASSERT_TRUE(Await([this] { return provider.CountExchanges() >= 50; }));
    const auto begun = std::chrono::steady_clock::now();
    EXPECT_EQ(player.Post("/v1.0/player", R"({"name":"Ann"})"), 200);
    EXPECT_EQ(player.Post("/v1.0/profile", R"({"profile":")" + std::string(100'000, 'a') + "\"}"), 200);
    // While so many exchanges are waiting, a further sign-in is refused instead of being queued.
    EXPECT_EQ(Send(other, "google/connect", "1 2 3").Status, 503) << "at once";
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(2));
    for (const Task<HttpResponse>& signIn : signIns) EXPECT_EQ(Finish(signIn).Status, 503);
    // The places taken by the silent exchanges must be free again afterwards.
    provider.failure.reset();
    EXPECT_EQ(Send(player, "google/connect", provider.MakeToken("ann", address)).Status, 200);
}

TEST_F(SignInProviderTest, ProviderNeedsATrustedCertificate) {
    OpenIdProvider encrypted(kit::LocalServer::Protocol::Https);
    for (const bool isTrusted : {false, true}) {
        services.reset();
        encrypted.WriteSettings(data.folder / "services", address);
        // The override is set before the backend starts and lasts until the end of this round.
        const HostOverride trust(isTrusted ? kit::LocalServer::Certificate() : "");
        services.emplace();
        // An untrusted certificate is no fault of the player, hence 503 and not 400.
        EXPECT_EQ(Send(TestClient(), "google/connect", encrypted.MakeToken("ann", address)).Status,
                  isTrusted ? 200 : 503);
    }
}

// The server must not fall back to the simulation, because that would open all accounts.
TEST_F(SignInProviderTest, InvalidSettingsStopTheServer) {
    services.reset();
    const std::pair<const char*, const char*> cases[] = {
        {"", "parse error"},
        {R"({"client":"a","secret":"b"})", "\"server\" is missing"},
        {R"({"client":"a","secret":"b","server":"https://c","isuer":"d"})", "unknown name \"isuer\""},
        {R"({"client":"a","secret":"b","server":"https://c","tokens":"http://d.example"})", "https address"},
    };
    for (const auto& [settings, reason] : cases) {
        ReplaceFile(data.folder / "services/sign-in.json", settings);
        try {
            // When the constructor throws, the optional stays empty, so each case starts without a
            // backend.
            services.emplace();
            ADD_FAILURE() << settings;
        } catch (const Exception& error) {
            EXPECT_THAT(error.what(), HasSubstr(reason));
        }
    }
}
