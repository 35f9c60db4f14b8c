/*
 * Sends requests to a running server as clients do, and checks how tokens are renewed, which
 * sign-in leads to which account, and what deletion removes. Each TestClient is a player with an
 * id and tokens. Tests that edit the database stop the server with services.reset() first, and
 * services.emplace() then starts another one on the same data. The operator's commands go through
 * Execute instead of HTTP.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include "engine/core/Json.h"
#include "engine/data/Files.h"
#include "server/Reports.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::TestClient;

namespace {

class AccountsTest : public kit::WorldTest {
protected:
    // Exchanges a refresh token for the next one. Any status but 200 gives an empty string.
    std::string Refresh(const std::string& token, int status = 200) {
        const HttpResponse response = TestClient().Request(
            "POST", "/v1.0/auth/refresh", R"({"refreshToken":")" + token + R"(","fbAccessToken":null})");
        EXPECT_EQ(response.Status, status);
        return response.Status == 200
                   ? *ParseJson(response.Content).As<Value::Map>()->Find("refreshToken")->As<std::string>()
                   : "";
    }
    // Returns the client of the account that the sign-in leads to, without an id if there is none.
    static TestClient LogIn(const std::string& provider, const std::string& user) {
        // Only id and token are overwritten below. refreshToken stays that of the new client, so
        // the result serves for requests with token, but not for a refresh as the account found.
        TestClient owner;
        const HttpResponse reply = owner.Request("POST", "/v1.0/auth/" + provider + "/login",
                                                 R"({"token":")" + provider + ":" + user + R"("})");
        const Value state = ParseJson(reply.Content);
        // A refused sign-in has no user member, and the empty id then tells tests that no account
        // was found.
        const auto* account = state.As<Value::Map>()->Find("user");
        owner.id = account ? *account->As<Value::Map>()->Find("id")->As<std::string>() : "";
        if (account) owner.token = *state.As<Value::Map>()->Find("idToken")->As<std::string>();
        return owner;
    }
    // Optional, so that a test can stop the server and start another one. std::in_place starts the
    // first one with the fixture.
    std::optional<kit::RealBackend> services{std::in_place};
};

}  // namespace

TEST_F(AccountsTest, RefreshTokenStaysValidForRestoredBackups) {
    const TestClient player;
    // Each round begins with the first token again, so it is exchanged three times although newer
    // ones exist. A restored backup of a device would bring back just such an old token.
    for (int time = 0; time < 3; ++time) Refresh(Refresh(player.refreshToken));
    Refresh("made up", 400);
}

TEST_F(AccountsTest, ProviderAccountIsLinkedToOnePlayerOnly) {
    const TestClient first, second;
    const auto token = [](const std::string& text) { return R"({"token":")" + text + R"("})"; };
    // The steps depend on each other. The first player owns google:ann, so the second one can't
    // connect it and gets 409, but may use login, which leads to the owner's account. Tokens of
    // another provider or without a name get 400, and so does the second disconnect, when no link
    // is left.
    const struct {
        const TestClient& player;
        std::string path, token;
        int status;
    } steps[] = {
        {first, "google/login", "google:ann", 404},    {first, "google/connect", "google:ann", 200},
        {first, "google/connect", "google:ann", 200},  {first, "google/connect", "apple:ann", 400},
        {first, "google/connect", "google:", 400},     {second, "google/connect", "google:ann", 409},
        {second, "google/connect", "google:bob", 200}, {second, "google/connect", "google:ann", 409},
        {second, "google/login", "google:ann", 200},   {first, "google/disconnect", "", 200},
        {first, "google/disconnect", "", 400},         {first, "google/login", "google:eve", 404},
    };
    for (const auto& step : steps)
        EXPECT_EQ(step.player.Post("/v1.0/auth/" + step.path, token(step.token)), step.status)
            << step.path << " " << step.token;
}

// Two people take turns on a device. Each change of account begins with "Disconnect".
TEST_F(AccountsTest, RemovedLinkStillLeadsToItsAccount) {
    const auto post = [](const TestClient& player, const std::string& path, const std::string& signIn = {}) {
        return player.Post("/v1.0/auth/" + path, R"({"token":")" + signIn + R"("})");
    };
    const TestClient ann, phone;
    const std::string profile = R"({"profile":"Ann's"})";
    ASSERT_EQ(ann.Post("/v1.0/profile", profile), 200);
    for (const std::string provider : {"google", "facebook"})
        ASSERT_EQ(post(ann, provider + "/connect", provider + ":ann"), 200);
    ASSERT_EQ(post(ann, "google/disconnect"), 200);
    // Ann has removed her Google link but not the Facebook one. Another name must not take over
    // her account in this state, nor in the next one, when both links are removed.
    EXPECT_EQ(post(ann, "google/connect", "google:carl"), 409) << "he may not be Ann, who is still linked";
    ASSERT_EQ(post(ann, "facebook/disconnect"), 200);
    services.reset();
    services.emplace();

    for (int attempt = 0; attempt < 2; ++attempt)  // the first reply may be lost
        EXPECT_EQ(
            ann.Request("POST", "/v1.0/auth/google/connect", R"({"token":"google:bob"})", "the same message").Status,
            409)
            << "Bob gets an account of his own";
    EXPECT_EQ(post(ann, "apple/connect", "apple:eve"), 409) << "she has never used this provider before";
    EXPECT_NE(LogIn("apple", "eve").id, ann.id);
    // Login finds an account here only because of the refused connect above. A name that has never
    // tried to connect gets 404, as google:eve does in the test before.
    const TestClient bob = LogIn("google", "bob");
    EXPECT_NE(bob.id, ann.id);
    // Bob's account already has an empty saved game, where other new players get 404. The profile
    // is a string that contains JSON, hence the escaped quotes.
    EXPECT_EQ(bob.Request("GET", "/v1.0/profile").Content, R"({"profile":"{\"DataItemList\":[]}"})");

    // The removed link still reserves the name: connecting it to another account is refused, but
    // login leads to Ann.
    EXPECT_EQ(post(phone, "google/connect", "google:ann"), 409);
    EXPECT_EQ(LogIn("google", "ann").id, ann.id);
    EXPECT_EQ(LogIn("facebook", "ann").id, ann.id);
    EXPECT_EQ(post(ann, "google/connect", "google:ann"), 200) << "the link is restored";
    EXPECT_EQ(post(ann, "google/connect", "google:dan"), 409) << "he uses a device on which Ann is still disconnected";
    EXPECT_EQ(post(ann, "google/disconnect"), 200);
    EXPECT_EQ(ann.Request("GET", "/v1.0/profile").Content, profile);

    EXPECT_EQ(ann.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    // Deletion must forget removed links too, or these sign-ins would still lead to the account.
    for (const char* provider : {"google", "facebook"}) EXPECT_EQ(LogIn(provider, "ann").id, "");
    EXPECT_EQ(LogIn("google", "bob").id, bob.id);
}

// Ann has copied her phone and signed in on the new one. The old one has the same token, but shows no links.
TEST_F(AccountsTest, SomebodyElseWithACopiedPhoneDoesNotGetTheAccount) {
    // One client plays both phones, since they would send the same token. The names in the
    // sign-ins have to tell the people apart.
    const TestClient ann;
    constexpr const char *isOwner = R"("isGuest":false)", *isSomebodyElse = "linked to another player";
    // The order matters. The account is a guest's until google:ann is connected. Later, isGuest
    // stays false even when both links are removed, and the last step must still recognise Ann.
    const struct {
        std::string request, body;
        const char* reply;
    } steps[] = {
        {"refresh", R"({"refreshToken":")" + ann.refreshToken + "\"}", R"("isGuest":true)"},
        {"google/connect", R"({"token":"google:ann","isFirst":true})", isOwner},
        {"google/connect", R"({"token":"google:bob","isFirst":true})", isSomebodyElse},
        {"google/connect", R"({"token":"google:cleo"})", "another account"},  // an earlier release
        {"facebook/connect", R"({"token":"facebook:dan","isFirst":true})", isSomebodyElse},
        {"facebook/connect", R"({"token":"facebook:ann"})", isOwner},  // from the new phone
        {"google/disconnect", "{}", isOwner},
        {"facebook/disconnect", "{}", isOwner},
        {"google/connect", R"({"token":"google:ann","isFirst":true})", isOwner},
    };
    for (const auto& [request, body, reply] : steps)
        EXPECT_THAT(ann.Request("POST", "/v1.0/auth/" + request, body).Content, testing::HasSubstr(reply)) << body;
    for (const auto& [provider, user] : {std::pair("google", "bob"), {"facebook", "dan"}})
        EXPECT_NE(LogIn(provider, user).id, ann.id) << user;
}

TEST_F(AccountsTest, CapitalsAndSpacesAroundATypedNameDoNotMatter) {
    const auto connect = [](const TestClient& player, const std::string& user) {
        return player.Post("/v1.0/auth/google/connect", R"({"token":"google:)" + user + R"("})");
    };
    const TestClient ann, phone, lower, upper, spaced;
    EXPECT_EQ(connect(ann, " Ann Öz "), 200);
    // Both spellings stand for the name that is linked to ann, so the other player is refused. The
    // letter Ö shows that ignoring capitals has to work beyond ASCII.
    for (const char* name : {"ann öz", " Ann Öz "}) EXPECT_EQ(connect(phone, name), 409) << name;
    EXPECT_EQ(connect(ann, "ANN ÖZ"), 200);
    EXPECT_EQ(ann.Post("/v1.0/auth/google/disconnect", "{}"), 200);
    EXPECT_EQ(LogIn("google", "ann öz").id, ann.id);

    // Earlier builds made two accounts of such names.
    services.reset();
    {
        server::Database database(data.folder / "services/services.db");
        EXPECT_FALSE(database.Row("SELECT * FROM links WHERE user <> trim(user)")) << "each start reads these";
        // Without these rows, the login of Ann below cannot rest on what her disconnect has left.
        database.Run("DELETE FROM removed_links");
        database.Run("INSERT INTO links VALUES('google', 'Bob', ?), ('google', 'bob', ?), ('google', 'Cleo ', ?)",
                     {upper.id, lower.id, spaced.id});
        database.Run("INSERT INTO removed_links VALUES('the hash of \"cleo \"', '', ?)", {spaced.id});
    }
    services.emplace();
    EXPECT_EQ(LogIn("google", "Ann öz").id, ann.id);
    // An exact match has to win over one that ignores capitals, or one of these two players would
    // get the other's account. Cleo has just one row, so all three spellings lead to it.
    EXPECT_EQ(LogIn("google", "Bob").id, upper.id);
    EXPECT_EQ(LogIn("google", "bob").id, lower.id);
    for (const char* name : {"Cleo", "CLEO ", "Cleo "}) EXPECT_EQ(LogIn("google", name).id, spaced.id) << name;
}

TEST_F(AccountsTest, ProfilesSurviveAServerRestart) {
    const TestClient player, other;
    const HttpResponse none = player.Request("GET", "/v1.0/profile");
    EXPECT_EQ(none.Status, 404);
    EXPECT_EQ(*none.Header("Cache-Control"), "no-store") << "proxies must not store this reply";
    const std::string profile = R"({"profile":"{\"DataItemList\":[]} é"})";
    EXPECT_EQ(player.Post("/v1.0/profile", profile), 200);
    // None of these contains a profile that is a string. They must not overwrite the saved one,
    // which is compared after the restart.
    for (const char* broken : {"", "{", "[]", R"({"profile":null})", R"({"profile":{}})"})
        EXPECT_EQ(player.Post("/v1.0/profile", broken), 400) << broken;
    services.reset();
    services.emplace();
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Content, profile);
    EXPECT_EQ(other.Request("GET", "/v1.0/profile").Status, 404);
}

TEST_F(AccountsTest, DeletedPlayerIsRefusedAtOnce) {
    const TestClient player;
    EXPECT_EQ(player.Post("/v1.0/player", R"({"name":"Ann","countryCode":"DE"})"), 200);
    EXPECT_EQ(player.Request("POST", "/v1.0/gdpr/delete", R"({"gaid":null,"aaid":"","idfa":null})", "a message").Status,
              200);
    // The token has not expired, so the 401 shows that the server also checks whether the player
    // still exists.
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Status, 401);
    Refresh(player.refreshToken, 404);
}

TEST_F(AccountsTest, FailedDeletionCanBeRepeated) {
    const TestClient player;
    const std::filesystem::path obstacle = data.folder / "services/reports/deleted";
    ReplaceFile(obstacle, "");
    EXPECT_EQ(player.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 500);
    std::filesystem::remove(obstacle);
    // This token is still accepted only because the failed attempt kept the player. Had it removed
    // the player first, the reply would be 401.
    EXPECT_EQ(player.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
}

TEST_F(AccountsTest, DeletingAnAccountDeletesTheGuestBeforeIt) {
    const struct {
        const char* story;
        const char* token;  // the member of the request that contains the guest's token. Empty if there is no request
        bool isEarlierRelease = false, isLinked = false, isUsedAgain = false;
    } cases[] = {
        {"the guest's progress continues", "idToken"},
        {"the account's progress continues", "guestToken"},
        {"an earlier release also asks to delete the guest", "idToken", true},
        {"an earlier release doesn't say who the guest is now", "", true},
        {"the former account isn't a guest's", "idToken", false, true},
        {"the guest plays on with a copied phone", "idToken", true, false, true},
    };
    for (const auto& [story, token, isEarlierRelease, isLinked, isUsedAgain] : cases) {
        SCOPED_TRACE(story);
        const TestClient guest, ann;
        // Asking this is itself a use of the guest's account. The third and the last case differ
        // only in such a call before the deletion, and it makes the guest stay. An earlier call in
        // the other cases would change their results.
        const auto exists = [&guest] { return guest.Request("GET", "/v1.0/teams").Status == 200; };
        const auto hasReports = [this, &guest] {
            const std::filesystem::recursive_directory_iterator files(data.folder / "services/reports");
            return std::any_of(begin(files), end(files), [&guest](const auto& file) {
                return file.is_regular_file() && ReadFile(file.path())->find(guest.id) != std::string::npos;
            });
        };
        for (const TestClient* player : {&guest, &ann})
            ASSERT_EQ(player->Post("/v1.0/analytics/send",
                                   fmt::format(R"({{"events":[{{"core":{{"backend_id":"{}","user_id":"{}"}}}}]}})",
                                               player->id, story)),
                      200);
        if (isLinked) ASSERT_EQ(guest.Post("/v1.0/auth/google/connect", R"({"token":"google:bob"})"), 200);
        // With an empty token, the server isn't told that the guest led to ann, so the guest stays
        // at the end.
        if (*token)
            EXPECT_EQ(ann.Post("/v1.0/teams/users/" + ann.id + "/replace", WriteJson(Value::Map{{token, guest.token}})),
                      200);
        // The reply doesn't mean that the guest is deleted at once: in the fourth case, where no
        // replace request came before, the guest still exists at the end.
        if (isEarlierRelease)
            EXPECT_EQ(guest.Request("POST", "/v1.0/gdpr/delete", R"({"gaid":null,"aaid":null,"idfa":null})").Content,
                      "{}");
        if (isUsedAgain) EXPECT_TRUE(exists());
        EXPECT_EQ(ann.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
        // In the first case all three conditions are false, so the guest must be gone. In the
        // fourth, *token is the terminating zero, so the guest must exist.
        EXPECT_EQ(exists(), isLinked || isUsedAgain || !*token);
        EXPECT_EQ(hasReports(), exists());
    }
}

TEST_F(AccountsTest, DeletingAnAccountDeletesAllGuestsThatLedToIt) {
    const TestClient first, second, ann;
    const auto continueIn = [](const TestClient& account, const TestClient& guest) {
        const std::string body = WriteJson(Value::Map{{"guestToken", guest.token}});
        EXPECT_EQ(account.Post("/v1.0/teams/users/" + account.id + "/replace", body), 200);
    };
    const auto exists = [](const TestClient& player) { return player.Request("GET", "/v1.0/teams").Status == 200; };
    continueIn(second, first);
    continueIn(ann, second);
    // The chain is now first, second, ann. This question counts as a use, so second survives the
    // deletion of ann, while first is deleted although its way to ann leads through second.
    EXPECT_TRUE(exists(second)) << "another device uses this guest again";

    // Strangers can make long chains, and send any number of messages.
    services.reset();
    constexpr int guests = 2000, messages = 3000;
    const std::filesystem::path file = data.folder / "services/services.db";
    {
        server::Database database(file);
        // One transaction for all 7000 inserts, two for each guest and one for each message,
        // spares a commit after each.
        server::Database::WriteTransaction all(database);
        // Counts down so that the next account is already there when a row names it: guest 2000
        // leads to ann, guest 1999 to guest 2000, and so on down to guest 1.
        for (int guest = guests; guest > 0; --guest) {
            const std::string id = fmt::format("guest {}", guest);
            database.Run("INSERT INTO players(id) VALUES(?)", {id});
            database.Run("INSERT INTO former_guests VALUES(?, ?, 0)",
                         {id, guest == guests ? ann.id : fmt::format("guest {}", guest + 1)});
        }
        for (int message = 0; message < messages; ++message)
            database.Run("INSERT INTO messages VALUES('guest 1', ?, '{}', 0)", {std::to_string(message)});
        all.Commit();
    }
    services.emplace();
    EXPECT_EQ(ann.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    EXPECT_FALSE(exists(ann));
    EXPECT_FALSE(exists(first));
    EXPECT_TRUE(exists(second));
    services.reset();
    EXPECT_FALSE(server::Database(file).Row("SELECT id FROM players WHERE id LIKE 'guest %'"));
}

TEST_F(AccountsTest, ReportsArePrivateAndDeletedWithThePlayer) {
    const TestClient player, other;
    const auto event = [](const char* installation, const std::string& account, const char* name) {
        Value::Map core{{"user_id", installation}};
        if (!account.empty()) core.Set("backend_id", account);
        return Value(Value::Map{{"core", core}, {"common", Value::Map{{"player_name", name}}}});
    };
    const auto chunk = [](Value::List events) { return WriteJson(Value::Map{{"events", std::move(events)}}); };
    const auto folder = data.folder / "services";

    // The player's client sends all of these, so the server has to go by the ids within the
    // events. The phone reports for two accounts, and the tablet's event names none.
    for (const Value::List& events :
         {Value::List{event("phone", "", "not yet"), event("phone", player.id, "Ann"), event("tablet", "", "Bob")},
          Value::List{event("phone", other.id, "Ann's brother")}, Value::List{event("phone", player.id, "Ann")}})
        EXPECT_EQ(player.Post("/v1.0/analytics/send", chunk(events)), 200);

    using std::filesystem::perms;
    const auto othersMay = [](const std::filesystem::path& path) {
        return std::filesystem::status(path).permissions() & (perms::group_all | perms::others_all);
    };
    EXPECT_EQ(othersMay(folder / "services.db"), perms::none);
    EXPECT_EQ(othersMay(folder / "reports"), perms::none);

    EXPECT_EQ(player.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    // The tablet was offline until now.
    EXPECT_EQ(other.Post("/v1.0/analytics/send", chunk({event("tablet", player.id, "Ann")})), 200);
    // Whole files are compared, which shows that the first chunk was rewritten to keep Bob's event
    // alone. The phone's event without an account is gone as well, since the phone also reported
    // for the deleted player. The late event of the tablet must not be stored.
    std::vector<std::string> kept;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder / "reports"))
        if (file.is_regular_file()) kept.push_back(ReadFile(file.path()).value());
    EXPECT_THAT(kept, testing::UnorderedElementsAre(chunk({event("tablet", "", "Bob")}) + "\n",
                                                    chunk({event("phone", other.id, "Ann's brother")}) + "\n"));
}

TEST_F(AccountsTest, ReportsOfAGuestBelongToTheNextAccount) {
    const TestClient guest, ann;
    const auto send = [](const TestClient& player, const std::string& account) {
        const std::string event = R"({"core":{"user_id":"phone","backend_id":")" + account + "\"}}";
        EXPECT_EQ(player.Post("/v1.0/analytics/send", R"({"events":[)" + event + "]}"), 200);
    };
    const auto countReports = [this, &ann] {
        const Value exported = ParseJson(services->Execute("export " + ann.id));
        return exported.As<Value::Map>()->Find("reports")->As<Value::List>()->size();
    };
    for (const std::string& account : {std::string(), guest.id, ann.id}) send(ann, account);
    // Ann's own report counts, and so does the one without an account, as it comes from the same
    // phone. The guest's is missing until the next request says that the guest led to ann.
    EXPECT_EQ(countReports(), 2u);
    EXPECT_EQ(ann.Post("/v1.0/teams/users/" + ann.id + "/replace", R"({"guestToken":")" + guest.token + "\"}"), 200);
    EXPECT_EQ(countReports(), 3u);

    // Earlier builds moved the reports of such guests.
    services.reset();
    // Lays out the files as those builds left them: an empty folder below "left", and a chunk in a
    // folder named after "nobody" and the stem of an existing entry. This chunk raises the count
    // from 3 to 4.
    const std::filesystem::path reports = data.folder / "services/reports", month = reports / "accounts";
    const auto moved = std::filesystem::directory_iterator(month / "nobody")->path().stem();
    std::filesystem::create_directories(reports / "left/some guest" / moved);
    ReplaceFile(month / ("nobody-" + moved.string()) / "some guest.jsonl", "{\"events\":[]}\n");
    services.emplace();
    EXPECT_EQ(countReports(), 4u);
    EXPECT_EQ(ann.Post("/v1.0/gdpr/delete", R"({"aaid":""})"), 200);
    for (const auto& file : std::filesystem::recursive_directory_iterator(reports))
        EXPECT_FALSE(file.is_regular_file()) << file.path();
}

// Deleting the player would delay all others.
TEST_F(AccountsTest, InventedInstallationsDoNotCreateManyFiles) {
    const TestClient player;
    constexpr std::size_t installations = 100;
    for (std::size_t number = 0; number < installations; ++number) {
        const Value::Map core{{"user_id", std::to_string(number)}, {"backend_id", player.id}};
        const Value::List events{Value::Map{{"core", core}}};
        EXPECT_EQ(player.Post("/v1.0/analytics/send", WriteJson(Value::Map{{"events", events}})), 200);
    }
    const auto folder = std::filesystem::directory_iterator(data.folder / "services/reports/accounts")->path();
    // At most 30 entries hold the reports of 100 installations, so some must share one. The export
    // still has to find all 100.
    EXPECT_LE(std::ranges::distance(std::filesystem::directory_iterator(folder)), 30);
    const Value exported = ParseJson(services->Execute("export " + player.id));
    EXPECT_EQ(exported.As<Value::Map>()->Find("reports")->As<Value::List>()->size(), installations);
}

TEST_F(AccountsTest, OperatorExportsAndDeletesAPlayer) {
    const TestClient player;
    const std::string signIn = R"({"token":"google:ann"})";
    player.Post("/v1.0/auth/google/connect", signIn);
    player.Post("/v1.0/profile", R"({"profile":"a saved game"})");
    player.Post("/v1.0/analytics/send",
                R"({"events":[{"core":{"backend_id":")" + player.id + R"("},"id":"an event"}]})");
    const std::string data = services->Execute("export " + player.id);
    EXPECT_NO_THROW(ParseJson(data));
    for (const char* part : {"google", "a saved game", "an event"}) EXPECT_THAT(data, testing::HasSubstr(part));
    services->Execute("delete " + player.id);
    EXPECT_THROW(services->Execute("export " + player.id), Exception);
    // A new player can connect the same name only if the deletion also removed the link.
    // Otherwise, the reply would be 409.
    EXPECT_EQ(TestClient().Post("/v1.0/auth/google/connect", signIn), 200) << "the same person plays again";
}

// A restored backup doesn't know the players who registered later.
TEST_F(AccountsTest, OperatorExportsAndDeletesReportsOfAnUnknownPlayer) {
    const TestClient player;
    // Each text serves as account and as installation, so the empty one makes a report that names
    // neither. It must not be counted for "former".
    for (const char* account : {"former", ""})
        player.Post("/v1.0/analytics/send",
                    fmt::format(R"({{"events":[{{"core":{{"backend_id":"{}","user_id":"{}"}}}}]}})", account, account));
    const Value exported = ParseJson(services->Execute("export former"));
    EXPECT_EQ(exported.As<Value::Map>()->Find("reports")->As<Value::List>()->size(), 1u);
    services->Execute("delete former");
    EXPECT_THROW(services->Execute("export former"), Exception);
    EXPECT_THROW(services->Execute("delete"), Exception) << "would delete the events of all unknown players";
}

TEST_F(AccountsTest, ReportsDoNotFillThePlayersDisk) {
    const TestClient player;
    // Slightly more than 1 MB, so twelve chunks exceed the 10 MB allowed below. The server accepts
    // all of them with 200 and has to limit what it keeps.
    const std::string chunk = R"({"events":[{"note":")" + std::string(1'000'000, 'a') + "\"}]}";
    for (int count = 0; count < 12; ++count) ASSERT_EQ(player.Post("/v1.0/analytics/send", chunk), 200);
    std::uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(data.folder / "services/reports"))
        if (file.is_regular_file()) bytes += file.file_size();
    EXPECT_GE(bytes, 1'000'000);
    EXPECT_LE(bytes, 10'000'000);
}

TEST_F(AccountsTest, TokensExpire) {
    const TestClient player;
    Clock::MoveWallClock(std::chrono::hours(2));
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Status, 401);
    Refresh(player.refreshToken);
}

TEST_F(AccountsTest, ServerSimulatesFaults) {
    const TestClient player;
    services->SetBehaviour("500");
    services->SetBehaviour("garbage", "/v1.0/profile");
    EXPECT_EQ(player.Post("/v1.0/player", "{}"), 500);
    EXPECT_THROW(ParseJson(player.Request("GET", "/v1.0/profile").Content), JsonError);
    // Without a path, a command also replaces what was set for a single path, so the profile is no
    // longer garbage.
    services->SetBehaviour("up");
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Status, 404);
    EXPECT_EQ(services->RecentRequests().back(), "GET /v1.0/profile 404");

    services->SetBehaviour("offline");
    EXPECT_THROW(player.Request("GET", "/v1.0/profile"), TransportException);
    services->SetBehaviour("up", "/v1.0/profile");
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Status, 404);
    EXPECT_THROW(player.Post("/v1.0/player", "{}"), TransportException);
    services->SetBehaviour("500");
    EXPECT_EQ(player.Post("/v1.0/player", "{}"), 500) << "the latest command applies";
    services->SetBehaviour("up");
    services->SetBehaviour("slow:10");
    const Task<HttpResponse> response = HttpClient().Send({.Uri = "https://backend.brisklane.example/v1.0/profile"});
    MainQueue::WaitForOutsideWork(std::chrono::seconds(5));
    // The reply is held back for 10: it is still missing after 9, and there after 11.
    Run(9);
    EXPECT_FALSE(response.IsDone());
    Run(2);
    EXPECT_TRUE(response.IsDone());
    EXPECT_THROW(services->SetBehaviour("badly"), FormatException);
}
