/*
 * Runs a small web server on a loopback port. One thread accepts connections, and each connection
 * gets a thread that reads one request, asks the script for a reply, sends it and hangs up. The
 * lock guards the recorded requests, the counters, the open connections and the closing flag,
 * which these threads share with the test. To stop, the destructor sets the flag, wakes whatever
 * is blocked or waiting, and then joins the threads.
 */
#include "tests/kit/LocalServer.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <condition_variable>
#include <set>
#include <thread>

#include "engine/data/GZip.h"
#include "server/framework/ServerCertificate.h"

namespace kit {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using server::ServerCertificate;

// 16 * 1,048,576 = 16,777,216 bytes, the limit for unpacking a request's body.
constexpr std::size_t mostUnpacked = 16 << 20;

// One certificate serves the whole process, so a client that trusts it can connect to each HTTPS
// server here. It is made at the first call and not destroyed at exit.
const ServerCertificate& TheCertificate() {
    static const ServerCertificate& certificate = *new ServerCertificate(ServerCertificate::Make("DNS:localhost"));
    return certificate;
}

}  // namespace

struct LocalServer::Impl {
    Script script;
    Protocol protocol;
    asio::ssl::context tlsContext{asio::ssl::context::tls_server};
    asio::io_context io;
    // Port 0 lets the system choose a free port, which Address reads back. The acceptor is built
    // from io and has to be declared after it.
    tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};
    std::thread acceptThread;
    std::vector<std::thread> connectionThreads;  // used by the listening thread until it has ended

    std::mutex lock;
    std::condition_variable changed;
    bool closing = false;
    // Socket handles of the open connections, which the destructor shuts down to end blocked reads
    // and writes.
    std::set<int> connections;
    std::vector<Request> requests;
    int concurrent = 0;
    int mostConcurrent = 0;

    // Accepts connections one after the other, and handles each in its own thread.
    void AcceptConnections() {
        for (;;) {
            boost::system::error_code closed;
            auto connection = std::make_shared<tcp::socket>(acceptor.accept(closed));
            const std::lock_guard guard(lock);
            // The destructor sets the flag under the same lock. So a new connection is either
            // registered in time to be shut down there, or dropped here.
            if (closing) return;
            if (closed) continue;
            connections.insert(connection->native_handle());
            connectionThreads.emplace_back([this, connection] {
                // A failed handshake, for example with a client that doesn't trust the
                // certificate, ends up here too. Other exceptions would leave the thread and end
                // the process, so a script must not throw them.
                try {
                    HandleConnection(*connection);
                } catch (const boost::system::system_error&) {
                    // The client hung up.
                }
                // Removing and closing happen under one lock. Otherwise, the destructor could shut
                // down a handle that the system has already given to another socket.
                const std::lock_guard guard(lock);
                connections.erase(connection->native_handle());
                connection->close();
            });
        }
    }

    void HandleConnection(tcp::socket& connection) {
        // Sends small packets at once instead of waiting for the client to confirm earlier ones.
        connection.set_option(tcp::no_delay(true));
        if (protocol == Protocol::Http) return HandleRequest(connection);
        asio::ssl::stream<tcp::socket&> tlsStream(connection, tlsContext);
        tlsStream.handshake(asio::ssl::stream_base::server);
        HandleRequest(tlsStream);
    }

    template <class Stream>
    void HandleRequest(Stream& stream) {
        beast::flat_buffer buffer;
        http::request_parser<http::string_body> parser;
        // Without this, Beast would refuse request bodies above its default limit.
        parser.body_limit(boost::none);
        // The header is read separately, because a client that expects "100-continue" may hold
        // back the body until it gets that answer.
        http::read_header(stream, buffer, parser);
        if (beast::iequals(parser.get()[http::field::expect], "100-continue"))
            http::write(stream, http::response<http::empty_body>(http::status::continue_, 11));
        http::read(stream, buffer, parser);

        const std::optional<Response> reply = Serve(parser.get());
        if (!reply) return;
        http::response<http::string_body> response(http::status::ok, 11, reply->Body);
        response.result(static_cast<unsigned>(reply->Status));
        response.set(http::field::content_type, "text/plain");
        for (const auto& [name, value] : reply->Headers) response.set(name, value);
        response.keep_alive(false);
        // A cut reply announces one byte too many: for "hello" the length is 6, so the client
        // still waits for a byte when the connection ends. Replies with status 204, 304 or below
        // 200 have no body, so they get no length.
        if (reply->Status >= 200 && reply->Status != 204 && reply->Status != 304)
            response.content_length(reply->Body.size() + (reply->Cut ? 1 : 0));
        http::write(stream, response);
        if constexpr (!std::is_same_v<Stream, tcp::socket>) {
            boost::system::error_code hungUp;
            // A regular end of TLS needs this farewell, and a cut reply leaves it out to look like
            // a broken connection. Errors don't matter, as the client may be gone already.
            if (!reply->Cut) stream.shutdown(hungUp);
        }
    }

    // Returns `nullopt` if the client must not get a reply.
    std::optional<Response> Serve(const http::request<http::string_body>& from) {
        Request request{from.method_string(), from.target(), {}, from.body()};
        for (const auto& field : from) {
            std::string name(field.name_string());
            // Header names ignore case, so lower case lets scripts find them with one spelling. If
            // a name occurs twice, the last value stays.
            std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
            request.Headers[name] = field.value();
        }
        if (request.Headers.contains("content-encoding"))
            request.Body = engine::GZip::DecompressBytes(request.Body, mostUnpacked).value_or(request.Body);
        std::unique_lock guard(lock);
        requests.push_back(request);
        mostConcurrent = std::max(mostConcurrent, ++concurrent);
        // The script runs without the lock, so scripts for several requests can overlap, and a
        // script may call Requests without blocking itself.
        guard.unlock();
        Response reply = script(request);
        guard.lock();
        const auto isClosing = [this] { return closing; };
        // A silent request waits here until the server closes, and closing also cuts a delay
        // short. Both count as concurrent while they wait.
        if (reply.Silent)
            changed.wait(guard, isClosing);
        else
            changed.wait_for(guard, std::chrono::duration<double>(reply.Delay), isClosing);
        --concurrent;
        if (reply.Silent) return {};
        return reply;
    }
};

LocalServer::LocalServer(Response always, Protocol protocol)
    : LocalServer(protocol, [always](const Request&) { return always; }) {}

LocalServer::LocalServer(Protocol protocol, Script script) : impl(std::make_unique<Impl>()) {
    impl->script = std::move(script);
    impl->protocol = protocol;
    // Certificate, script and protocol must be in place before the thread starts, because it can
    // get a client at once.
    TheCertificate().Enter(*impl->tlsContext.native_handle());
    // Throw if the machine has no loopback network. Otherwise, tests would wait for requests that never arrive.
    tcp::socket(impl->io).connect(impl->acceptor.local_endpoint());
    // Takes the trial connection out of the queue, so that the thread doesn't treat it as a
    // client.
    impl->acceptor.accept();
    impl->acceptThread = std::thread([impl = impl.get()] { impl->AcceptConnections(); });
}

LocalServer::~LocalServer() {
    {
        const std::lock_guard guard(impl->lock);
        impl->closing = true;
        shutdown(impl->acceptor.native_handle(), SHUT_RDWR);
        for (const int connection : impl->connections) shutdown(connection, SHUT_RDWR);
    }
    impl->changed.notify_all();
    // This thread adds to connectionThreads, so it must end before the loop goes through them. The
    // lock is free by now, as the threads need it to finish.
    impl->acceptThread.join();
    for (std::thread& thread : impl->connectionThreads) thread.join();
}

std::optional<LocalServer::Response> LocalServer::RefuseInvalidToken(const Request& request) {
    const auto token = request.Headers.find("authorization");
    if (token != request.Headers.end() && token->second == "Bearer nobody") return Response{.Status = 401};
    // The body is searched as plain text, so a space after the colon would prevent a match.
    if (request.Body.find(R"("refreshToken":"nobody")") != std::string::npos) return Response{.Status = 400};
    return std::nullopt;
}

std::string LocalServer::Address(const std::string& host) const {
    return (impl->protocol == Protocol::Https ? "https://" : "http://") + host + ":" +
           std::to_string(impl->acceptor.local_endpoint().port());
}
std::vector<LocalServer::Request> LocalServer::Requests() const {
    std::lock_guard guard(impl->lock);
    return impl->requests;
}
int LocalServer::MostConcurrentRequests() const {
    std::lock_guard guard(impl->lock);
    return impl->mostConcurrent;
}

const std::string& LocalServer::Certificate() { return TheCertificate().Certificate(); }

std::string LocalServer::ClosedAddress() {
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    // Binding to port 0 reserves a free port, and getsockname tells its number. The socket never
    // listens and is closed again, so connections to it are refused as long as no other program
    // takes the port.
    const bool bound = bind(connection, reinterpret_cast<sockaddr*>(&address), size) == 0 &&
                       getsockname(connection, reinterpret_cast<sockaddr*>(&address), &size) == 0;
    close(connection);
    if (!bound) throw std::runtime_error("can't find a closed port");
    return "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
}

}  // namespace kit
