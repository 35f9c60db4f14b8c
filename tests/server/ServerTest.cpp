/*
 * Runs the web server, the router, the database and the complete backend under conditions that are
 * hard to reach in practice: slow clients, few threads, full disks, damaged files, missing locks
 * and data of earlier builds. Raw sockets send incomplete requests, and a steady clock measures
 * delays. Three functions of the C library are replaced for the whole process and obey global
 * switches, so a test that sets a switch must reset it. Tests of restarts keep the backend in an
 * optional: they stop it, edit its database directly and start it again on the same folder.
 */
#include <arpa/inet.h>
#include <cstdarg>
#include <dlfcn.h>
#include <fcntl.h>
#include <fstream>
#include <future>
#include <gmock/gmock.h>
#include <list>
#include <openssl/pem.h>
#include <openssl/x509.h>
#include <pthread.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <thread>
#include <unistd.h>

#include "engine/core/Finally.h"
#include "engine/core/Json.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/GZip.h"
#include "server/framework/Router.h"
#include "tests/kit/RealBackend.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::TestClient;

namespace {

using ServerTest = kit::WorldTest;

// Measures real time, because the test controls the game's clock.
class Watch {
public:
    double Seconds() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count(); }

private:
    // The steady clock doesn't jump when the system's time is set, so a limit in a test can't be
    // missed or met by accident.
    const std::chrono::steady_clock::time_point begun = std::chrono::steady_clock::now();
};

// A client that sends only part of a request.
class RawClient {
public:
    RawClient(const std::string& address, const std::string& text) : connection(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(static_cast<std::uint16_t>(std::stoi(address.substr(address.find(':') + 1))));
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(connection, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
        // Without MSG_NOSIGNAL, writing to a connection that the server has closed would end the
        // whole test process with a signal.
        EXPECT_EQ(send(connection, text.data(), text.size(), MSG_NOSIGNAL), static_cast<ssize_t>(text.size()));
    }
    ~RawClient() { close(connection); }
    // A copy would close the same connection a second time. This also rules out moving, so lists
    // have to create their clients in place.
    RawClient(const RawClient&) = delete;

    // True if a reply has arrived that begins like this.
    bool HasReceived(const std::string& words) const {
        // Peeking leaves the data in place, so this can be asked again and again and always
        // compares the beginning of the reply. If fewer bytes have arrived, the rest stays blank
        // and the comparison fails.
        std::string received(words.size(), ' ');
        return recv(connection, received.data(), received.size(), MSG_PEEK | MSG_DONTWAIT) > 0 && received == words;
    }
    bool IsClosed() const {
        char received = 0;
        // A count of 0 means that the server has closed the connection in order, and ECONNRESET
        // that it has dropped it. Unread data comes first: while some is left, this returns false
        // even for a closed connection.
        const ssize_t count = recv(connection, &received, 1, MSG_PEEK | MSG_DONTWAIT);
        return count == 0 || (count < 0 && errno == ECONNRESET);
    }
    // Returns everything that the server sends until it closes the connection.
    std::string ReceiveAll() const {
        std::string all;
        // Waits for each byte, so the test hangs if the server keeps the connection open. The
        // requests must therefore make it close, for example with HTTP/1.0.
        for (char received = 0; recv(connection, &received, 1, 0) > 0;) all += received;
        return all;
    }

private:
    const int connection;
};

// Limits the address space, so that the process can start only about this many more threads. `ulimit -u` wouldn't work,
// because it doesn't limit root.
class FewThreads {
public:
    explicit FewThreads(rlim_t count) {
        // Each thread with default attributes reserves this much address space, 256 MiB, so that a
        // few threads use up the limit and the memory of everything else hardly matters.
        constexpr rlim_t stack = 256 << 20;
        pthread_getattr_default_np(&attributes);
        pthread_attr_getstacksize(&attributes, &usualStack);
        SetStack(stack);
        getrlimit(RLIMIT_AS, &usualSpace);
        rlim_t pages = 0;
        // The first number in this file is the size of the process's address space in pages.
        std::ifstream("/proc/self/statm") >> pages;
        // For five threads, the limit is the current size plus 5 × 256 MiB for their stacks and
        // 128 MiB for other memory. The hard limit stays as it was, because a process without
        // privileges couldn't raise it again.
        const rlimit space{pages * static_cast<rlim_t>(sysconf(_SC_PAGESIZE)) + count * stack + stack / 2,
                           usualSpace.rlim_max};
        setrlimit(RLIMIT_AS, &space);
    }
    ~FewThreads() {
        // The space comes back first. The attributes are still needed to restore the usual stack
        // and are destroyed last.
        setrlimit(RLIMIT_AS, &usualSpace);
        SetStack(usualStack);
        pthread_attr_destroy(&attributes);
    }

private:
    void SetStack(std::size_t bytes) {
        // Changes the default for threads that start later. Running threads keep their stacks.
        pthread_attr_setstacksize(&attributes, bytes);
        pthread_setattr_default_np(&attributes);
    }
    pthread_attr_t attributes{};
    std::size_t usualStack = 0;
    rlimit usualSpace{};
};

// Returns a text that becomes as small as a saved game when it is compressed.
std::string VariedText(std::size_t bytes) {
    std::string text;
    // Joins the numbers 0, 7919, 15838 and so on to "0791915838…". The remainder keeps them below
    // 1,000,003, so their digits vary without a random source and the text is the same in each
    // run.
    for (std::int64_t number = 0; text.size() < bytes; ++number) text += std::to_string(number * 7919 % 1'000'003);
    text.resize(bytes);
    return text;
}

// These globals are read by the replaced functions below, which the server's threads call, too.
// They outlive a test, so each test that sets one restores it.
bool areLocksMissing = false;
std::optional<int> freeBlocks;  // of a disk with 10,000
// Atomic, because several threads can write to a disk at once. It is not reset, so tests compare
// it with an earlier value.
std::atomic<int> flushes = 0;

// The numbers are passed as text and inserted without a check, so that tests can send values at
// the edge of the 64-bit range.
std::string Score(const std::string& level, const std::string& stars) {
    return R"({"name":"Ann","teamId":"","metadata":null,"level":)" + level + R"(,"stars":)" + stars + "}";
}

}  // namespace

// Replaces the function of the C library, to simulate a file system without locks.
extern "C" int fcntl(int file, int command, ...) {
    va_list rest;
    va_start(rest, command);
    // The type of the third argument depends on the command. It is read as a pointer, the widest
    // of them, and passed on to the kernel unchanged.
    void* argument = va_arg(rest, void*);
    va_end(rest);
    // Only setting and querying a lock fail, with the error for a system that has no locks
    // available. Other commands, such as those for flags, still work.
    if (areLocksMissing && (command == F_SETLK || command == F_GETLK)) {
        errno = ENOLCK;
        return -1;
    }
    // Don't use dlsym: when the thread sanitizer reports a data race, it calls this function, and would hang.
    return static_cast<int>(syscall(SYS_fcntl, file, command, argument));
}
// Code that is compiled for large files can call the function by this name. Without the alias, its
// locks would bypass the switch.
extern "C" int fcntl64(int file, int command, ...) __attribute__((alias("fcntl")));

// Also replaces this function, to count how often the disk is asked to keep what was written.
extern "C" int fdatasync(int file) {
    ++flushes;
    // RTLD_NEXT finds the definition after this one, which is the C library's. A plain lookup by
    // name could find this function again and call itself without end.
    static const auto real = reinterpret_cast<int (*)(int)>(dlsym(RTLD_NEXT, "fdatasync"));
    return real(file);
}

// Also replaces this function, to simulate a disk that is nearly full.
extern "C" int statvfs(const char* path, struct statvfs* disk) {
    static const auto real = reinterpret_cast<int (*)(const char*, struct statvfs*)>(dlsym(RTLD_NEXT, "statvfs"));
    const int outcome = real(path, disk);
    // Overwrites the real numbers after the call. With 10,000 blocks in total, a value of 500
    // means that 5 percent are free.
    if (freeBlocks) disk->f_blocks = 10'000, disk->f_bavail = static_cast<fsblkcnt_t>(*freeBlocks);
    return outcome;
}

TEST_F(ServerTest, SlowAndSilentClientsDelayNobody) {
    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    // Lowers only the soft limit, and not beyond the hard one, so that the old value can be
    // restored.
    const rlimit usual{std::min<rlim_t>(1024, before.rlim_max), before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &usual);  // too few for all clients
    // Declared before the backend and the clients, so the limit is restored after they have closed
    // their connections.
    const Finally back([&before] { setrlimit(RLIMIT_NOFILE, &before); });
    const kit::RealBackend services;
    std::list<RawClient> clients;
    // The clients stop at three different points: before the first byte, within the first line,
    // and after one of nine bytes of the body. With 100 of each, 300 connections wait.
    for (const char* text :
         {"", "POST /v1.0/auth/register HT", "POST /v1.0/player HTTP/1.1\r\nContent-Length: 9\r\n\r\n{"})
        for (int number = 0; number < 100; ++number) clients.emplace_back(services.Address(), text);
    const Watch watch;
    const TestClient player;
    EXPECT_EQ(player.Post("/v1.0/player", R"({"name":"Ann"})"), 200);
    // Covers the creation of the player's client and its request, while the 300 others are still
    // connected.
    EXPECT_LT(watch.Seconds(), 5);
}

TEST_F(ServerTest, SlowClientsDoNotFillTheMemory) {
    // The limit for a single body is 1 GiB here, so a refusal below can't come from it. The reply
    // of 20 MiB is more than the reader takes.
    const server::WebServer server(
        "127.0.0.1", 0, server::ServerCertificate::Make("DNS:localhost"),
        [](const std::string&, const std::string&) { return server::WebServer::Limits{1 << 30}; },
        [](const server::WebRequest&) { return server::WebResponse{.body = std::string(20 << 20, 'a')}; });
    const std::string address = "127.0.0.1:" + std::to_string(server.Port());
    // None of the clients sends any of the announced body, so the server has to decide by the
    // length alone. The reader never fetches its large reply.
    const RawClient large(address, "POST / HTTP/1.1\r\nContent-Length: 140000000\r\n\r\n"),
        smaller(address, "POST / HTTP/1.1\r\nContent-Length: 110000000\r\n\r\n"),
        reader(address, "GET / HTTP/1.1\r\n\r\n");
    const Watch watch;
    while (!large.IsClosed() || !reader.HasReceived("HTTP/1.1 200")) ASSERT_LT(watch.Seconds(), 5);
    // The server drops the largest request to save memory, and the other one must survive this.
    EXPECT_FALSE(smaller.IsClosed());
}

// Otherwise, the client would read the body as its next reply.
TEST_F(ServerTest, RepliesToHeadRequestsEndAfterTheirHead) {
    // Port 0 lets the system choose a free port, which Address reports afterwards.
    const server::Services services(data.folder / "services", "127.0.0.1", 0, true);
    // Both requests are sent at once on one connection. The second one uses HTTP/1.0, so the
    // server closes the connection after it and ReceiveAll returns.
    const std::string replies =
        RawClient(services.Address(), "HEAD / HTTP/1.1\r\n\r\nGET / HTTP/1.0\r\n\r\n").ReceiveAll();
    // The second reply must begin directly after the blank line that ends the first head, with no
    // body in between.
    EXPECT_THAT(replies, testing::HasSubstr("\r\n\r\nHTTP/1.0 200 OK\r\n"));
}

TEST_F(ServerTest, StartsWithFewThreads) {
    // Must come before the server, which starts its threads while the limit applies, and is lifted
    // after the server has ended.
    const FewThreads five(5);
    const server::Services services(data.folder / "services", "127.0.0.1", 0, true);
    // Each call opens a connection of its own, and HTTP/1.0 makes the server close it after the
    // reply.
    const auto post = [&services](const char* path, const std::string& token, const std::string& body) {
        constexpr const char* request = "POST {} HTTP/1.0\r\nAuthorization: Bearer {}\r\nContent-Length: {}\r\n\r\n{}";
        return RawClient(services.Address(), fmt::format(request, path, token, body.size(), body)).ReceiveAll();
    };
    const std::string state = post("/v1.0/auth/register", "", "{}");
    // The text begins with the blank line after the head. The parser skips it as white space in
    // front of the JSON.
    const server::Fields player(ParseObject(state.substr(state.find("\r\n\r\n"))));
    EXPECT_THAT(post("/v1.0/gdpr/delete", player.Text("idToken"), R"({"aaid":""})"),
                testing::StartsWith("HTTP/1.0 200"));
}

TEST_F(ServerTest, ReplacesACertificateThatIsNotValid) {
    // The first certificate has expired and the second one isn't valid yet.
    const server::ServerCertificate::Dates cases[] = {{"20000101000000Z", "20010101000000Z"},
                                                      {"29990101000000Z", "30000101000000Z"}};
    for (const auto& dates : cases) {
        // Written before the backend starts, which finds it in its folder and must not use it.
        server::ServerCertificate::Make("DNS:*.brisklane.example", dates).Write(data.folder / "services");
        const kit::RealBackend services;
        EXPECT_NO_THROW(TestClient()) << dates.from;
    }
}

TEST_F(ServerTest, CertificateIsValidAtAnyTime) {
    const std::string text = server::ServerCertificate::Make("DNS:localhost").Certificate();
    // The length -1 means that the text ends with a zero byte. The BIO doesn't copy the text,
    // which therefore has to outlive it.
    BIO* memory = BIO_new_mem_buf(text.data(), -1);
    X509* certificate = PEM_read_bio_X509(memory, nullptr, nullptr, nullptr);
    for (std::time_t now : {std::time_t{86400}, std::time_t{4102444800}}) {  // 1970 and 2100
        // X509_cmp_time returns a negative number if the certificate's time is not after the given
        // one, a positive one if it is later, and 0 for an error. Strict comparisons make an error
        // fail in both lines.
        EXPECT_LT(X509_cmp_time(X509_get0_notBefore(certificate), &now), 0) << now;
        EXPECT_GT(X509_cmp_time(X509_get0_notAfter(certificate), &now), 0) << now;
    }
    X509_free(certificate);
    BIO_free(memory);
}

TEST_F(ServerTest, RequestsOnSeparateThreadsDelayNobody) {
    std::promise<void> end;
    const std::shared_future<void> ended = end.get_future();
    const server::WebServer server(
        "127.0.0.1", 0, server::ServerCertificate::Make("DNS:localhost"),
        [](const std::string&, const std::string& path) {
            // Bodies may have 100 bytes. The second value is set for reports alone, whose handler
            // blocks below.
            return server::WebServer::Limits{100, path == "/report"};
        },
        [&ended](const server::WebRequest& request) -> server::WebResponse {
            // Holds the reports until the test ends the rush. Other paths are answered at once.
            if (request.path == "/report") ended.wait();
            return {};
        });
    // Releases the reports on reset, or when the test ends early. It is declared after the server,
    // so the handlers stop waiting before the server is destroyed.
    std::optional<Finally> rush(std::in_place, [&end] { end.set_value(); });
    const std::string address = "127.0.0.1:" + std::to_string(server.Port());
    std::list<RawClient> reporters;
    for (int number = 0; number < 150; ++number) reporters.emplace_back(address, "GET /report HTTP/1.1\r\n\r\n");
    // The reports are still blocked here, so this reply shows that they don't occupy what other
    // requests need.
    EXPECT_EQ(Finish(HttpClient().Send({"GET", "http://" + address + "/"})).Status, 200);
    const Watch watch;
    while (std::ranges::none_of(reporters, [](const RawClient& one) { return one.HasReceived("HTTP/1.1 503"); }))
        ASSERT_LT(watch.Seconds(), 10) << "some requests must be refused at once";

    // From here on, reports are answered at once. The places that the rush has taken become free
    // only gradually, so the loop below tries again until one succeeds.
    rush.reset();
    const Watch after;
    while (Finish(HttpClient().Send({"GET", "http://" + address + "/report"})).Status != 200)
        ASSERT_LT(after.Seconds(), 10) << "requests must succeed again after the rush";
}

TEST_F(ServerTest, ManySlowRequestsDelayNobody) {
    // The server keeps 200 slow requests waiting and refuses more, so exactly 50 of the 250 must
    // get a 503.
    constexpr int accepted = 200, sent = 250;
    // 70 KiB stay below the limit of 100 KiB, so these requests are slow because of their size but
    // not too large.
    const std::string body(70 << 10, ' ');
    for (const std::string& request :
         {std::string("GET /slow HTTP/1.1\r\n\r\n"),
          fmt::format("POST / HTTP/1.1\r\nContent-Length: {}\r\n\r\n{}", body.size(), body)}) {
        std::promise<void> end;
        const std::shared_future<void> ended = end.get_future();
        const server::WebServer server(
            "127.0.0.1", 0, server::ServerCertificate::Make("DNS:localhost"),
            [](const std::string&, const std::string&) { return server::WebServer::Limits{100 << 10}; },
            [&ended](const server::WebRequest& one) -> server::WebResponse {
                // The quick request that the test sends during the rush. It has the same path as
                // the large ones but no body.
                if (one.path == "/" && one.body.empty()) return {};
                // A handler says by this exception that it needs long. The server then calls it
                // again in the background, where it may wait.
                if (one.path.starts_with("/slow") && !one.isInBackground) throw server::TakesLong();
                ended.wait();
                return {};
            });
        std::optional<Finally> rush(std::in_place, [&end] { end.set_value(); });
        const std::string address = "127.0.0.1:" + std::to_string(server.Port());
        std::list<RawClient> clients;
        for (int number = 0; number < sent; ++number) clients.emplace_back(address, request);
        const Watch watch;
        const auto countRefused = [&clients] {
            return std::ranges::count_if(clients, [](const RawClient& one) { return one.HasReceived("HTTP/1.1 503"); });
        };
        while (countRefused() < sent - accepted) ASSERT_LT(watch.Seconds(), 10) << request.substr(0, 50);
        // 200 requests are blocked at this moment, and a quick one still gets its reply.
        EXPECT_EQ(Finish(HttpClient().Send({"GET", "http://" + address + "/"})).Status, 200);
        // Setting the promise ends the waiting of all accepted requests, and of the later ones,
        // too.
        rush.reset();
        while (Finish(HttpClient().Send({"GET", "http://" + address + "/slow"})).Status != 200)
            ASSERT_LT(watch.Seconds(), 20) << "slow requests must succeed again after the rush";
        // HasReceived leaves the replies unread, so they can be counted again. The number is still
        // 50, which means that no request was refused after it had been accepted.
        EXPECT_EQ(countRefused(), sent - accepted) << request.substr(0, 50);
    }
}

TEST_F(ServerTest, RepliesDoNotWaitForLaterRequests) {
    std::promise<void> end;
    const std::shared_future<void> ended = end.get_future();
    constexpr int requests = 30;  // more than the server has threads
    std::atomic<int> arrived = 0;
    // The limits are asked for when the path of a request is known and before its handler runs, so
    // counting here tells how many requests have arrived.
    const server::WebServer server(
        "127.0.0.1", 0, server::ServerCertificate::Make("DNS:localhost"),
        [&arrived](const std::string&, const std::string&) {
            ++arrived;
            return server::WebServer::Limits{100};
        },
        [&](const server::WebRequest& request) -> server::WebResponse {
            // The first request ends when all 30 have arrived, and the other 29 wait until the
            // test is over. Its reply therefore has to be sent while the handlers of later
            // requests are blocked.
            if (request.path != "/first") ended.wait();
            while (arrived < requests) std::this_thread::yield();
            return {};
        });
    // Destroyed before the server, so that no handler is still waiting when the server ends.
    const Finally rush([&end] { end.set_value(); });
    const std::string address = "127.0.0.1:" + std::to_string(server.Port());
    // Must have arrived before the others are sent. Otherwise, they could take all threads before
    // it gets one.
    const RawClient first(address, "GET /first HTTP/1.1\r\n\r\n");
    while (arrived == 0) std::this_thread::yield();
    std::list<RawClient> later;
    while (std::ssize(later) < requests - 1) later.emplace_back(address, "GET / HTTP/1.1\r\n\r\n");
    const Watch watch;
    while (!first.HasReceived("HTTP/1.1 200")) ASSERT_LT(watch.Seconds(), 10);
}

TEST_F(ServerTest, ReadersRunInParallelWithAWriter) {
    server::Database database(data.folder / "some.db");
    database.Run("CREATE TABLE counts(count INTEGER)");
    database.Run("INSERT INTO counts VALUES(1)");
    database.Run("CREATE TABLE visits(player TEXT PRIMARY KEY)");
    server::Router router(database);
    // Looking up a player can write as well, here once, when the table is still empty. So a
    // request that only reads may need to write before its handler runs.
    router.findPlayer = [&database](const std::string& token) {
        if (!database.Row("SELECT player FROM visits")) database.Run("INSERT INTO visits VALUES(?)", {token});
        return token;
    };
    const auto count = [&database] { return database.Row("SELECT count FROM counts")->All(); };
    std::promise<void> oneReads, otherHasRead;
    // The limit of ten seconds turns a deadlock into a failed test. Each promise is passed only
    // once, because a second get_future would throw.
    const auto waits = [](std::promise<void>& moment) {
        if (moment.get_future().wait_for(std::chrono::seconds(10)) != std::future_status::ready)
            throw server::RequestError({503, "it takes too long"});
    };
    // Signals that it has begun and stays in its handler until the test allows it to end, while
    // others read and write.
    router.Add("GET /patient", {}, [&](const server::Request&) -> server::Response {
        oneReads.set_value();
        waits(otherHasRead);
        return count();
    });
    router.AddOpen("GET /quick", {}, [&](const server::Request&) -> server::Response { return count(); });
    router.AddOpen("GET /counting", {}, [&](const server::Request&) -> server::Response {
        database.Run("UPDATE counts SET count = count + 1");
        return count();
    });

    const auto get = [&router](const char* path) {
        return router.Serve({"GET", path, {}, {{"authorization", "Bearer ann"}}});
    };
    auto patient = std::async(std::launch::async, get, "/patient");
    // Continues only when the patient request is inside its handler.
    waits(oneReads);
    {
        // The transaction is not committed, so its 100 is visible to nobody else and is rolled
        // back at the end of the block.
        const server::Database::WriteTransaction transaction(database);
        database.Run("UPDATE counts SET count = 100");
        // Runs on another thread, because this one is inside the transaction and would see its own
        // change.
        EXPECT_EQ(std::async(std::launch::async, get, "/quick").get().body, R"({"count":1})");
    }
    // Counts from 1 to 2, because the 100 was rolled back. The patient request still hasn't ended,
    // so a reader doesn't stop a writer.
    EXPECT_EQ(get("/counting").body, R"({"count":2})") << "a GET request may write";
    otherHasRead.set_value();
    EXPECT_EQ(patient.get().status, 200);
    EXPECT_EQ(get("/quick").body, R"({"count":2})");
}

// Otherwise, strangers who search all the time could fill the disk.
TEST_F(ServerTest, LogStaysSmallWhileOthersAlwaysRead) {
    const std::filesystem::path file = data.folder / "some.db";
    server::Database database(file);
    database.Run("CREATE TABLE notes(text TEXT)");
    std::atomic<bool> isOver = false;
    std::list<std::jthread> readers;
    while (readers.size() < 8)
        readers.emplace_back([&] {
            // Eight threads read again and again, each for about 5 ms, so there is hardly a moment
            // without a reader. SQLite can start its log from the beginning only when no reader
            // needs it any more.
            while (!isOver) {
                const server::Database::ReadTransaction snapshot(database);
                database.Row("SELECT 1 FROM notes");
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
            }
        });
    std::uintmax_t largest = 0;
    // Writes 800 × 256 KiB = 200 MiB in total. The log must stay below 150 MiB, so it has to be
    // reused at least once on the way.
    for (int change = 0; change < 800; ++change) {
        server::Database::WriteTransaction transaction(database);
        database.Run("INSERT INTO notes VALUES(?)", {std::string(256 << 10, 'a')});
        transaction.Commit();
        largest = std::max(largest, std::filesystem::file_size(file.string() + "-wal"));
    }
    // The threads are joined when their list is destroyed, which would wait forever without this.
    isOver = true;
    EXPECT_LT(largest, 150u << 20);
}

TEST_F(ServerTest, WorksOnFileSystemsWithoutWal) {
    const std::filesystem::path file = data.folder / "some.db";
    server::Database(file).Run("CREATE TABLE counts(count INTEGER)");  // created with WAL
    // The first file is marked for WAL already, since it was created with it, and the second one
    // doesn't exist yet. Both have to fall back to another kind of journal.
    for (const auto& one : {file, data.folder / "new.db"}) {
        std::filesystem::create_symlink("/dev/null", one.string() + "-shm");  // can't be mapped
        server::Database database(one);
        database.Run("CREATE TABLE IF NOT EXISTS counts(count INTEGER)");
        {
            server::Database::WriteTransaction transaction(database);
            database.Run("INSERT INTO counts VALUES(1)");
            transaction.Commit();
        }
        // The fallback must also support the transactions for reading.
        const server::Database::ReadTransaction transaction(database);
        EXPECT_EQ(database.Rows("SELECT count FROM counts").size(), 1u);
    }
}

TEST_F(ServerTest, FieldsAndBodiesHaveLimits) {
    const kit::RealBackend services;
    const TestClient player;
    const std::string endless(100'000, 'a'), tooLong(1001, 'a');
    // Inserts the texts without escaping them, so that a case can contain an escape sequence of
    // JSON, such as the line break in a name.
    const auto text = [](const std::string& key, const std::string& value) {
        return "{\"" + key + "\":\"" + value + "\"}";
    };
    // The cases run in this order with one player. Saved games are accepted with 250,000
    // characters and refused with 300,000, while names and other short texts are refused with
    // 1001. Control characters are refused even in short texts. The second score has exactly three
    // stars for each earlier level, 3074457345618258602 × 3 = 9223372036854775806, like level 2
    // with 3 stars, and must still fail because of its level.
    const struct {
        std::string path, body;
        int status;
    } posts[] = {
        {"/v1.0/profile", text("profile", endless), 200},
        {"/v1.0/profile", text("profile", std::string(250'000, 'a')), 200},
        {"/v1.0/profile", text("profile", std::string(300'000, 'a')), 413},
        {"/v1.0/auth/register", text("name", std::string(300'000, 'a')), 413},
        {"/v1.0/player", text("name", tooLong), 400},
        {"/v1.0/player", text("name", "Ann"), 200},
        {"/v1.0/player", text("name", R"(Ann\nand Bob)"), 400},
        {"/v1.0/teams", R"({"public":true,"name":")" + tooLong + "\"}", 400},
        {"/v1.0/teams", R"({"public":true,"name":"A","metadata":[{"key":"desc","value":")" + tooLong + "\"}]}", 400},
        {"/v1.0/teams", R"({"public":true,"name":"A","metadata":[{"key":"desc","value":"Hello\u0007"}]})", 400},
        {"/v1.0/teams", R"({"public":true,"name":"A","metadata":[{"key":"desc","value":"Hello"}]})", 200},
        {"/v2.0/leaderboard/score", Score("9223372036854775807", "9223372036854775807"), 400},
        {"/v2.0/leaderboard/score", Score("3074457345618258603", "9223372036854775806"), 400},
        {"/v2.0/leaderboard/score", Score("99999", "0"), 400},
        {"/v2.0/leaderboard/score", Score("2", "3"), 200},
        {"/v1.0/friends/social/link", text("id", tooLong), 400},
        {"/v1.0/battlepass", text("transactionId", tooLong), 400},
    };
    for (const auto& post : posts)
        EXPECT_EQ(player.Post(post.path, post.body), post.status) << post.path << " " << post.body.substr(0, 60);
    // Shows that none of the refused values above has damaged what the leaderboard of teams reads.
    EXPECT_EQ(player.Request("GET", "/v1.0/leaderboard/global/teams").Status, 200);
    EXPECT_EQ(player.Post("/v1.0/gdpr/delete", text("aaid", endless)), 200);

    // Begins a chunk of one byte whose line goes on for 20,000 characters and doesn't end. The
    // server must close the connection instead of waiting for the end.
    const RawClient client(services.Address(),
                           "POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n1;" + std::string(20'000, 'a'));
    const Watch watch;
    while (!client.IsClosed()) ASSERT_LT(watch.Seconds(), 5) << "a line between chunks can be endless, too";
}

TEST_F(ServerTest, CompressedBodiesHaveTheSameLimits) {
    const kit::RealBackend services;
    const TestClient player;
    // Declares the body as compressed whether it is or not, so that the last check can send a
    // plain one.
    const auto post = [this](const std::string& path, const std::string& token, std::string body) {
        HttpRequest request{"POST", "https://backend.brisklane.example" + path, {}, std::move(body)};
        request.SetHeader("Authorization", "Bearer " + token);
        request.SetHeader("Content-Encoding", "gzip");
        return Finish(HttpClient().Send(std::move(request))).Status;
    };
    // Uses varied digits, because a body of equal letters would be refused for shrinking too much.
    const auto save = [](std::size_t bytes) { return R"({"profile":")" + VariedText(bytes) + "\"}"; };
    // 100,000 blanks shrink to a tiny fraction. The size is below the limit for saved games, so
    // the refusal must come from the ratio.
    const std::string repetitive(100'000, ' ');
    const struct {
        std::string path, body;
        int status;
    } cases[] = {
        {"/v1.0/analytics/send", R"({"events":[]})", 200},
        {"/v1.0/analytics/send", repetitive + R"({"events":[]})", 400},  // would fill the disk with little traffic
        {"/v1.0/player", R"({"name":"Ann"})", 200},
        {"/v1.0/player", save(300'000), 413},
        {"/v1.0/profile", save(10), 200},
        {"/v1.0/profile", save(300'000), 413},
        {"/v1.0/profile", save(250'000), 200},
        {"/v1.0/profile", repetitive + save(10), 400},
    };
    for (const auto& [path, body, status] : cases)
        EXPECT_EQ(post(path, player.token, GZip::CompressBytes(body)), status) << path << " " << body.size();
    // The last accepted save is the one with 250,000 characters. The refused one after it must not
    // have replaced it.
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Content, save(250'000));
    EXPECT_EQ(post("/v1.0/profile", "nobody", GZip::CompressBytes(save(250'000))), 401);
    EXPECT_EQ(post("/v1.0/profile", player.token, save(10)), 400) << "not compressed";
}

// Earlier builds accepted 2 MB.
TEST_F(ServerTest, PlayersStillGetALargerSavedGame) {
    // In an optional, so that the server can be stopped while the test edits its database.
    std::optional<kit::RealBackend> services(std::in_place);
    const TestClient player;
    EXPECT_EQ(player.Post("/v1.0/profile", R"({"profile":"small"})"), 200);
    services.reset();
    const std::string profile(2'000'000, 'a'), body = R"({"profile":")" + profile + "\"}";
    // Writes past the limits of the server. The statement has no condition, so it changes each
    // saved game in the table.
    server::Database(data.folder / "services/services.db").Run("UPDATE profiles SET profile = ?", {profile});
    services.emplace();
    EXPECT_EQ(player.Request("GET", "/v1.0/profile").Content, body);
    // The old save can be read but not sent again, because the limit for new ones is lower. A
    // smaller one replaces it.
    EXPECT_EQ(player.Post("/v1.0/profile", body), 413);
    EXPECT_EQ(player.Post("/v1.0/profile", R"({"profile":"small"})"), 200);
}

TEST_F(ServerTest, CompressesLargeTextsForClientsThatAcceptIt) {
    const server::WebServer server(
        "127.0.0.1", 0, server::ServerCertificate::Make("DNS:localhost"),
        [](const std::string&, const std::string&) { return server::WebServer::Limits{100}; },
        [](const server::WebRequest& request) -> server::WebResponse {
            return {.body = std::string(request.path == "/small" ? 1000 : 100'000, 'a'),
                    .type = request.path == "/image" ? "image/png" : "application/json"};
        });
    // Names of encodings match in any case, and a weight of 0 forbids one. Texts of 1000 bytes and
    // images stay as they are, even if the client accepts gzip.
    const struct {
        const char *path, *accepted;
        bool isCompressed;
    } cases[] = {{"/large", "gzip", true}, {"/large", "br, GZIP;q=0.5", true}, {"/large", "gzip;q=0, deflate", false},
                 {"/large", "", false},    {"/small", "gzip", false},          {"/image", "gzip", false}};
    for (const auto& [path, accepted, isCompressed] : cases) {
        const HttpResponse response = Finish(HttpClient().Send(
            {"GET", fmt::format("http://127.0.0.1:{}{}", server.Port(), path), {{"Accept-Encoding", accepted}}}));
        EXPECT_EQ(response.Header("Content-Encoding") != nullptr, isCompressed) << path << " " << accepted;
        // The header counts the bytes on the way, while Content is already unpacked. The header is
        // therefore smaller exactly when the reply was compressed.
        EXPECT_EQ(std::stoul(*response.Header("Content-Length")) < response.Content.size(), isCompressed);
        EXPECT_EQ(*response.Header("Vary"), "Accept-Encoding") << "a proxy must not send it to other clients";
        EXPECT_EQ(response.Content, std::string(response.Content.size(), 'a'));
    }
}

TEST_F(ServerTest, ReportsLeaveSpaceForSavedGames) {
    const kit::RealBackend services;
    const TestClient player;
    // The switch is global and would fill the disk for later tests, too.
    const Finally back([] { freeBlocks.reset(); });
    // Reports are refused with 5 and 15 percent of free space and accepted with 25. Saved games
    // are accepted in each case.
    for (const auto& [blocks, status] : {std::pair(500, 507), {1500, 507}, {2500, 200}}) {
        freeBlocks = blocks;
        EXPECT_EQ(player.Post("/v1.0/analytics/send", R"({"events":[{}]})"), status) << blocks;
        EXPECT_EQ(player.Post("/v1.0/profile", R"({"profile":"new"})"), 200);
    }
}

TEST_F(ServerTest, PlayersCanOnlyReplaceTheirSavedGamesOnAFullDisk) {
    const server::Services services(data.folder / "shared", "127.0.0.1", 0, true);
    const auto post = [&](const std::string& path, const std::string& token, const std::string& body) {
        HttpRequest request{"POST", "http://" + services.Address() + path, {}, body};
        request.SetHeader("Authorization", "Bearer " + token);
        return Finish(HttpClient().Send(std::move(request)));
    };
    // Holds the token of the guest who registered last. That is Ann, and it is used when the disk
    // is nearly full.
    std::string refreshToken;
    const auto registerGuest = [&] {
        const Value reply = ParseJson(post("/v1.0/auth/register", "", "{}").Content);
        const server::Fields guest(*reply.As<Value::Map>());
        refreshToken = guest.Text("refreshToken");
        return guest.Text("idToken");
    };
    const auto save = [&](const std::string& token, std::size_t bytes) {
        return post("/v1.0/profile", token, R"({"profile":")" + std::string(bytes, 'a') + "\"}").Status;
    };
    const std::string player = registerGuest(), stranger = registerGuest(), ann = registerGuest();
    // The stranger gets no saved game. Later saves of the other two replace one, while the
    // stranger's would be new.
    for (const std::string& token : {player, ann}) EXPECT_EQ(save(token, 40'000), 200);
    // From here on, Ann has a sign-in and is no longer a mere guest.
    EXPECT_EQ(post("/v1.0/auth/google/connect", ann, R"({"token":"google:ann"})").Status, 200);
    const Finally back([] { freeBlocks.reset(); });
    freeBlocks = 1500;
    EXPECT_EQ(post("/v1.0/auth/register", "", "{}").Status, 200) << "only reports stop so early";
    // With 5 percent left, a save that replaces 40,000 characters with 41,000 is accepted, but
    // neither one that grows to 100,000 nor a first one.
    freeBlocks = 500;
    EXPECT_EQ(save(player, 41'000), 200);
    EXPECT_EQ(save(player, 100'000), 507) << "small saved games must not be used to fill the rest";
    EXPECT_EQ(save(stranger, 10), 507);
    // With 4 percent left, guests can't even replace their saves, but players with a sign-in can.
    freeBlocks = 400;
    EXPECT_EQ(save(player, 41'000), 507) << "strangers can be any number of guests";
    EXPECT_EQ(save(ann, 41'000), 200);
    EXPECT_EQ(post("/v1.0/auth/register", "", "{}").Status, 507);
    // Renewing a sign-in and deleting a player must work even now. Otherwise, players would lose
    // access, and nobody could free space.
    EXPECT_EQ(post("/v1.0/auth/refresh", "", R"({"refreshToken":")" + refreshToken + "\"}").Status, 200);
    EXPECT_EQ(post("/v1.0/gdpr/delete", player, R"({"aaid":""})").Status, 200);
    // Many requests were refused, but the log has a single warning.
    EXPECT_THAT(log.Warnings(), testing::ElementsAre(testing::HasSubstr("disk is nearly full")));
}

TEST_F(ServerTest, SecondServerOnTheSamePortThrows) {
    const server::Services first(data.folder / "first");
    const int port = std::stoi(first.Address().substr(first.Address().find(':') + 1));
    // The folders differ, so the port is the only thing that the two servers compete for.
    EXPECT_THROW(server::Services(data.folder / "second", "127.0.0.1", port), Exception);
}

TEST_F(ServerTest, DamagedDatabaseKeepsItsReadableRows) {
    const std::filesystem::path file = data.folder / "some.db";
    constexpr int people = 1000;
    constexpr std::size_t page = 4096;
    std::size_t index = 0;
    {
        server::Database database(file);
        database.Run("CREATE TABLE people(number INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT UNIQUE, note TEXT)");
        database.Run("CREATE TABLE pets(owner INTEGER REFERENCES people(number) ON DELETE CASCADE)");
        // Creates one row more than needed and deletes it afterwards. The highest number is then
        // 1000, but 1001 has been given before, so the next one must be 1002.
        for (int number = 1; number <= people + 1; ++number) {
            database.Run("INSERT INTO people(name, note) VALUES(?, ?)",
                         {std::string(50, 'x') + std::to_string(number), number == people / 2 ? "the middle" : "-"});
            database.Run("INSERT INTO pets VALUES(?)", {number});
        }
        database.Run("DELETE FROM people WHERE number > ?", {people});
        // SQLite counts pages from 1, so the page with this number begins at (number − 1) × 4096
        // bytes. The index belongs to the unique names.
        index = static_cast<std::size_t>(
            database.Row("SELECT rootpage FROM sqlite_master WHERE type = 'index'")->Integer("rootpage") - 1);
    }
    // Read after the block has closed the database, so that the file contains everything and no
    // log is left.
    const std::string whole = ReadFile(file).value();
    // Overwrites three places: the index, which can be rebuilt from the table without a loss, the
    // page with row 500, which may cost up to a tenth of the names, and the whole file, which
    // leaves nothing.
    const struct {
        std::size_t begin, pages;
        int leastSaved;
    } damages[] = {
        {index, 1, people}, {whole.find("the middle") / page, 1, people * 9 / 10}, {0, whole.size() / page, 0}};
    for (const auto& damage : damages) {
        std::string damaged = whole;
        damaged.replace(damage.begin * page, damage.pages * page, damage.pages * page, 'x');
        const auto write = [&] { std::ofstream(file) << damaged; };
        write();
        // With Fail, an unreadable file leads to an exception and stays untouched. Without it, an
        // empty database takes its place, and the damaged file is kept under a new name. Its
        // number is 3, because the two rounds before had a damaged file, too.
        if (damage.leastSaved == 0) {
            EXPECT_THROW(server::Database(file, server::Database::IfUnreadable::Fail), Exception);
            EXPECT_EQ(ReadFile(file), damaged);
            const server::Database replacement(file);
            EXPECT_EQ(ReadFile(file.string() + ".bad3"), damaged);
            continue;
        }
        // Fail refers to files from which nothing can be read. A partly damaged one is repaired
        // nevertheless.
        server::Database database(file, server::Database::IfUnreadable::Fail);
        const auto count = [&database](const std::string& what) {
            return database.Row("SELECT COUNT(*) AS count FROM " + what)->Integer("count");
        };
        // A lost person comes back without a name, so counting the names tells how many rows were
        // really saved.
        EXPECT_GE(count("people WHERE name NOT NULL"), damage.leastSaved);
        EXPECT_EQ(count("people"), people) << "their pets remember them";
        EXPECT_EQ(count("pets"), people);
        EXPECT_EQ(count("people WHERE number IN (1, 1000)"), 2);
        database.Run("INSERT INTO people(name) VALUES('new')");
        EXPECT_EQ(count("people WHERE number = 1002"), 1) << "ids must not be reused";
    }
}

TEST_F(ServerTest, InterruptedRepairIgnoresTheOldLog) {
    const std::filesystem::path file = data.folder / "some.db", log = file.string() + "-wal";
    std::string oldLog;
    {
        server::Database database(file);
        database.Run("CREATE TABLE notes(text TEXT)");
        // The log is copied when it contains the table but not yet the row. Applied later, it
        // would bring back this older state.
        oldLog = ReadFile(log).value();
        database.Run("INSERT INTO notes VALUES('new')");
    }
    // Recreates the moment at which a repair was interrupted: the finished copy waits under its
    // other name, the database is gone, and the old log still lies next to it.
    std::filesystem::rename(file, file.string() + ".saved");
    ReplaceFile(log, oldLog);
    // The row exists only in the finished copy, so finding it shows that the copy was used and the
    // log wasn't.
    EXPECT_TRUE(server::Database(file).Row("SELECT * FROM notes"));
}

TEST_F(ServerTest, DatabaseWorksWithoutFileLocks) {
    areLocksMissing = true;
    // Declared before the database, so the locks come back only after the database has closed its
    // files.
    const Finally back([] { areLocksMissing = false; });
    server::Database database(data.folder / "some.db");
    database.Run("CREATE TABLE notes(text TEXT)");
    {
        // The block ends the snapshot before the change begins.
        const server::Database::ReadTransaction snapshot(database);
        EXPECT_FALSE(database.Row("SELECT * FROM notes"));
    }
    server::Database::WriteTransaction change(database);
    database.Run("INSERT INTO notes VALUES('new')");
    change.Commit();
    EXPECT_TRUE(database.Row("SELECT * FROM notes"));
}

// Games delete a message as soon as the server has confirmed it.
TEST_F(ServerTest, ChangesAreOnTheDiskBeforeTheyAreConfirmed) {
    server::Database database(data.folder / "some.db");
    database.Run("CREATE TABLE notes(text TEXT)");
    for (int change = 0; change < 2; ++change) {
        // The count must rise before Commit returns, not at some later time. The second round
        // shows that this holds for each commit and not just for the first one.
        const int before = flushes;
        server::Database::WriteTransaction transaction(database);
        database.Run("INSERT INTO notes VALUES('new')");
        transaction.Commit();
        EXPECT_GT(flushes, before);
    }
}

TEST_F(ServerTest, FullDiskRollsBackWithoutASecondError) {
    server::Database database(data.folder / "full.db");
    database.Run("CREATE TABLE notes(text TEXT)");
    // Ten pages of SQLite's usual 4096 bytes hold about 40 KB, so the text of 100,000 bytes can't
    // fit.
    database.Rows("PRAGMA max_page_count = 10");
    const kit::LogRecorder log;
    {
        // SQLite may end the transaction by itself when the disk is full. Rolling back again when
        // this object is destroyed would then be an error, which must not reach the log.
        const server::Database::WriteTransaction change(database);
        EXPECT_THROW(database.Run("INSERT INTO notes VALUES(?)", {std::string(100'000, 'x')}), Exception);
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(ServerTest, RequestSummaryHidesTheSecretAndStaysOnOneLine) {
    server::Route route{};
    // The route marks which part of the path is secret, and the summary shows stars in its place.
    route.segments = {"", "v1.0", "SECRET", "manifest.json"};
    const server::WebRequest request{.method = "GET", .path = "/v1.0/3f9c1b7e/manifest.json"};
    const server::Exchange exchange{request, {}, "", &route};
    EXPECT_EQ(exchange.Summary(), "GET /v1.0/***/manifest.json - 200");

    // The path contains a line break and a copy of a usual entry, to forge a second line in the
    // log. U+0085 is another line break, and the byte 0x1B begins commands for terminals.
    const server::WebRequest forged{.method = "GET", .path = "/ - 200\nGET /\u0085\x1B[2J"};
    const server::WebResponse refusal{.status = 404, .body = "no \u0085path"};
    const server::Exchange refused{forged, refusal, "", nullptr};
    // Blanks are encoded in the path, so that nothing in it looks like the end of the entry. The
    // reply's text keeps its blanks, and only its control character is encoded.
    EXPECT_EQ(refused.Summary(), "GET /%20-%20200%0AGET%20/%C2%85%1B[2J - 404 no %C2%85path");
}

TEST_F(ServerTest, AccountsSurviveADamagedTableOfPlayers) {
    const std::filesystem::path file = data.folder / "services/services.db";
    std::optional<kit::RealBackend> services(std::in_place);
    const TestClient player;
    // Sends the score before it reads, so that the leaderboard has an entry even after a repair
    // has lost it.
    const auto readLeaderboard = [&player] {
        EXPECT_EQ(player.Post("/v2.0/leaderboard/score", Score("80", "237")), 200);
        return player.Request("GET", "/v1.0/leaderboard/de/players").Content;
    };
    player.Post("/v1.0/player", R"({"name":"Ann","countryCode":"DE"})");
    player.Post("/v1.0/profile", R"({"profile":"level 80"})");
    const std::string leaderboard = readLeaderboard();
    EXPECT_THAT(leaderboard, testing::HasSubstr("Ann"));
    services.reset();
    const auto root = server::Database(file).Row("SELECT rootpage FROM sqlite_master WHERE name = 'players'");
    constexpr std::int64_t page = 4096;
    // Overwrites the first page of the table in place. An fstream opens the file for reading and
    // writing, which keeps the rest, while an ofstream would empty it.
    std::fstream(file).seekp((root->Integer("rootpage") - 1) * page) << std::string(page, 'x');

    services.emplace();
    // The client still uses its old token, so the account must have survived along with the saved
    // game.
    EXPECT_THAT(player.Request("GET", "/v1.0/profile").Content, testing::HasSubstr("level 80"));
    // Equal replies mean that name, country and rank are the same as before the damage.
    EXPECT_EQ(readLeaderboard(), leaderboard);
}

TEST_F(ServerTest, LeaderboardsForgetGuestsWithoutANameWhomEarlierBuildsCounted) {
    std::optional<kit::RealBackend> services(std::in_place);
    const TestClient guest, player;
    services.reset();
    {
        server::Database database(data.folder / "services/services.db");
        // Recreates what an earlier build left behind: its index and the score of a guest without
        // a name.
        database.Run("CREATE INDEX nameless ON players(id) WHERE name = ''");
        // The guest has the same level and stars as the player below and an earlier time, so this
        // row could take the first place if it still counted.
        database.Run("INSERT INTO scores(player, level, stars, since) VALUES(?, 81, 240, 0)", {guest.id});
    }
    services.emplace();
    player.Post("/v2.0/leaderboard/score", Score("81", "240"));
    EXPECT_THAT(player.Request("GET", "/v1.0/leaderboard/global/players").Content, testing::HasSubstr(R"("rank":1,)"));
}

// Without an index, each deletion of a player would read the whole table while other changes wait.
TEST_F(ServerTest, ForeignKeysHaveAnIndex) {
    std::optional<kit::RealBackend> services(std::in_place);
    // The backend ran only to create its tables. It is stopped before the test opens the file
    // itself.
    services.reset();
    // Gifts outlive their giver, so `giver` is no foreign key. But each list of members counts the gifts of all
    // members.
    server::Database database(data.folder / "services/services.db");
    // Collects the columns of all foreign keys and adds the giver. A column passes if it is the
    // first one of some index, because later columns don't help to find rows by it, or if it is an
    // integer primary key, which SQLite finds without an index.
    const auto keys = database.Rows(R"(
        WITH keys("table", "column") AS (
            SELECT tables.name, "from" FROM sqlite_master AS tables, pragma_foreign_key_list(tables.name)
            UNION ALL VALUES('lives', 'giver'))
        SELECT "table" || '.' || "column" AS name,
            EXISTS(SELECT 1 FROM pragma_index_list("table") AS list, pragma_index_info(list.name) AS parts
                   WHERE seqno = 0 AND parts.name = "column") OR
            EXISTS(SELECT 1 FROM pragma_table_info("table") AS columns
                   WHERE pk AND type = 'INTEGER' AND columns.name = "column") AS hasIndex
        FROM keys)");
    // An error in the query that returns nothing would otherwise pass unnoticed.
    EXPECT_FALSE(keys.empty());
    for (const server::Fields& key : keys) EXPECT_TRUE(key.Flag("hasIndex")) << key.Text("name");

    // Otherwise, the data of deleted players would stay. Their refresh tokens and the lives they gave stay on purpose.
    for (const server::Fields& column : database.Rows(R"(
            SELECT tables.name || '.' || columns.name AS name
            FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns
            WHERE tables.type = 'table' AND columns.name IN ('player', 'taker', 'giver') AND NOT EXISTS(
                SELECT 1 FROM pragma_foreign_key_list(tables.name)
                WHERE "from" = columns.name AND "table" = 'players' AND on_delete = 'CASCADE'))"))
        EXPECT_THAT(column.Text("name"), testing::AnyOf("refresh_tokens.player", "lives.giver"))
            << "needs REFERENCES players(id) ON DELETE CASCADE";
}

TEST_F(ServerTest, ListsTheLargestTeamsFirstEvenIfAnEarlierBuildCreatedThem) {
    std::optional<kit::RealBackend> services(std::in_place);
    const TestClient player;
    player.Post("/v2.0/leaderboard/score", Score("20", "50"));  // can join all of them
    // Returns the number of members and the id of each listed team, after checking that the
    // numbers don't increase.
    const auto readTeams = [&player] {
        std::vector<std::pair<std::int64_t, std::string>> teams;
        const Value reply = player.Get("/v1.0/teams");
        for (const Value& team : server::Fields(*reply.As<Value::Map>()).List("teams")) {
            const server::Fields fields(*team.As<Value::Map>());
            teams.emplace_back(fields.Integer("memberCount"), fields.Text("id"));
        }
        EXPECT_EQ(teams.size(), 50u);
        teams.erase(teams.begin(), teams.begin() + 10);  // open teams of the server
        EXPECT_TRUE(std::ranges::is_sorted(teams, std::greater(), [](const auto& team) { return team.first; }));
        return teams;
    };
    const auto before = readTeams();
    services.reset();
    {
        server::Database database(data.folder / "services/services.db");
        // Triggers and indexes that use the column have to go first, because SQLite refuses to
        // drop a column that they refer to.
        for (const server::Fields& trigger :
             database.Rows("SELECT name FROM sqlite_master WHERE type = 'trigger' AND instr(sql, 'size')"))
            database.Run("DROP TRIGGER " + trigger.Text("name"));
        // Rebuilds the tables as an earlier build left them, with the sizes in a table of their
        // own and with triggers that the current build must remove or replace.
        for (const char* change :
             {"DROP INDEX found_teams", "DROP INDEX simulated_teams", "ALTER TABLE teams DROP COLUMN size",
              "CREATE TABLE team_sizes(team INTEGER PRIMARY KEY REFERENCES teams(number) ON DELETE CASCADE, size)",
              "CREATE TRIGGER grown AFTER INSERT ON members BEGIN INSERT INTO team_sizes VALUES(NULL, 1); END",
              "CREATE TRIGGER seated AFTER INSERT ON members BEGIN UPDATE teams SET won = 0 WHERE id = new.team; END"})
            database.Run(change);
    }
    services.emplace();
    // The sizes must have been counted anew from the members, with the same order as before.
    EXPECT_EQ(readTeams(), before);
    const Value own = ParseJson(player.Request("POST", "/v1.0/teams", R"({"name":"A","public":true})").Content);
    const std::string team = server::Fields(*own.As<Value::Map>()).Text("id");
    EXPECT_NE(readTeams().front().second, team);
    // Each round creates another player. With the founder, the team then has 16 members and moves
    // to the top of the list.
    for (int joined = 0; joined < 15; ++joined) TestClient().Post("/v1.0/teams/" + team + "/join");
    EXPECT_EQ(readTeams().front().second, team);
}

// They move to other teams while an earlier build runs.
TEST_F(ServerTest, SimulatedTeamWithoutSimulatedMembersGetsNewOnes) {
    std::optional<kit::RealBackend> services(std::in_place);
    TestClient player;
    const Value list = player.Get("/v1.0/teams");
    const Value first = server::Fields(*list.As<Value::Map>()).List("teams").at(0);
    const std::string team = server::Fields(*first.As<Value::Map>()).Text("id");
    EXPECT_EQ(player.Post("/v1.0/teams/" + team + "/join"), 200);
    services.reset();
    // Leaves the player as the only member, as if the simulated ones had moved away.
    server::Database(data.folder / "services/services.db")
        .Run("DELETE FROM members WHERE team = ? AND player <> ?", {team, player.id});
    services.emplace();
    Clock::MoveWallClock(std::chrono::days(4));
    // Comes after the jump of four days, because the token from before may have expired by then.
    player.RenewToken();
    // The player and 15 new simulated members.
    EXPECT_THAT(player.Request("GET", "/v1.0/teams/user").Content, testing::HasSubstr(R"("memberCount":16)"));
}

TEST_F(ServerTest, SimulatedPlayersReturnAfterARepairHasLostThem) {
    std::optional<kit::RealBackend> services(std::in_place);
    // Asking for the teams once lets the backend create its simulated players before it is
    // stopped.
    TestClient().Get("/v1.0/teams");
    services.reset();
    // Removes only some of the simulated players, so the backend finds an incomplete group instead
    // of none.
    server::Database(data.folder / "services/services.db").Run("DELETE FROM players WHERE rival > 99");
    services.emplace();
    Clock::MoveWallClock(std::chrono::minutes(1));
    const TestClient player;
    // Both lists include simulated players and must not fail over those that are gone.
    for (const char* path : {"/v1.0/teams", "/v1.0/leaderboard/global/players"})
        EXPECT_EQ(player.Request("GET", path).Status, 200) << path;
}

TEST_F(ServerTest, GamesOwnServerReplacesAnUnreadableDatabase) {
    // Written before the backend starts. It must begin with an empty database then, instead of
    // refusing to start.
    ReplaceFile(data.folder / "services/services.db", "no database at all");
    const kit::RealBackend services;
    EXPECT_EQ(TestClient().Post("/v1.0/player", R"({"name":"Ann"})"), 200);
}

TEST_F(ServerTest, SharedServersCreateUniquePlayerIds) {
    // Starts a server on a new folder, registers its first player and stops it. A server that
    // numbered its players in order would give each first one the same id.
    const auto firstPlayerOf = [this](const char* folder, bool isShared) {
        server::Services services(data.folder / folder, "127.0.0.1", 0, isShared);
        services.RedirectHostsHere();
        const HttpRequest request{"POST", "https://backend.brisklane.example/v1.0/auth/register", {}, "{}"};
        const Value reply = ParseJson(Finish(HttpClient().Send(request)).Content);
        return server::Fields(*reply.As<Value::Map>()).Map("user").Text("id");
    };
    const std::string own = firstPlayerOf("own", false), shared = firstPlayerOf("shared", true);
    EXPECT_NE(shared, own);
    // Two shared servers must differ as well, not only a shared one from a game's own.
    EXPECT_NE(shared, firstPlayerOf("other", true));
}

// Other users of the computer can also connect to it. They would only need the name of a sign-in.
TEST_F(ServerTest, GamesOwnServerRefusesOtherPrograms) {
    const kit::RealBackend services;
    const TestClient player;
    constexpr const char *path = "/v1.0/auth/google/login", *ann = R"({"token":"google:ann"})";
    EXPECT_EQ(player.Post("/v1.0/auth/google/connect", ann), 200);
    // The same request succeeds when it comes from the game, so the refusal below is due to the
    // way it is sent and not to its content.
    EXPECT_EQ(player.Post(path, ann), 200);
    EXPECT_EQ(Finish(HttpClient().Send({"POST", "http://" + services.Address() + path, {}, ann})).Status, 403);
}

TEST_F(ServerTest, ExecutesCommandsOnlyWithItsSecret) {
    const auto folder = data.folder / "alone";
    {
        const server::Services services(folder, "127.0.0.1", 0, true);
        // The second command takes back the first, so the clock ends where it was. An empty answer
        // means success.
        for (const char* command : {"clock +60", "clock -60"}) EXPECT_EQ(server::SendCommand(command, folder), "");
        // Numbers that are too large in either direction, a missing number and an unknown command
        // must all be reported to the caller.
        for (const char* command : {"clock 9e300", "clock -9000000000", "clock +9000000000", "clock", "delete Ann"})
            EXPECT_THROW(server::SendCommand(command, folder), Exception) << command;
        HttpRequest stranger{"POST", "http://" + services.Address() + "/control", {}, "clock +60"};
        EXPECT_EQ(Finish(HttpClient().Send(stranger)).Status, 403);
        // An empty secret must be refused just like a missing one.
        stranger.SetHeader("Authorization", "");
        EXPECT_EQ(Finish(HttpClient().Send(stranger)).Status, 403);
    }
    EXPECT_THROW(server::SendCommand("clock +60", folder), Exception) << "no server runs any more";
}
