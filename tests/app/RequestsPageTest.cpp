/*
 * Plays one scripted session against the test server, keeps an example exchange for each route,
 * and turns the result into docs/requests.md. While SendAllRequests runs, the listener hands
 * exchanges to Note, which stores them in `examples` under the route's name. Write then goes
 * through the server's route table and looks up each name there, so a route without an example
 * fails the test. The page is compared with the file on disk, so text that differs between runs
 * has to be replaced before it is stored.
 */
#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <regex>

#include "backend/accounts/PreviousAccount.h"
#include "backend/clients/QuvoBattlePassAPIManager.h"
#include "backend/clients/QuvoLeaderboardManager.h"
#include "backend/clients/QuvoLeagueManager.h"
#include "backend/clients/QuvoStarsTournementManager.h"
#include "backend/clients/QuvoTeamManager.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/Outbox.h"
#include "backend/wire/AccountRecords.h"
#include "backend/wire/ProfileBody.h"
#include "engine/core/Content.h"
#include "engine/core/DateTime.h"
#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "foundation/network/BackendSettings.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "privacy_growth/consent/LocationCheck.h"
#include "server/framework/Router.h"
#include "tests/app/MarkdownAnchor.h"
#include "tests/kit/ProjectRoot.h"
#include "tests/server/ClientsTest.h"

using namespace brisklane;

namespace {

// This text describes what the code below does to the examples: the limit of three elements and
// the `…` come from Shorten, and most CAPITALS from Normalized. Change them together.
constexpr const char* intro =
    R"(# What the game requests

A test generates this page. After a change to requests or replies, write it again:

    BRISKLANE_WRITE=1 ./test -R RequestsPage

These are all requests that the game sends to its server, each with an example from our own. [The game server](server.md#write-another-server) explains what else another server must know.

- **token**: the request has a header `Authorization: Bearer IDTOKEN`, with the `idToken` of the player. Reply 401 if you don't know it any more.
- **id**: the request has a header `quvo-message-id`, which identifies it when it [arrives again](server.md#replies).
- You can ignore `hash`, `gamedataHash` and the header `quvo-gamedata-hash`. They identify the game data that the player has.
- Words in CAPITALS stand for any text. If a path matches two requests, the one with fewer such words applies: `teams/user` is never `teams/TEAM`.
- Reply 400 if a body has the wrong format. With a refusal, you may send a reason, such as `{"error": "not in a team"}`. The game writes it to its log.
- In the examples, lists of more than three elements end after the first, long texts end in `…`, and times are in UTC.

)";

// `maxLineLength` doesn't count the brackets around a value or the comma after it. `maxTextLength`
// counts bytes, not characters. A list longer than `maxListLength` is cut to one element, not to
// three.
constexpr std::size_t maxLineLength = 110, maxTextLength = 80, maxListLength = 3;

// Writes a value on one line if that is short enough, otherwise on several. Each line is indented by `indent`; the
// first one also starts with a key, which takes `name` characters.
std::string Show(const Value& value, std::size_t indent = 0, std::size_t name = 0) {
    const auto* map = value.As<Value::Map>();
    const auto* list = value.As<Value::List>();
    if (!map && !list) return WriteJson(value);
    // The parts are written first, each choosing its own layout, because their text decides
    // whether this value fits on one line. The 4 added to the key's size stands for two quotes, a
    // colon and a space: `"id": ` takes 6.
    std::vector<std::string> parts;
    if (map)
        for (const auto& [key, held] : *map)
            parts.push_back(fmt::format("\"{}\": {}", key, Show(held, indent + 2, key.size() + 4)));
    if (list)
        for (const Value& held : *list) parts.push_back(Show(held, indent + 2));
    std::string inside = fmt::format("{}", fmt::join(parts, ", "));
    // With indent 2 and a name of 6, up to 102 characters inside stay on one line, since 2 + 6 +
    // 102 is 110. A line break inside means that a part was already split, so this value must be
    // split too.
    if (indent + name + inside.size() > maxLineLength || inside.find('\n') != inside.npos) {
        // `edge` ends at this value's own indentation, which puts the closing bracket there. The
        // parts stand two spaces further in, matching the `indent + 2` they were written with.
        const std::string edge = "\n" + std::string(indent, ' ');
        inside = edge + "  " + fmt::format("{}", fmt::join(parts, "," + edge + "  ")) + edge;
    }
    return map ? "{" + inside + "}" : "[" + inside + "]";
}

// Changes the value in place and goes down into lists and maps, so texts at any depth are cut.
void Shorten(Value& value) {
    if (auto* text = value.As<std::string>(); text && text->size() > maxTextLength) {
        // The text is longer than 80 bytes, so the byte at index 80 exists. Bytes of the form
        // 10xxxxxx continue a UTF-8 character: if one takes bytes 79 to 81, `end` steps back from
        // 80 to 79, and the whole character is dropped.
        std::size_t end = maxTextLength;
        while ((static_cast<unsigned char>((*text)[end]) & 0xC0) == 0x80) --end;  // don't cut a character in two
        *text = text->substr(0, end) + "…";
    }
    if (auto* list = value.As<Value::List>()) {
        // Four elements become one, while three stay. Cutting first saves work on elements that
        // are dropped anyway.
        if (list->size() > maxListLength) list->resize(1);
        for (Value& held : *list) Shorten(held);
    }
    // The loop runs over a copy of the map for its keys, and Find fetches the entry in the
    // original, which is the one to change.
    if (auto* map = value.As<Value::Map>())
        for (const auto& [key, held] : Value::Map(*map)) Shorten(*map->Find(key));
}

// Replaces times, ids and secrets, because they differ from run to run.
std::string Normalized(std::string text) {
    // Body parses the result, so a replacement must leave valid JSON. Only the seconds of a time
    // are reset; hours and minutes must already agree between runs. In `$011772366400` the group
    // is `$01`, written with two digits so that the number's first digit isn't read as part of the
    // group's number. The pattern ending in `$` matches only at the end, as in a path.
    const std::pair<const char*, const char*> changes[] = {
        {R"((\d\dT\d\d:\d\d):\d\d(\.\d+)?Z)", "$1:00Z"},
        {R"((refresh|id)(Token\W+)[0-9a-f]{64})", "$1$2$1 token"},
        {R"((secret\W+|android/)\w+)", "$1SECRET"},
        {R"(\b[0-9a-f]{40}\b)", "KEY"},
        {R"(_[0-9a-f]{12}$)", "_KEY"},
        {R"(("at"\W+)\d{10})", "$011772366400"},
        {R"(\b[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\b)", "GUID"},
    };
    for (const auto& [pattern, replacement] : changes)
        text = std::regex_replace(text, std::regex(pattern), replacement);
    return text;
}

// Normalizes before shortening, because a cut could remove the end of an id or key that the
// patterns need in full. Empty text stays empty, which lets Write leave out the line for a body.
std::string Body(const std::string& text) {
    if (text.empty()) return "";
    Value value = ParseJson(Normalized(text));
    Shorten(value);
    return Show(value);
}

// One exchange, ready to print: `path` includes the query, `sent` is empty if the request had no
// body, and `hasId` tells whether it carried the header `quvo-message-id`.
struct Example {
    std::string path, sent, reply;
    bool hasId;
};

class RequestsPage : public ClientsTest {
protected:
    RequestsPage() {
        services.SetListener([this](const server::Exchange& exchange) { Note(exchange); });
    }
    // The listener holds `this`, so it is removed before `examples` and `ignoredPlayers` are
    // destroyed. An exchange after that would reach members that no longer exist.
    ~RequestsPage() override { services.SetListener({}); }

    // Keeps the first success of each request as an example, unless it comes from one of the `ignoredPlayers`.
    void Note(const server::Exchange& exchange) {
        const auto& [request, answer, player, route] = exchange;
        // An exchange without a player passes the last check, so requests that need no token can
        // become examples whoever sends them.
        if (!route || answer.status != 200 || (!player.empty() && ignoredPlayers.contains(player))) return;
        std::string path = Normalized(request.path);
        for (const auto& [name, value] : request.query) path += "?" + name + "=" + value;
        // JSON is laid out by Body, other text shorter than 80 bytes is shown as it is, and
        // anything else appears only as its content type in parentheses.
        const std::string reply = answer.type == "application/json"    ? Body(answer.body)
                                  : answer.body.size() < maxTextLength ? Normalized(answer.body)
                                                                       : "(" + answer.type + ")";
        // try_emplace leaves an existing entry alone, so the order of requests in SendAllRequests
        // decides which one the page shows.
        examples.try_emplace(route->name,
                             Example{path, Body(request.body), reply, request.headers.contains("quvo-message-id")});
    }

    void SendAllRequests();
    void RequestFiles(const kit::TestClient& player, const std::string& reporter);
    std::string Write() const;

    std::set<std::string> ignoredPlayers;  // players whose requests are no examples
    std::map<std::string, Example> examples;
};

// Ann plays the game. Bob and Carol send requests without a game.
void RequestsPage::SendAllRequests() {
    SignIn();
    Finish(Outbox::Instance().SendAll());  // the server knows the name now, which the next reply contains
    Finish(session.RefreshIdentityToken());
    Finish(RequestUserLocationData(session.httpRequester, {}));
    const std::string ann = session.userID;
    const kit::TestClient bob;
    kit::TestClient carol;
    // Bob sends some requests before Ann does, such as the one for lives, and hers should be the
    // example. Carol isn't listed, so her requests count where no earlier one succeeded on the
    // same route.
    ignoredPlayers = {bob.id};
    bob.Post("/v1.0/player", R"({"name":"Bob"})");
    carol.Post("/v1.0/player", R"({"name":"Carol"})");

    SceneObject::Create("Cloud").Add<CloudProfileDataManager>();
    // The first round uploads a profile, so that the second download has one to fetch.
    for (int look = 0; look < 2; ++look) {  // the first time, the server has no profile yet
        Finish(CloudProfileDataManager::Instance()->DownloadProfileData());
        Store().SyncAllData();
        CloudProfileDataManager::Instance()->FinishUploads();
    }

    EXPECT_EQ(Finish(accounts.LinkWithFacebook("facebook:ann", "Ann", "ann")), AccountResult::ACCOUNT_LINKED);
    Finish(Outbox::Instance().SendAll());
    accounts.SocialBefriend(facebookProvider, {"bob", "carol"});

    auto& teams = TeamClient();
    const std::vector<KeyValue> look{{"badge", "clan_badge_1"}, {"desc", "Everybody helps."}, {"requiredLevel", "0"}};
    // Ann needs a team of her own with a second member: Bob asks to join, she accepts, and the
    // steps up to LeaveTeam use him for gifts and for the kick.
    const std::string team = Get(teams.CreateTeam({"Alpha", false, look})).id;
    EXPECT_EQ(bob.Post("/v1.0/teams/" + team + "/requests"), 200);
    Get(teams.GetJoinTeamRequests(team));
    EXPECT_TRUE(Finish(teams.JoinTeamRequestResponse(team, {bob.id, true})).isAccepted);
    EXPECT_TRUE(Finish(teams.EditTeam(team, {true, look})));
    Get(teams.GetTeamMembers(team));
    Get(teams.GetTeam(team));

    EXPECT_EQ(bob.Post("/v1.0/gifting/request"), 200);
    Get(teams.RequestLives());
    EXPECT_EQ(bob.Post("/v1.0/gifting/requests/" + ann + "/help"), 200);
    EXPECT_EQ(bob.Post("/v1.0/battlepass", R"({"transactionId":"GPA.1"})"), 200);
    // Fetched after Bob's help, because the steps below take the first gifter and the first chest
    // from this reply. `at(0)` throws if either list is empty.
    const auto own = Get(teams.GetMyTeam());
    EXPECT_TRUE(Finish(teams.SendLives(bob.id, 5)));
    const TeamChestStarsRequestData chest{own.chests.at(0).id, team, 3};
    EXPECT_TRUE(Finish(Outbox::Instance().Enqueue(OutboxKind::TeamChestStars, ToJson(chest))));
    EXPECT_EQ(Finish(teams.ClaimLife(bob.id, own.gifting->gifters.at(0).gifted)), Reply::Accepted);
    // Ann removes Bob while she still belongs to the team, and leaves it before she joins another
    // below.
    EXPECT_TRUE(Finish(teams.KickTeamMember(bob.id, team)));
    EXPECT_TRUE(Finish(teams.LeaveTeam(team)));

    const auto found = Get(teams.SearchTeam("er"));
    // Collects teams that anyone may enter at level 0. At least two are needed: one to join
    // directly and one for a join request; `at` throws if there are fewer.
    std::vector<std::string> open;
    for (const TeamResponseData& one : found.teams)
        if (one.isPublic && one.GetMetaDataValue("requiredLevel") == "0") open.push_back(one.id);
    Get(teams.JoinTeam(open.at(0)));
    EXPECT_TRUE(Finish(teams.JoinTeamRequest(open.at(1))).isAccepted);

    auto& boards = LeaderboardClient();
    const std::vector<KeyValue> trophies{{"league_trophies", "2"}};
    EXPECT_TRUE(Finish(boards.PostScore({"Ann", open.at(1), 12, 30, trophies})));
    Get(boards.GetGlobalLeaderboard());
    Get(boards.GetCountryLeaderboard("de"));
    Get(boards.GetFriendsLeaderboard());
    Get(boards.GetTeamsLeaderboard());
    Get(boards.GetTeamMembersLeaderboard(open.at(0)));
    Get(boards.GetTeamScore(open.at(0)));
    EXPECT_TRUE(Finish(QuvoBattlePassAPIManager::Instance().UpdateBattlePass({.transactionId = "GPA.2"})));

    auto& league = LeagueClient();
    auto& stars = TournamentClient();
    const std::string now = DateTime{Clock::UtcNow(), DateTime::Zone::Utc}.ToText();
    EXPECT_TRUE(Finish(league.PostScore({.stars = 3, .scoredAt = now})));
    EXPECT_TRUE(Finish(stars.PostScore({.level = 12, .stars = 3, .name = "Ann", .scoredAt = now})));
    // The id is kept for later: after the clock has moved, both EndLeague and EndTournament are
    // called with it.
    const auto running = Get(league.GetLeagueDetails());
    Get(league.GetLeagueScore());
    Get(stars.GetTournamentDetails());

    CrossPromoManager::Instance().Init(Log(), session.httpRequester);
    Finish(CrossPromoManager::Instance().FetchCampaigns());
    RequestFiles(bob, ann);

    // Scores and details have to be sent and fetched before this jump, since the calls below end
    // the league and tournament that were running then. Carol's token also dates from before it,
    // so she renews it before her next request.
    Clock::MoveWallClock(std::chrono::days(8));
    EXPECT_TRUE(Finish(league.EndLeague(running.id)));
    EXPECT_TRUE(Finish(stars.EndTournament(running.id)));

    EXPECT_TRUE(Finish(accounts.LogoutWithFacebook()));
    carol.RenewToken();
    // Connecting `google:carol` to Carol's account first is what makes Ann's LinkWithGoogle below
    // answer ACCOUNT_LOGIN instead of ACCOUNT_LINKED.
    EXPECT_EQ(carol.Post("/v1.0/auth/google/connect", R"({"token":"google:carol"})"), 200);
    EXPECT_EQ(carol.Post("/v1.0/profile", WriteProfileBody({{{"CurrentMatchThreeLevel", "9"}}})), 200);
    // The player changes to an older account, but goes on with this game and its team.
    EXPECT_EQ(Finish(accounts.LinkWithFacebook("facebook:ann", "Ann", "ann")), AccountResult::ACCOUNT_LINKED);
    // Puts this game at level 12, ahead of the 9 in the profile that Carol has just stored, before
    // the player enters her account.
    player.CurrentMatchThreeLevel = 12;
    EXPECT_EQ(Finish(accounts.LinkWithGoogle("google:carol")), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(Finish(accounts.EnterLinkedAccount()), AccountChange::Changed);
    Finish(PreviousAccount::Instance().Settle());
    // Comes last, because the requests above need the account.
    EXPECT_TRUE(Finish(accounts.DeleteUser()));
}

// Requests files by their addresses, and sends reports.
void RequestsPage::RequestFiles(const kit::TestClient& player, const std::string& reporter) {
    const std::filesystem::path folder = DataFolder::Root() / "services", fresh = data.folder / "new";
    ReplaceFile(fresh / "levels/1.txt", "a new level");
    // Both variants are published, since the manifests of both are requested below. This must come
    // before the key and the bundle's path are read from the folder.
    for (const char* variant : {"default", "generous"})
        server::ChangeGameData({.publish = fresh, .variant = variant}, folder, BackendSettings::Host());
    const std::string key = ReadFile(folder / "gamedata/references/default").value();
    std::string levels;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder / "gamedata/files"))
        if (file.path().filename() == "levels.bundle") levels = file.path().lexically_relative(folder / "gamedata");
    const std::string pass = std::filesystem::directory_iterator(Content::Root() / "bundles")->path().filename();
    const Value::Map client = ParseObject(Content::Read("pylon/client/manifest.json").value());
    const std::string game = "/v1.0/" + PlainText(*client.Find("game"));
    // The secret follows `android/`, where Normalized replaces it, so the page shows SECRET
    // instead.
    const std::string build = game + "/1.0.0/android/" + PlainText(*client.Find("secret"));
    for (const std::string& path :
         {std::string("/"), build + "/manifest.json", build + "/generous/manifest.json",
          game + "/" + key + "/manifest.json", game + "/default", "/" + levels, "/packaged/1/" + pass,
          std::string("/media/1/lantern_pier.png"), "/" + reporter + "/picture", std::string("/terms-of-service"),
          std::string("/privacy-policy"), std::string("/campaigns/lantern_pier")})
        EXPECT_EQ(player.Request("GET", path).Status, 200) << path;
    const Value::Map event{{"event_name", "level_up"},
                           {"core", Value::Map{{"backend_id", reporter}, {"user_id", "d1"}}}};
    for (const char* path : {"/v1.0/analytics/send", "/v1.0/analytics/blob"})
        EXPECT_EQ(player.Post(path, WriteJson(Value::Map{{"events", Value::List{event}}})), 200);
}

// Call it after SendAllRequests. Sections and table rows follow the order of the server's routes,
// not the order in which requests were sent.
std::string RequestsPage::Write() const {
    std::string table = "| request | needs |\n| --- | --- |\n", all;
    for (const server::Route& route : services.Routes()) {
        const auto found = examples.find(route.name);
        // EXPECT lets the loop go on, so one run names all routes that lack an example. The
        // `continue` then keeps the end iterator from being dereferenced.
        EXPECT_NE(found, examples.end()) << "SendAllRequests must send " << route.name;
        if (found == examples.end()) continue;
        const auto& [path, sent, reply, hasId] = found->second;
        // `token` comes from the route itself, but `id` from the recorded example. A route with
        // both gets `token, id`. The header values are fixed placeholders, not recorded ones.
        std::string needs = route.forPlayers ? "token" : "", headers;
        if (route.forPlayers) headers += "Authorization: Bearer IDTOKEN\n";
        if (hasId) {
            needs += needs.empty() ? "id" : ", id";
            headers += "quvo-message-id: GUID\n";
        }
        // The link leads to the heading written just below, so both must use the same route name.
        table += fmt::format("| [`{}`](#{}) | {} |\n", route.name, kit::AnchorOf(route.name), needs);
        all += fmt::format("\n### {}\n\n{}\n", route.name, route.about.description);
        if (!route.about.refusals.empty()) all += "\n";
        for (const auto& [status, why] : route.about.refusals) all += fmt::format("- {}: {}\n", status, why);
        // `headers` and `sent` bring their own line ends and leave no gap when empty. The line
        // break after them makes the blank line between request and reply.
        all += fmt::format("\n```\n{} {}\n{}{}\n200\n{}\n```\n", route.method, path, headers,
                           sent.empty() ? "" : sent + "\n", reply);
    }
    return intro + table + all;
}

}  // namespace

TEST_F(RequestsPage, ListsAllRequestsToTheGameServer) {
    SendAllRequests();
    const std::string page = Write();
    const std::filesystem::path file = kit::ProjectRoot() / "docs/requests.md";
    // Writing happens before the comparison, so a run with the variable set compares the page with
    // itself. A route without an example still fails that run, although the file has been written
    // without it. A missing file counts as empty and so differs from the page.
    if (std::getenv("BRISKLANE_WRITE")) ReplaceFile(file, page);
    EXPECT_EQ(ReadFile(file).value_or(""), page) << "is out of date; its first lines say how to write it again";
}
