#include "server/framework/WebServer.h"

#include <algorithm>
#include <atomic>
#include <boost/asio/bind_executor.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <fmt/core.h>
#include <mutex>
#include <openssl/ssl.h>
#include <sys/resource.h>
#include <variant>

#include "engine/core/Exception.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/data/GZip.h"
#include "server/framework/Connection.h"
#include "server/framework/HttpMessages.h"
#include "server/framework/ThreadPool.h"
#include "server/framework/WaitingConnections.h"

namespace server {
namespace {

namespace asio = boost::asio;
using asio::use_awaitable;
using asio::ip::tcp;

struct ThreadCounts {
    int listeners, workers, backgroundWorkers;
};
// The listeners do the TLS work, which takes most of the time of a request.
const ThreadCounts usualThreads{std::max(1, static_cast<int>(std::thread::hardware_concurrency()) / 2), 8, 2};
constexpr ThreadCounts fewestThreads{1, 1, 1};
// These many requests may wait for the background workers or be handled by them. There are no limits for each player,
// because strangers can register any number of guests. Reports have places of their own, so that they don't keep saved
// games out.
constexpr int mostSlowRequests = 200, mostReports = 40;
// These many requests may run `TakesLong::wait` at a time, each on a thread of its own. The others are refused, because
// it may wait for a server that never replies.
constexpr int mostWaits = 50;
constexpr std::chrono::milliseconds acceptRetryDelay(100);
// Waiting connections take memory and file descriptors. The server closes some if there are more than
// `mostWaitingConnections`, or more than one for every `filesPerConnection` files that the process may open.
constexpr rlim_t mostWaitingConnections = 4000, filesPerConnection = 4;
// The server also closes some if their requests and replies take more memory than this. As it begins with the largest
// ones, those of up to 64 KB are safe.
constexpr std::size_t mostBufferedBytes = mostWaitingConnections * largestQuickBody;
// Real saved games expand to 6 times their size. Invented ones could fill the disk with a thousandth of the traffic.
constexpr std::size_t mostExpansion = 32;
// Smaller replies fit into one packet anyway.
constexpr std::size_t largestUncompressedReply = 1 << 10;

std::size_t MostWaiting() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    return std::min(files.rlim_cur / filesPerConnection, mostWaitingConnections);
}

WebResponse Refuse(int status) { return {.status = status, .body = {}}; }

// Decompresses the body of a request. Returns the status of a refusal, or 0.
int DecompressBody(WebRequest& request, std::size_t largestBody) {
    const std::string encoding = request.Header("content-encoding");
    if (encoding.empty() || encoding == "identity") return 0;
    const std::size_t mostExpanded = mostExpansion * request.body.size();
    try {
        auto body = engine::GZip::DecompressBytes(request.body, std::min(largestBody, mostExpanded));
        if (!body) return largestBody < mostExpanded ? 413 : 400;
        request.body = std::move(*body);
        request.headers.erase("content-encoding");
        return 0;
    } catch (const engine::FormatException&) {
        return 400;
    }
}

// Only compresses texts: images and videos wouldn't get smaller, and bundles of game data would take long.
void CompressReply(const WebRequest& request, WebResponse& response) {
    const bool isText = response.type == "application/json" || response.type.starts_with("text/");
    if (!isText || response.body.size() <= largestUncompressedReply || !AcceptsGzip(request)) return;
    response.body = engine::GZip::CompressBytes(response.body, 1);
    response.isCompressed = true;
}

// The number of requests of one kind that the server still accepts.
class Places {
public:
    explicit Places(int count) : left(count) {}

    bool AreLeft() const { return left > 0; }
    // Takes a place until the result is destroyed. Returns `nullptr` if there is none.
    std::unique_ptr<engine::Finally> Take() {
        auto place = std::make_unique<engine::Finally>([this] { ++left; });
        return --left < 0 ? nullptr : std::move(place);
    }

private:
    std::atomic<int> left;
};

}  // namespace

// Accepts connections and handles their requests. A few listener threads do the network I/O, and workers call the
// handler with complete requests. Each connection has its own strand.
class WebServer::Listener {
public:
    Listener(const std::string& host, int& port, const ServerCertificate& certificate, Limit limit, Handler handler,
             const ThreadCounts& threads)
        : limit(std::move(limit)),
          handler(std::move(handler)),
          listeners(threads.listeners),
          work(threads.workers),
          slowWork(threads.backgroundWorkers) {
        SSL_CTX_set_min_proto_version(tlsContext.native_handle(), TLS1_2_VERSION);
        // All clients know these key exchanges. Some others take a hundred times as long.
        SSL_CTX_set1_groups_list(tlsContext.native_handle(), "X25519:P-256");
        certificate.Enter(*tlsContext.native_handle());
        try {
            const tcp::endpoint place = *tcp::resolver(io).resolve(host, std::to_string(port)).begin();
            acceptor.open(place.protocol());
            acceptor.set_option(tcp::acceptor::reuse_address(true));  // don't wait for old connections after a restart
            acceptor.bind(place);
            acceptor.listen();
            acceptor.non_blocking(true);
        } catch (const boost::system::system_error& error) {
            throw engine::Exception(
                fmt::format("The game server can't listen on {}:{}: {}", host, port, error.code().message()));
        }
        port = acceptor.local_endpoint().port();
        asio::co_spawn(io, AcceptConnections(), asio::detached);
    }
    ~Listener() {
        io.stop();
        listeners.Finish();
    }

private:
    asio::awaitable<void> AcceptConnections() {
        for (;;) {
            boost::system::error_code failed;
            co_await acceptor.async_wait(tcp::acceptor::wait_read, asio::redirect_error(use_awaitable, failed));
            while (!failed) {
                const asio::any_io_executor own = asio::make_strand(io);
                tcp::socket connection = acceptor.accept(own, failed);
                if (failed) break;
                asio::co_spawn(own, HandleConnection(std::make_shared<Connection>(std::move(connection))),
                               [](std::exception_ptr) {
                                   // The client hung up, was too slow or sent an invalid request.
                               });
            }
            if (failed == asio::error::would_block) continue;  // no more new connections
            asio::steady_timer rest(io, acceptRetryDelay);     // probably too many open files
            co_await rest.async_wait(use_awaitable);
        }
    }

    asio::awaitable<void> HandleConnection(std::shared_ptr<Connection> connection) {
        {
            const WaitingConnections::Entry wait(waiting, *connection, 1);
            co_await connection->Open(tlsContext);
        }
        for (bool keepAlive = true, isIdle = false; keepAlive; isIdle = true) {
            HttpParser parser;
            {
                const WaitingConnections::Entry wait(waiting, *connection, 1, isIdle);
                co_await connection->ReceiveHead(parser);
            }
            WebRequest request = ReadHead(parser);
            WebResponse response = co_await HandleRequest(*connection, parser, request);
            keepAlive = parser.is_done() && parser.keep_alive();
            const std::string head = WriteHead(response, parser, keepAlive);
            if (request.method == "HEAD") response.body.clear();  // the client would read it as the next reply
            const WaitingConnections::Entry wait(waiting, *connection, 1),
                bytes(buffers, *connection, response.body.size());
            co_await connection->Send(head, response.body);
        }
        co_await connection->Finish();
    }

    // Refuses a request without receiving its body if the server can't handle it.
    asio::awaitable<WebResponse> HandleRequest(Connection& connection, HttpParser& parser, WebRequest& request) {
        const Limits limits = limit(request.method, request.path);
        const std::size_t size = parser.chunked() ? limits.largestBody : parser.content_length().value_or(0);
        if (size > largestQuickBody && !(limits.isReport ? reports : slowRequests).AreLeft()) co_return Refuse(503);
        if (size > limits.largestBody) co_return Refuse(413);
        parser.body_limit(limits.largestBody);
        {
            const WaitingConnections::Entry wait(waiting, connection, 1), bytes(buffers, connection, size);
            co_await connection.ReceiveBody(parser, size);
        }
        request.body = std::move(parser.get().body());
        co_return co_await CallHandler(request, limits);
    }

    // Call it only with complete requests, so that slow clients don't take up the places.
    asio::awaitable<WebResponse> CallHandler(WebRequest& request, const Limits& limits) {
        request.isInBackground = limits.isReport;
        auto place = limits.isReport ? reports.Take() : nullptr;
        if (limits.isReport && !place) co_return Refuse(503);
        for (;;) {
            auto outcome = co_await CallOnWorker(request.isInBackground ? slowWork : work, request, limits);
            if (auto* response = std::get_if<WebResponse>(&outcome)) co_return std::move(*response);
            const auto& slow = std::get<TakesLong>(outcome);
            if (slow.wait) {
                const auto waitingPlace = waits.Take();
                if (!waitingPlace) co_return Refuse(503);
                if (!co_await WaitOnThread(slow.wait, request)) co_return Refuse(500);
                request.hasWaited = true;
            } else {
                place = slowRequests.Take();
                if (!place) co_return Refuse(503);
                request.isInBackground = true;
            }
        }
    }

    asio::awaitable<std::variant<WebResponse, TakesLong>> CallOnWorker(ThreadPool& workers, WebRequest& request,
                                                                       const Limits& limits) {
        // Continue on a worker, and then on the strand again. Don't spawn a coroutine for the worker: Asio would only
        // return its result after all other requests in the queue.
        co_await asio::post(asio::bind_executor(workers.io.get_executor(), use_awaitable));
        std::variant<WebResponse, TakesLong> outcome;
        try {
            const int refusal = DecompressBody(request, limits.largestBody);
            if (!request.isInBackground && request.body.size() > largestQuickBody) throw TakesLong();
            WebResponse response = refusal ? Refuse(refusal) : handler(request);
            CompressReply(request, response);
            outcome = std::move(response);
        } catch (const TakesLong& slow) {
            outcome = slow;
        }
        co_await asio::post(use_awaitable);
        co_return outcome;
    }

    // Returns false if `wait` has thrown an exception.
    asio::awaitable<bool> WaitOnThread(std::function<void()> wait, const WebRequest& request) {
        std::call_once(waitersBegun, [this] {
            try {
                waiters.emplace(mostWaits);
            } catch (const std::system_error& error) {
                engine::LogWarning("The game server can only handle few slow requests at a time: {}", error.what());
            }
        });
        ThreadPool& threads = waiters ? *waiters : slowWork;
        co_await asio::post(asio::bind_executor(threads.io.get_executor(), use_awaitable));
        bool isDone = false;
        try {
            wait();
            isDone = true;
        } catch (...) {
            engine::LogCurrentException(fmt::format("game server: {} {}", request.method, request.path));
        }
        co_await asio::post(use_awaitable);
        co_return isDone;
    }

    const Limit limit;
    const Handler handler;
    WaitingConnections waiting{MostWaiting()};      // each counts as 1
    WaitingConnections buffers{mostBufferedBytes};  // those that send a request or receive a reply, with its size
    Places slowRequests{mostSlowRequests}, reports{mostReports}, waits{mostWaits};
    asio::ssl::context tlsContext{asio::ssl::context::tls_server};
    ThreadPool listeners;
    asio::io_context& io = listeners.io;
    tcp::acceptor acceptor{io};
    ThreadPool work, slowWork;
    std::once_flag waitersBegun;
    std::optional<ThreadPool> waiters;  // empty until a request has to wait, or if the system refuses these threads
};

WebServer::WebServer(const std::string& host, int wanted, const ServerCertificate& certificate, Limit limit,
                     Handler handler)
    : port(wanted) {
    try {
        listener = std::make_unique<Listener>(host, port, certificate, limit, handler, usualThreads);
    } catch (const std::system_error& error) {
        engine::LogWarning("The game server starts with fewer threads: {}", error.what());
        listener =
            std::make_unique<Listener>(host, port, certificate, std::move(limit), std::move(handler), fewestThreads);
    }
}
WebServer::~WebServer() = default;

}  // namespace server
