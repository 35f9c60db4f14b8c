#include "server/framework/WebServer.h"

#include <boost/asio/bind_executor.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/detect_ssl.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <curl/curl.h>
#include <fmt/format.h>
#include <map>
#include <mutex>
#include <openssl/ssl.h>
#include <set>
#include <sys/resource.h>
#include <thread>
#include <variant>

#include "engine/core/Exception.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "server/framework/Time.h"
#include "server/framework/Unpack.h"

namespace server {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

struct ThreadCounts {
    int listeners, workers, backgroundWorkers;
};
// The listeners do the TLS work, which takes most of the time of a request.
const ThreadCounts usualThreads{std::max(1, static_cast<int>(std::thread::hardware_concurrency()) / 2), 8, 2};
constexpr ThreadCounts fewestThreads{1, 1, 1};
// These many requests may wait for the background workers or be handled by them. Each kind has places of its own, so
// that the events of strangers don't keep saved games out.
constexpr std::size_t mostUploads = 80, mostReports = 20, mostSlowRequests = 200;
constexpr std::size_t mostOfOnePlayer = 2;
// This many requests with the same token may wait for any worker. A game rarely sends more than two at a time.
constexpr std::size_t mostWithOneToken = 10;
// All games send it to find out whether a refusal comes from this server, so it has no limit.
constexpr const char* invalidToken = "Bearer nobody";
constexpr std::size_t largestQuickBody = 64 << 10;  // larger requests are handled in the background
// The time limit for receiving the head of a request, including the idle time before it, and for each part of its body
// and of the reply. Phones can be slow.
constexpr std::chrono::seconds ioTimeout(10);
constexpr std::chrono::seconds closeTimeout(1);
constexpr std::chrono::milliseconds acceptRetryDelay(100);
// Waiting connections take memory and file descriptors. The server closes some if there are more than
// `mostWaitingConnections`, or more than one for every `filesPerConnection` files that the process may open.
constexpr rlim_t mostWaitingConnections = 4000, filesPerConnection = 4;
constexpr std::uint32_t largestHead = 16 << 10;
// The server also closes some if their requests and replies take more memory than this. As it begins with the largest
// ones, those of up to 64 KB are safe.
constexpr std::size_t mostBufferedBytes = mostWaitingConnections * largestQuickBody;
// Bodies are received in parts of up to this size. By default, they would be of 512 bytes, so that a large body would
// take seconds on a busy server.
constexpr std::size_t receiveBytes = 16 << 10;
// The system buffers this much of each reply. By default, it could be some megabytes.
constexpr int systemBufferBytes = 64 << 10;

std::size_t MostWaiting() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    return std::min(files.rlim_cur / filesPerConnection, mostWaitingConnections);
}

std::string DecodeUrl(std::string_view text) {
    if (text.empty()) return {};  // with length 0, curl would search for a null character
    int length = 0;
    const std::unique_ptr<char, decltype(&curl_free)> plain(
        curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length), curl_free);
    return plain ? std::string(plain.get(), static_cast<std::size_t>(length)) : std::string();
}

std::map<std::string, std::string> ReadQuery(std::string text) {
    std::replace(text.begin(), text.end(), '+', ' ');
    std::map<std::string, std::string> query;
    for (std::size_t begin = 0; begin < text.size();) {
        const std::size_t end = std::min(text.find('&', begin), text.size());
        const std::string_view pair = std::string_view(text).substr(begin, end - begin);
        const std::size_t equals = std::min(pair.find('='), pair.size());
        query[DecodeUrl(pair.substr(0, equals))] = DecodeUrl(pair.substr(std::min(equals + 1, pair.size())));
        begin = end + 1;
    }
    return query;
}

WebRequest ReadHead(const http::request<http::string_body>& from) {
    const std::string target(from.target());
    const std::size_t question = std::min(target.find('?'), target.size());
    WebRequest request{std::string(from.method_string()), DecodeUrl(std::string_view(target).substr(0, question))};
    if (question < target.size()) request.query = ReadQuery(target.substr(question + 1));
    for (const auto& field : from) {
        std::string name(field.name_string());
        std::transform(name.begin(), name.end(), name.begin(),
                       [](unsigned char letter) { return std::tolower(letter); });
        request.headers[name] = std::string(field.value());
    }
    return request;
}

bool IsPacked(const WebRequest& request) {
    const auto packing = request.headers.find("content-encoding");
    return packing != request.headers.end() && packing->second != "identity";
}

bool UnpackBody(WebRequest& request, std::size_t most) {
    if (!IsPacked(request)) return true;
    auto whole = Unpack(request.body, most);
    if (whole) request.body = std::move(*whole);
    return whole.has_value();
}

// Runs handlers on its own threads until it is destroyed. If the system can't start a thread, the constructor throws
// std::system_error. (asio::thread_pool would wait for its other threads for ever.)
class ThreadPool {
public:
    explicit ThreadPool(int count) {
        while (std::ssize(threads) < count) threads.emplace_back([this] { io.run(); });
    }
    // Runs the remaining handlers and joins the threads.
    void Finish() {
        idle.reset();
        threads.clear();
    }

    asio::io_context io;

private:
    std::vector<std::jthread> threads;
    // Keeps idle threads waiting for work. Destroyed before the threads are joined.
    asio::executor_work_guard<asio::io_context::executor_type> idle{io.get_executor()};
};

using Connection = std::shared_ptr<beast::tcp_stream>;

// Connections that wait for their clients. If the sum of their sizes exceeds a limit, some are closed.
class WaitingConnections {
    // The order in which connections are closed. The largest come first, then those that are idle between two requests,
    // because their clients lose nothing by connecting again. Among equals, the oldest comes first.
    using Rank = std::tuple<std::int64_t, bool, std::uint64_t>;

public:
    explicit WaitingConnections(std::size_t most) : most(most) {}

    // Adds a connection for as long as this object exists.
    class Entry {
    public:
        Entry(WaitingConnections& all, const Connection& connection, std::size_t size, bool isIdle = false) : all(all) {
            const std::lock_guard guard(all.lock);
            while (!all.connections.empty() && all.total + size > all.most) {
                const auto first = all.connections.begin();
                asio::post(first->second->get_executor(), [closed = first->second] { closed->close(); });
                all.Remove(first);
            }
            rank = {-static_cast<std::int64_t>(size), !isIdle, ++all.entries};
            all.connections[rank] = connection;
            all.total += size;
        }
        ~Entry() {
            const std::lock_guard guard(all.lock);
            if (const auto own = all.connections.find(rank); own != all.connections.end()) all.Remove(own);
        }
        Entry(const Entry&) = delete;

    private:
        WaitingConnections& all;
        Rank rank;
    };

private:
    void Remove(std::map<Rank, Connection>::iterator place) {
        total -= static_cast<std::size_t>(-std::get<0>(place->first));
        connections.erase(place);
    }

    const std::size_t most;
    std::mutex lock;  // guards the members below
    std::map<Rank, Connection> connections;
    std::size_t total = 0;
    std::uint64_t entries = 0;
};

// A connection after its TLS handshake, if there was one. It only has references, because g++ 12 destroys some
// arguments of coroutines twice.
template <class Stream>
struct Client {
    Stream& stream;
    const Connection& connection;
    beast::flat_buffer& buffer;  // bytes that were received but not parsed yet
};

using Parser = http::request_parser<http::string_body>;

WebResponse Refuse(int status) { return {.status = status, .body = {}}; }

// The requests of one kind that wait for workers or are handled by them.
class Places {
public:
    explicit Places(std::size_t most, std::size_t mostOfOne = mostOfOnePlayer) : most(most), mostOfOne(mostOfOne) {}

    bool AreLeft() {
        const std::lock_guard guard(lock);
        return players.size() < most;
    }
    // Takes a place until the result is destroyed. Returns `nullptr` if there is none, or if the player has too many.
    // An empty id stands for unknown players, who can have all.
    std::unique_ptr<engine::Finally> Take(const std::string& player) {
        const std::lock_guard guard(lock);
        if (players.size() >= most || (!player.empty() && players.count(player) >= mostOfOne)) return nullptr;
        return std::make_unique<engine::Finally>([this, place = players.insert(player)] {
            const std::lock_guard ownGuard(lock);
            players.erase(place);
        });
    }

private:
    const std::size_t most, mostOfOne;
    std::mutex lock;  // guards the member below
    std::multiset<std::string> players;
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
          backgroundWork(threads.backgroundWorkers) {
        SSL_CTX_set_min_proto_version(tlsContext.native_handle(), TLS1_2_VERSION);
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
                asio::co_spawn(own, HandleConnection(std::make_shared<beast::tcp_stream>(std::move(connection))),
                               [](std::exception_ptr) {
                                   // The client hung up, was too slow or sent an invalid request.
                               });
            }
            if (failed == asio::error::would_block) continue;  // no more new connections
            asio::steady_timer rest(io, acceptRetryDelay);     // probably too many open files
            co_await rest.async_wait(use_awaitable);
        }
    }

    asio::awaitable<void> HandleConnection(Connection connection) {
        connection->socket().set_option(tcp::no_delay(true));
        connection->socket().set_option(tcp::socket::send_buffer_size(systemBufferBytes));
        beast::flat_buffer buffer;
        connection->expires_after(ioTimeout);
        std::optional<WaitingConnections::Entry> wait(std::in_place, waiting, connection, 1);
        if (!co_await beast::async_detect_ssl(*connection, buffer, use_awaitable)) {
            wait.reset();
            co_await HandleRequests(Client<beast::tcp_stream>{*connection, connection, buffer});
            connection->socket().shutdown(tcp::socket::shutdown_send);
            co_return co_await DiscardInput(*connection, *connection);
        }
        asio::ssl::stream<beast::tcp_stream&> tlsStream(*connection, tlsContext);
        buffer.consume(
            co_await tlsStream.async_handshake(asio::ssl::stream_base::server, buffer.data(), use_awaitable));
        wait.reset();
        co_await HandleRequests(Client<decltype(tlsStream)>{tlsStream, connection, buffer});
        connection->expires_after(closeTimeout);
        co_await tlsStream.async_shutdown(use_awaitable);
    }

    template <class Stream>
    asio::awaitable<void> HandleRequests(Client<Stream> client) {
        bool wasServed = false;
        for (bool keepAlive = true; keepAlive; wasServed = true) {
            Parser parser;
            co_await ReceiveHead(client, parser, wasServed);
            WebRequest request = ReadHead(parser.get());
            // Forbid caching of replies for a player. Otherwise a proxy could return an old saved game as the latest
            // one.
            const bool isPrivate = request.headers.contains("authorization") || request.method != "GET";
            WebResponse response = co_await HandleRequest(client, parser, request);
            keepAlive = parser.is_done() && parser.keep_alive();
            http::response<http::string_body> httpResponse(static_cast<http::status>(response.status),
                                                           parser.get().version(), std::move(response.body));
            httpResponse.set(http::field::content_type, response.type);
            httpResponse.set(http::field::date, ToWebDate(Now()));
            if (isPrivate) httpResponse.set(http::field::cache_control, "no-store");
            httpResponse.keep_alive(keepAlive);
            httpResponse.prepare_payload();
            co_await Send(client, httpResponse);
            if (!parser.is_done()) co_await DiscardInput(client.stream, *client.connection);
        }
    }

    template <class Stream>
    asio::awaitable<void> ReceiveHead(Client<Stream> client, Parser& parser, bool isIdle) {
        const WaitingConnections::Entry wait(waiting, client.connection, 1, isIdle);
        client.connection->expires_after(ioTimeout);
        parser.header_limit(largestHead);
        parser.body_limit(boost::none);
        co_await http::async_read_header(client.stream, client.buffer, parser, use_awaitable);
    }

    // Receives the body and calls the handler. Refuses a request without reading its body if the server can't handle
    // it.
    template <class Stream>
    asio::awaitable<WebResponse> HandleRequest(Client<Stream> client, Parser& parser, WebRequest& request) {
        const Limits limits = limit(request.method, request.path);
        const std::size_t size = parser.chunked() ? limits.largestBody : parser.content_length().value_or(0);
        const bool isInBackground = limits.isBackground || size > largestQuickBody;
        Places& places = limits.isBackground ? reports : isInBackground ? uploads : slowRequests;
        if (isInBackground && !places.AreLeft()) co_return Refuse(503);
        if (IsPacked(request) && !limits.isBackground) co_return Refuse(415);
        if (size > limits.largestBody) co_return Refuse(413);
        parser.body_limit(limits.largestBody);
        co_await ReceiveBody(client, parser, size);
        request.body = std::move(parser.get().body());
        const std::string anybody;
        if (limits.isBackground)
            co_return co_await HandleInBackground(client.connection, request, places, anybody, limits.largestBody);
        const auto token = request.headers.find("authorization");
        const bool isShared = token == request.headers.end() || token->second == invalidToken;
        const auto place = allRequests.Take(isShared ? anybody : token->second);
        if (!place) co_return Refuse(503);
        auto outcome = co_await CallOnWorker(client.connection, request, work, limits.largestBody);
        if (const auto* slow = std::get_if<TakesLong>(&outcome))
            co_return co_await HandleInBackground(client.connection, request, places, slow->player, limits.largestBody);
        co_return std::get<WebResponse>(std::move(outcome));
    }

    template <class Stream>
    asio::awaitable<void> ReceiveBody(Client<Stream> client, Parser& parser, std::size_t size) {
        const WaitingConnections::Entry wait(waiting, client.connection, 1), bytes(buffers, client.connection, size);
        if (beast::iequals(parser.get()[http::field::expect], "100-continue")) {
            const http::response<http::empty_body> continueResponse(http::status::continue_, parser.get().version());
            co_await http::async_write(client.stream, continueResponse, use_awaitable);
        }
        client.buffer.reserve(std::min(size, receiveBytes));
        while (!parser.is_done()) {
            client.connection->expires_after(ioTimeout);
            co_await http::async_read_some(client.stream, client.buffer, parser, use_awaitable);
        }
    }

    // Call it only with complete requests, so that slow clients don't take up the places.
    asio::awaitable<WebResponse> HandleInBackground(const Connection& connection, WebRequest& request, Places& places,
                                                    const std::string& player, std::size_t largestBody) {
        const auto place = places.Take(player);
        if (!place) co_return Refuse(503);
        request.isInBackground = true;
        co_return std::get<WebResponse>(co_await CallOnWorker(connection, request, backgroundWork, largestBody));
    }

    asio::awaitable<std::variant<WebResponse, TakesLong>> CallOnWorker(const Connection& connection,
                                                                       WebRequest& request, ThreadPool& workers,
                                                                       std::size_t largestBody) {
        // Continue on a worker, and then on the strand again. Don't spawn a coroutine for the worker: Asio would only
        // return its result after all other requests in the queue.
        co_await asio::post(asio::bind_executor(workers.io.get_executor(), use_awaitable));
        std::variant<WebResponse, TakesLong> outcome;
        try {
            outcome = UnpackBody(request, largestBody) ? handler(request) : Refuse(400);
        } catch (const TakesLong& slow) {
            outcome = slow;
        }
        co_await asio::post(connection->get_executor(), use_awaitable);
        co_return outcome;
    }

    template <class Stream>
    asio::awaitable<void> Send(Client<Stream> client, http::response<http::string_body>& response) {
        const WaitingConnections::Entry wait(waiting, client.connection, 1),
            bytes(buffers, client.connection, response.body().size());
        http::response_serializer<http::string_body> serializer(response);
        while (!serializer.is_done()) {
            client.connection->expires_after(ioTimeout);
            co_await http::async_write_some(client.stream, serializer, use_awaitable);
        }
    }

    // Ignores what the client still sends. If the connection were closed too early, the reply could be lost.
    template <class Stream>
    static asio::awaitable<void> DiscardInput(Stream& stream, beast::tcp_stream& connection) {
        connection.expires_after(closeTimeout);
        std::array<char, receiveBytes> ignored;
        boost::system::error_code over;
        while (!over) co_await stream.async_read_some(asio::buffer(ignored), asio::redirect_error(use_awaitable, over));
    }

    const Limit limit;
    const Handler handler;
    WaitingConnections waiting{MostWaiting()};      // each counts as 1
    WaitingConnections buffers{mostBufferedBytes};  // those that send a request or receive a reply, with its size
    Places uploads{mostUploads}, reports{mostReports}, slowRequests{mostSlowRequests},
        allRequests{SIZE_MAX, mostWithOneToken};
    asio::ssl::context tlsContext{asio::ssl::context::tls_server};
    ThreadPool listeners;
    asio::io_context& io = listeners.io;
    tcp::acceptor acceptor{io};
    ThreadPool work, backgroundWork;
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
