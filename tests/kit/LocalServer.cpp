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

#include "server/framework/ServerCertificate.h"
#include "server/framework/Unpack.h"

namespace kit {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::ip::tcp;
using server::ServerCertificate;

constexpr std::size_t mostUnpacked = 16 << 20;

const ServerCertificate& TheIdentity() {
    static const ServerCertificate& certificate = *new ServerCertificate(ServerCertificate::Make("DNS:localhost"));
    return certificate;
}

}  // namespace

struct LocalServer::Inside {
    Script script;
    Protocol protocol;
    asio::ssl::context security{asio::ssl::context::tls_server};
    asio::io_context io;
    tcp::acceptor entrance{io, {asio::ip::address_v4::loopback(), 0}};
    std::thread listening;
    std::vector<std::thread> talks;  // used by the listening thread until it has ended

    std::mutex lock;
    std::condition_variable changed;
    bool closing = false;
    std::set<int> lines;
    std::vector<Request> requests;
    int atOnce = 0;
    int mostAtOnce = 0;

    // Accepts connections one after the other, and handles each in its own thread.
    void Welcome() {
        for (;;) {
            boost::system::error_code closed;
            auto line = std::make_shared<tcp::socket>(entrance.accept(closed));
            const std::lock_guard guard(lock);
            if (closing) return;
            if (closed) continue;
            lines.insert(line->native_handle());
            talks.emplace_back([this, line] {
                try {
                    Meet(*line);
                } catch (const boost::system::system_error&) {
                    // The client hung up.
                }
                const std::lock_guard guard(lock);
                lines.erase(line->native_handle());
                line->close();
            });
        }
    }

    void Meet(tcp::socket& line) {
        line.set_option(tcp::no_delay(true));
        if (protocol == Protocol::Http) return Talk(line);
        asio::ssl::stream<tcp::socket&> secret(line, security);
        secret.handshake(asio::ssl::stream_base::server);
        Talk(secret);
    }

    template <class Stream>
    void Talk(Stream& stream) {
        beast::flat_buffer heard;
        http::request_parser<http::string_body> parser;
        parser.body_limit(boost::none);
        http::read_header(stream, heard, parser);
        if (beast::iequals(parser.get()[http::field::expect], "100-continue"))
            http::write(stream, http::response<http::empty_body>(http::status::continue_, 11));
        http::read(stream, heard, parser);

        const std::optional<Response> answer = Serve(parser.get());
        if (!answer) return;
        http::response<http::string_body> said(http::status::ok, 11, answer->Body);
        said.result(static_cast<unsigned>(answer->Status));
        said.set(http::field::content_type, "text/plain");
        for (const auto& [name, value] : answer->Headers) said.set(name, value);
        said.keep_alive(false);
        if (answer->Status >= 200 && answer->Status != 204 && answer->Status != 304)
            said.content_length(answer->Body.size() + (answer->Cut ? 1 : 0));
        http::write(stream, said);
        if constexpr (!std::is_same_v<Stream, tcp::socket>) {
            boost::system::error_code hungUp;
            if (!answer->Cut) stream.shutdown(hungUp);
        }
    }

    // Returns `nullopt` if the client must not get a reply.
    std::optional<Response> Serve(const http::request<http::string_body>& from) {
        Request request{from.method_string(), from.target(), {}, from.body()};
        for (const auto& field : from) {
            std::string name(field.name_string());
            std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
            request.Headers[name] = field.value();
        }
        if (request.Headers.contains("content-encoding"))
            request.Body = server::Unpack(request.Body, mostUnpacked).value_or(request.Body);
        std::unique_lock guard(lock);
        requests.push_back(request);
        mostAtOnce = std::max(mostAtOnce, ++atOnce);
        guard.unlock();
        Response answer = script(request);
        guard.lock();
        const auto isClosing = [this] { return closing; };
        if (answer.Silent)
            changed.wait(guard, isClosing);
        else
            changed.wait_for(guard, std::chrono::duration<double>(answer.Delay), isClosing);
        --atOnce;
        if (answer.Silent) return {};
        return answer;
    }
};

LocalServer::LocalServer(Response always, Protocol protocol)
    : LocalServer(protocol, [always](const Request&) { return always; }) {}

LocalServer::LocalServer(Protocol protocol, Script script) : inside(std::make_unique<Inside>()) {
    inside->script = std::move(script);
    inside->protocol = protocol;
    TheIdentity().Enter(*inside->security.native_handle());
    inside->listening = std::thread([inside = inside.get()] { inside->Welcome(); });
}

LocalServer::~LocalServer() {
    {
        const std::lock_guard guard(inside->lock);
        inside->closing = true;
        shutdown(inside->entrance.native_handle(), SHUT_RDWR);
        for (const int line : inside->lines) shutdown(line, SHUT_RDWR);
    }
    inside->changed.notify_all();
    inside->listening.join();
    for (std::thread& talk : inside->talks) talk.join();
}

std::optional<LocalServer::Response> LocalServer::RefuseStranger(const Request& request) {
    const auto token = request.Headers.find("authorization");
    if (token != request.Headers.end() && token->second == "Bearer nobody") return Response{.Status = 401};
    if (request.Body.find(R"("refreshToken":"nobody")") != std::string::npos) return Response{.Status = 400};
    return std::nullopt;
}

std::string LocalServer::Address(const std::string& host) const {
    return (inside->protocol == Protocol::Https ? "https://" : "http://") + host + ":" +
           std::to_string(inside->entrance.local_endpoint().port());
}
std::vector<LocalServer::Request> LocalServer::Requests() const {
    std::lock_guard guard(inside->lock);
    return inside->requests;
}
int LocalServer::MostAtOnce() const {
    std::lock_guard guard(inside->lock);
    return inside->mostAtOnce;
}

const std::string& LocalServer::Certificate() { return TheIdentity().Certificate(); }

std::string LocalServer::ClosedAddress() {
    const int line = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(place);
    const bool bound = bind(line, reinterpret_cast<sockaddr*>(&place), size) == 0 &&
                       getsockname(line, reinterpret_cast<sockaddr*>(&place), &size) == 0;
    close(line);
    if (!bound) throw std::runtime_error("can't find a closed port");
    return "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
}

}  // namespace kit
