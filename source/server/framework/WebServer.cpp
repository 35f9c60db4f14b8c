#include "server/framework/WebServer.h"

#include <atomic>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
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
#include <sys/resource.h>
#include <thread>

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
    int listeners, workers, workersAside;
};
// The listeners do the TLS work, which takes most of the time of a request.
const ThreadCounts usualThreads{std::max(1, static_cast<int>(std::thread::hardware_concurrency()) / 2), 8, 2};
constexpr ThreadCounts fewestThreads{1, 1, 1};
constexpr int mostWaitingAside = 100;
// The time limit for receiving a request, including the idle time before it, and again for sending the reply.
constexpr std::chrono::seconds patience(10);
constexpr std::chrono::seconds farewell(1);
constexpr std::chrono::milliseconds restWithoutFiles(100);
// Waiting connections take memory and file descriptors. The server closes some if there are more than
// `mostWaitingEver`, or more than one for every `filesAWait` files that the process may open.
constexpr rlim_t mostWaitingEver = 4000, filesAWait = 4;
constexpr std::uint32_t largestHead = 16 << 10;

std::size_t MostWaiting() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    return std::min(files.rlim_cur / filesAWait, mostWaitingEver);
}

std::string Decoded(std::string_view text) {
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
        query[Decoded(pair.substr(0, equals))] = Decoded(pair.substr(std::min(equals + 1, pair.size())));
        begin = end + 1;
    }
    return query;
}

WebRequest ReadHead(const http::request<http::string_body>& from) {
    const std::string target(from.target());
    const std::size_t question = std::min(target.find('?'), target.size());
    WebRequest request{std::string(from.method_string()), Decoded(std::string_view(target).substr(0, question))};
    if (question < target.size()) request.query = ReadQuery(target.substr(question + 1));
    for (const auto& field : from) {
        std::string name(field.name_string());
        std::transform(name.begin(), name.end(), name.begin(),
                       [](unsigned char letter) { return std::tolower(letter); });
        request.headers[name] = std::string(field.value());
    }
    return request;
}

bool UnpackBody(WebRequest& request, std::size_t most) {
    const auto packing = request.headers.find("content-encoding");
    if (packing == request.headers.end() || packing->second == "identity") return true;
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

bool IsFromThisMachine(const tcp::socket& line) {
    boost::system::error_code hungUp;
    const auto caller = line.remote_endpoint(hungUp).address();
    return !hungUp && (caller.is_loopback() || caller == line.local_endpoint(hungUp).address());
}

}  // namespace

// Accepts connections and handles their requests. A few listener threads do the network I/O, and workers call the
// handler with complete requests. Each connection has its own strand.
class WebServer::Door {
public:
    Door(const std::string& host, int& port, const ServerCertificate& certificate, Limit limit, Handler handler,
         const ThreadCounts& threads)
        : limit(std::move(limit)),
          handler(std::move(handler)),
          listening(threads.listeners),
          work(threads.workers),
          workAside(threads.workersAside) {
        SSL_CTX_set_min_proto_version(security.native_handle(), TLS1_2_VERSION);
        certificate.Enter(*security.native_handle());
        try {
            const tcp::endpoint place = *tcp::resolver(io).resolve(host, std::to_string(port)).begin();
            entrance.open(place.protocol());
            entrance.set_option(tcp::acceptor::reuse_address(true));  // don't wait for old connections after a restart
            entrance.bind(place);
            entrance.listen();
            entrance.non_blocking(true);
        } catch (const boost::system::system_error& error) {
            throw engine::Exception(
                fmt::format("The game server can't listen on {}:{}: {}", host, port, error.code().message()));
        }
        port = entrance.local_endpoint().port();
        asio::co_spawn(io, Welcome(), asio::detached);
    }
    ~Door() {
        io.stop();
        listening.Finish();
    }

private:
    // The order in which the server closes waiting connections if there are too many: first those that are idle between
    // two requests, because their clients lose nothing by connecting again. Among equals, the oldest comes first.
    using Place = std::pair<bool, std::uint64_t>;

    // Registers a connection that waits for its client, and starts its timeout.
    class Wait {
    public:
        Wait(Door& door, const std::shared_ptr<beast::tcp_stream>& line, bool wasServed) : door(door) {
            line->expires_after(patience);
            const std::lock_guard guard(door.lock);
            place = {!wasServed, ++door.waits};
            door.waiting[place] = line;
        }
        ~Wait() {
            const std::lock_guard guard(door.lock);
            door.waiting.erase(place);
        }

    private:
        Door& door;
        Place place;
    };

    asio::awaitable<void> Welcome() {
        for (;;) {
            boost::system::error_code failed;
            co_await entrance.async_wait(tcp::acceptor::wait_read, asio::redirect_error(use_awaitable, failed));
            while (!failed) {
                const asio::any_io_executor own = asio::make_strand(io);
                tcp::socket line = entrance.accept(own, failed);
                if (!failed) Greet(std::make_shared<beast::tcp_stream>(std::move(line)));
            }
            if (failed == asio::error::would_block) continue;  // no more new connections
            asio::steady_timer rest(io, restWithoutFiles);     // probably too many open files
            co_await rest.async_wait(use_awaitable);
        }
    }

    void Greet(std::shared_ptr<beast::tcp_stream> line) {
        {
            const std::lock_guard guard(lock);
            if (waiting.size() >= mostWaiting) {
                const auto first = waiting.extract(waiting.begin()).mapped();
                asio::post(first->get_executor(), [first] { first->close(); });
            }
        }
        asio::co_spawn(line->get_executor(), Meet(line), [](std::exception_ptr) {
            // The client hung up, was too slow or sent an invalid request.
        });
    }

    asio::awaitable<void> Meet(std::shared_ptr<beast::tcp_stream> line) {
        line->socket().set_option(tcp::no_delay(true));
        beast::flat_buffer heard;
        std::optional<Wait> wait(std::in_place, *this, line, false);
        if (!co_await beast::async_detect_ssl(*line, heard, use_awaitable)) {
            wait.reset();
            co_await Talk(*line, line, heard);
            line->socket().shutdown(tcp::socket::shutdown_send);
            co_return co_await HearOut(*line, *line);
        }
        asio::ssl::stream<beast::tcp_stream&> secret(*line, security);
        heard.consume(co_await secret.async_handshake(asio::ssl::stream_base::server, heard.data(), use_awaitable));
        wait.reset();
        co_await Talk(secret, line, heard);
        line->expires_after(farewell);
        co_await secret.async_shutdown(use_awaitable);
    }

    template <class Stream>
    asio::awaitable<void> Talk(Stream& stream, std::shared_ptr<beast::tcp_stream> line, beast::flat_buffer& heard) {
        bool wasServed = false;
        for (bool goesOn = true; goesOn; wasServed = true) {
            http::request_parser<http::string_body> parser;
            std::optional<Wait> wait(std::in_place, *this, line, wasServed);
            parser.header_limit(largestHead);
            parser.body_limit(boost::none);
            co_await http::async_read_header(stream, heard, parser, use_awaitable);
            WebRequest request = ReadHead(parser.get());
            const Terms terms = limit(request.method, request.path);
            WebResponse answer{.status = 413, .body = {}};
            if (terms.aside && waitingAside >= mostWaitingAside) {
                answer.status = 503;
            } else if (parser.content_length().value_or(0) <= terms.largestBody) {
                parser.body_limit(terms.largestBody);
                if (beast::iequals(parser.get()[http::field::expect], "100-continue")) {
                    const http::response<http::empty_body> goOn(http::status::continue_, parser.get().version());
                    co_await http::async_write(stream, goOn, use_awaitable);
                }
                co_await http::async_read(stream, heard, parser, use_awaitable);
                wait.reset();
                request.body = std::move(parser.get().body());
                request.fromThisMachine = IsFromThisMachine(line->socket());
                // Count a request only when it is complete, so that slow clients don't fill the queue. The queue may
                // have filled up since the header arrived, so check it again.
                const bool isTooLate = waitingAside.fetch_add(terms.aside) >= mostWaitingAside && terms.aside;
                const engine::Finally answered([this, &terms] { waitingAside -= terms.aside; });
                if (isTooLate)
                    answer.status = 503;
                else
                    answer = co_await asio::co_spawn((terms.aside ? workAside : work).io, Work(request, terms),
                                                     use_awaitable);
            }
            goesOn = parser.is_done() && parser.keep_alive();

            http::response<http::string_body> said(static_cast<http::status>(answer.status), parser.get().version(),
                                                   std::move(answer.body));
            said.set(http::field::content_type, answer.type);
            said.set(http::field::date, ToWebDate(Now()));
            // Forbid caching of replies for a player. Otherwise a proxy could return an old saved game as the latest
            // one.
            if (request.headers.contains("authorization") || request.method != "GET")
                said.set(http::field::cache_control, "no-store");
            said.keep_alive(goesOn);
            said.prepare_payload();
            line->expires_after(patience);
            co_await http::async_write(stream, said, use_awaitable);
            if (!parser.is_done()) co_await HearOut(stream, *line);
        }
    }

    // Ignores what the client still sends. If the connection were closed too early, the reply could be lost.
    template <class Stream>
    static asio::awaitable<void> HearOut(Stream& stream, beast::tcp_stream& line) {
        line.expires_after(farewell);
        std::array<char, 4096> ignored;
        boost::system::error_code over;
        while (!over) co_await stream.async_read_some(asio::buffer(ignored), asio::redirect_error(use_awaitable, over));
    }

    asio::awaitable<WebResponse> Work(WebRequest& request, const Terms& terms) {
        if (!UnpackBody(request, terms.largestBody)) co_return WebResponse{.status = 400, .body = {}};
        co_return handler(request);
    }

    const Limit limit;
    const Handler handler;
    const std::size_t mostWaiting = MostWaiting();
    std::mutex lock;  // guards `waiting` and `waits`
    std::map<Place, std::shared_ptr<beast::tcp_stream>> waiting;
    std::uint64_t waits = 0;
    std::atomic<int> waitingAside = 0;
    asio::ssl::context security{asio::ssl::context::tls_server};
    ThreadPool listening;
    asio::io_context& io = listening.io;
    tcp::acceptor entrance{io};
    ThreadPool work, workAside;
};

WebServer::WebServer(const std::string& host, int wanted, const ServerCertificate& certificate, Limit limit,
                     Handler handler)
    : port(wanted) {
    try {
        door = std::make_unique<Door>(host, port, certificate, limit, handler, usualThreads);
    } catch (const std::system_error& error) {
        engine::LogWarning("The game server starts with fewer threads: {}", error.what());
        door = std::make_unique<Door>(host, port, certificate, std::move(limit), std::move(handler), fewestThreads);
    }
}
WebServer::~WebServer() = default;

}  // namespace server
