/*
 * Fills a database in a temporary folder, starts the real services on it and sends them requests
 * over HTTP from the same process. One Crowd holds the database, the services and the client, and
 * all benchmarks share it. Each benchmark is a function that sends one request, registered under a
 * name of its own.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/data/HttpClient.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/World.h"
#include "server/Services.h"
#include "server/framework/Database.h"
#include "server/framework/Time.h"

// Measures the requests to the game server that depend on all stored players. There are 100,000 of them, all in teams,
// who have asked for lives and given some, and 300,000 guests without a name. The player who sends the requests has 200
// friends. Goal: at most 10 ms per request.
namespace server {
namespace {

constexpr int players = 100'000, guests = 300'000, teamSize = 25, friends = 200;

// The order of the constructor matters: the tables must exist before Fill writes rows, and the
// rows must be there before the services open the folder again. Only then can the measured player
// register.
class Crowd {
public:
    Crowd() {
        { const Services empty(folder.path); }  // creates the tables
        Fill();
        // Port 0 lets the system choose a free port, so Send has to ask for the address.
        services.emplace(folder.path, "127.0.0.1", 0, true);
        const Value state = Send("POST", "/v1.0/auth/register");
        // The requests before this have no token. From here on, Send adds it to each request.
        token = Text(state, "idToken");
        refreshToken = Text(state, "refreshToken");
        Send("POST", "/v1.0/player", R"({"name":"Ann","countryCode":"DE"})");
        Send("POST", "/v2.0/leaderboard/score", R"({"name":"Ann","teamId":"","level":9,"stars":9,"metadata":null})");
        Send("POST", "/v1.0/teams/team7/requests");
        Value::List ids;
        // Befriends every 97th player. The last one is 199 * 97 = 19303, so all of them exist
        // among the stored players.
        for (int number = 0; number < friends; ++number) ids.push_back("social" + std::to_string(number * 97));
        Send("POST", "/v1.0/friends/social/befriend", WriteJson(Value::Map{{"ids", ids}, {"provider", 1}}));
    }

    // Waits for the reply and returns it parsed, so reading the JSON is part of the measured time.
    Value Send(const std::string& method, const std::string& path, const std::string& body = {}) {
        HttpRequest request{.Method = method, .Uri = "http://" + services->Address() + path};
        if (!token.empty()) request.SetHeader("Authorization", "Bearer " + token);
        if (!body.empty()) request.Content = body;
        const Task<HttpResponse> response = client.Send(std::move(request));
        // The main thread runs its own queue while it waits, so that work handed over by other
        // threads gets done.
        while (!response.IsDone()) {
            MainQueue::WaitForOutsideWork(std::chrono::seconds(5));
            MainQueue::Run();
        }
        // An error ends the run, so that failed requests are never measured as fast ones.
        if (response.Result().Status != 200) throw Exception(path + ": " + response.Result().Content);
        return ParseJson(response.Result().Content);
    }
    // Keeps the new refresh token, because the next call has to send it. The token for the
    // Authorization header stays the same.
    void Refresh() {
        refreshToken =
            Text(Send("POST", "/v1.0/auth/refresh", R"({"refreshToken":")" + refreshToken + R"("})"), "refreshToken");
    }

private:
    // Expects that the key exists and holds a string.
    static std::string Text(const Value& object, const char* key) {
        return *object.As<Value::Map>()->Find(key)->As<std::string>();
    }

    void Fill() const {
        Database database(folder.path / "services.db");
        // Puts all rows into one transaction, which is much faster than one for each of the many
        // inserts.
        Database::WriteTransaction all(database);
        const std::int64_t now = Now();
        for (int number = 0; number < players; ++number) {
            // Players 50 to 74 are in team2, for example, which makes 4000 teams altogether.
            const std::string id = "player" + std::to_string(number), team = "team" + std::to_string(number / teamSize);
            // Two of three players are in DE, which is the country that CountryBoard asks for.
            database.Run("INSERT INTO players(id, name, country) VALUES(?, 'Bob', ?)", {id, number % 3 ? "DE" : "FR"});
            // The stars spread over 0 to 240, so hundreds of players share each value. The time
            // differs for every player.
            database.Run("INSERT INTO scores(player, level, stars, since) VALUES(?, 81, ?, ?)",
                         {id, number * 7919 % 241, now - number});
            database.Run("INSERT INTO social_ids VALUES(?, ?)", {id, "social" + std::to_string(number)});
            database.Run("INSERT INTO identity_tokens VALUES(?, ?, ?)", {id, id, now + hour});
            database.Run("INSERT INTO refresh_tokens VALUES(?, ?, ?, '')", {id, id, id});
            // The first player of each team creates it, before any member is added.
            if (number % teamSize == 0)
                database.Run(
                    "INSERT INTO teams(id, name, open, metadata, requiredLevel, created) VALUES(?, 'T', 1, '[]', 0, ?)",
                    {team, now});
            database.Run("INSERT INTO members VALUES(?, ?, ?, ?)", {id, team, number % teamSize == 0, now});
            database.Run("INSERT INTO life_requests VALUES(?, ?)", {id, now - minute});
            // Everyone gives to the first player of the own team: player 60 gives to player 60 /
            // 25 * 25 = 50.
            database.Run("INSERT INTO lives(giver, taker, requested, gifted) VALUES(?, ?, ?, ?)",
                         {id, "player" + std::to_string(number / teamSize * teamSize), now - minute, now});
        }
        for (int number = 0; number < guests; ++number)
            database.Run("INSERT INTO players(id) VALUES(?)", {"guest" + std::to_string(number)});
        all.Commit();
    }

    // Declared first, so the folder is removed only after the client and the services are gone.
    const TemporaryFolder folder;
    std::optional<Services> services;
    HttpClient client;
    std::string token, refreshToken;
};

void MeasureRequest(benchmark::State& state, const std::function<void(Crowd&)>& ask) {
    // Built once at the first call, because filling the database takes long. Changes made by one
    // benchmark therefore remain for the following ones.
    static Crowd crowd;
    // Asks once before the measurement, so that one-time work does not count.
    ask(crowd);
    for (auto _ : state) ask(crowd);
}

// Exists for its initializer, which registers the benchmarks before main starts.
const bool listed = [] {
    // Measures real time, because the main thread mostly waits and its own CPU time would leave
    // out the work of the services.
    const auto add = [](const char* name, std::function<void(Crowd&)> ask) {
        benchmark::RegisterBenchmark((std::string("Services/") + name).c_str(), MeasureRequest, std::move(ask))
            ->Unit(benchmark::kMillisecond)
            ->UseRealTime();
    };
    // The inner function keeps only the pointer, which is enough for the string literals below.
    const auto get = [](const char* path) { return [path](Crowd& crowd) { crowd.Send("GET", path); }; };
    add("WorldBoard", get("/v1.0/leaderboard/global/players"));
    add("CountryBoard", get("/v1.0/leaderboard/de/players"));
    add("FriendsBoard", get("/v1.0/leaderboard/friends"));
    add("TeamBoard", get("/v1.0/leaderboard/global/teams"));
    add("OwnTeam", get("/v1.0/teams/user"));
    add("Refresh", [](Crowd& crowd) { crowd.Refresh(); });
    // Adds one more player with every request.
    add("Register", [](Crowd& crowd) { crowd.Send("POST", "/v1.0/auth/register"); });
    return true;
}();

}  // namespace
}  // namespace server
