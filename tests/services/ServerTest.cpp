/*
 * Puts the services under strain: callers that stall, readers beside a writer, oversized input, a
 * taken port, a damaged database and control orders. The tests start their own services, since
 * several need to choose the folder, the port or the moment of start and stop. Only the test of
 * the readers does without a server and drives Router and Store directly, with promises that fix
 * the order of its threads.
 */
#include <arpa/inet.h>
#include <fstream>
#include <future>
#include <gmock/gmock.h>
#include <list>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "services/frame/Router.h"
#include "tests/kit/MakersServices.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::PlainPlayer;

namespace {

using ServerTest = kit::WorldTest;

// Somebody who calls the server and says little.
class Caller {
public:
    Caller(const std::string& address, const std::string& says) : line(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(static_cast<std::uint16_t>(std::stoi(address.substr(address.find(':') + 1))));
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(line, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
        EXPECT_EQ(send(line, says.data(), says.size(), MSG_NOSIGNAL), static_cast<ssize_t>(says.size()));
    }
    ~Caller() { close(line); }
    // A copy would close the same descriptor a second time. This rules out moving as well, so the
    // callers live in a std::list, which builds them in place.
    Caller(const Caller&) = delete;

private:
    const int line;
};

std::string Score(const std::string& level, const std::string& stars) {
    return R"({"name":"Ann","teamId":"","metadata":null,"level":)" + level + R"(,"stars":)" + stars + "}";
}

}  // namespace

TEST_F(ServerTest, SlowAndSilentCallersKeepNobodyWaiting) {
    const kit::MakersServices services;
    std::list<Caller> callers;
    // Three hundred connections stay open: silent ones, ones cut off within the request line, and
    // ones that promise nine bytes of body and send one.
    for (const char* says :
         {"", "POST /v1.0/auth/register HT", "POST /v1.0/player HTTP/1.1\r\nContent-Length: 9\r\n\r\n{"})
        for (int number = 0; number < 100; ++number) callers.emplace_back(services.Address(), says);
    const double begun = Clock::RealTime();
    const PlainPlayer player;
    EXPECT_EQ(player.Post("/v1.0/player", R"({"name":"Ann"})"), 200);
    EXPECT_LT(Clock::RealTime() - begun, 5);
}

TEST_F(ServerTest, ReadersGoSideBySideWhileOneChanges) {
    services::Store store(data.folder / "some.db");
    store.Run("CREATE TABLE counts(count INTEGER)");
    store.Run("INSERT INTO counts VALUES(1)");
    services::Router router(store);
    const auto count = [&store] { return store.Row("SELECT count FROM counts")->All(); };
    std::promise<void> oneReads, otherHasRead;
    // Gives up after ten seconds, so readers that block each other fail the test and don't hang
    // it. A promise hands out its future only once, so each may be waited for once.
    const auto waits = [](std::promise<void>& moment) {
        if (moment.get_future().wait_for(std::chrono::seconds(10)) != std::future_status::ready)
            throw services::Refusal(503);
    };
    router.AddOpen("GET /patient", [&](const services::Request&) -> services::Answer {
        oneReads.set_value();
        waits(otherHasRead);
        return count();
    });
    router.AddOpen("GET /quick", [&](const services::Request&) -> services::Answer { return count(); });
    router.AddOpen("GET /counting", [&](const services::Request&) -> services::Answer {
        store.Run("UPDATE counts SET count = count + 1");
        return count();
    });

    const auto get = [&router](const char* path) { return router.Serve({"GET", path}); };
    auto patient = std::async(std::launch::async, get, "/patient");
    waits(oneReads);
    {
        // The reader on another thread still sees 1 while 100 is written here. The change is
        // dropped when the block ends, which is why /counting below gives 1 + 1 = 2 and not 101.
        const services::Store::Change change(store);
        store.Run("UPDATE counts SET count = 100");
        EXPECT_EQ(std::async(std::launch::async, get, "/quick").get().body, R"({"count":1})");
    }
    EXPECT_EQ(get("/counting").body, R"({"count":2})") << "a reader may find something to change";
    // /patient has been open until now, so the requests above were answered beside it.
    otherHasRead.set_value();
    EXPECT_EQ(patient.get().status, 200);
    EXPECT_EQ(get("/quick").body, R"({"count":2})");
}

TEST_F(ServerTest, EveryFieldAndBodyHasItsLimits) {
    const kit::MakersServices services;
    const PlainPlayer player;
    const std::string endless(100'000, 'a'), tooLong(1001, 'a');
    const auto text = [](const std::string& key, const std::string& value) {
        return "{\"" + key + "\":\"" + value + "\"}";
    };
    // In the last two scores the stars are three for each level below the given one: 3 * 1 = 3,
    // and 3 * 3074457345618258602 = 9223372036854775806. Only their size sets them apart, and the
    // large one is refused. A name of 1001 characters gives 400, one of 100,000 gives 413, though
    // a profile may be that long.
    const struct {
        std::string path, body;
        int status;
    } posts[] = {
        {"/v1.0/profile", text("profile", endless), 200},
        {"/v1.0/profile", text("profile", std::string(5 << 20, 'a')), 413},
        {"/v1.0/player", text("name", endless), 413},
        {"/v1.0/player", text("name", tooLong), 400},
        {"/v1.0/player", text("name", "Ann"), 200},
        {"/v1.0/teams", R"({"public":true,"name":")" + tooLong + "\"}", 400},
        {"/v1.0/teams", R"({"public":true,"name":"A","metadata":[{"key":"desc","value":")" + tooLong + "\"}]}", 400},
        {"/v1.0/teams", R"({"public":true,"name":"A","metadata":[{"key":"desc","value":"Hello"}]})", 200},
        {"/v2.0/leaderboard/score", Score("9223372036854775807", "9223372036854775807"), 400},
        {"/v2.0/leaderboard/score", Score("3074457345618258603", "9223372036854775806"), 400},
        {"/v2.0/leaderboard/score", Score("2", "3"), 200},
        {"/v1.0/friends/social/link", text("id", tooLong), 400},
        {"/v1.0/battlepass", text("transactionId", tooLong), 400},
    };
    for (const auto& post : posts)
        EXPECT_EQ(player.Post(post.path, post.body), post.status) << post.path << " " << post.body.substr(0, 60);
    EXPECT_EQ(player.Ask("GET", "/v1.0/leaderboard/global/teams").Status, 200);
}

TEST_F(ServerTest, ASecondOneSaysThatThePortIsTaken) {
    const services::Services first(data.folder / "first");
    const int port = std::stoi(first.Address().substr(first.Address().find(':') + 1));
    EXPECT_THROW(services::Services(data.folder / "second", "127.0.0.1", port), Exception);
}

TEST_F(ServerTest, ADamagedDatabaseIsSetAsideAndBegunAnew) {
    const std::filesystem::path folder = DataFolder::Root() / "services", file = folder / "services.db";
    {
        // The block ends the services before their file is read.
        const kit::MakersServices services;
        PlainPlayer();
    }
    const std::string whole = ReadFile(file).value();
    std::string holed = whole;
    // Half the file's length is overwritten from byte 4096 on, so its beginning stays intact. Of
    // 40,960 bytes, 4096 to 24,575 would become x.
    holed.replace(4096, holed.size() / 2, std::string(holed.size() / 2, 'x'));
    int number = 0;
    for (const std::string& damaged : {std::string("no database at all"), holed}) {
        std::ofstream(file) << damaged;
        const kit::MakersServices services;
        EXPECT_EQ(PlainPlayer().Post("/v1.0/player", R"({"name":"Ann"})"), 200);
        // The second damaged file gets a name of its own, so the first is kept.
        const std::string aside = ++number == 1 ? "services.db.bad" : "services.db.bad2";
        EXPECT_EQ(ReadFile(folder / aside), damaged);
    }
}

TEST_F(ServerTest, TakesSaneOrdersThatNoWebPageGives) {
    const services::Services services(data.folder / "alone", "127.0.0.1", 0, true);
    // The first three orders are the same and differ in Origin alone, a header that browsers add
    // to such requests. Even the server's own address is refused there.
    const struct {
        std::string order, origin;
        int status;
    } orders[] = {{"clock +60", "", 200},
                  {"clock +60", "http://" + services.Address(), 403},
                  {"clock +60", "https://somewhere.example", 403},
                  {"clock 9e300", "", 400},
                  {"clock -9000000000", "", 400},
                  {"clock +9000000000", "", 400},
                  {"clock", "", 400},
                  {"clock -60", "", 200}};
    for (const auto& order : orders) {
        HttpRequest request{"POST", "http://" + services.Address() + "/control", {}, order.order};
        if (!order.origin.empty()) request.SetHeader("Origin", order.origin);
        EXPECT_EQ(Finish(HttpClient().Send(request)).Status, order.status) << order.order << " " << order.origin;
    }
}
