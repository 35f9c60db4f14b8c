#include "services/frame/WebServer.h"

#include <httplib.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <thread>

#include "engine/core/Exception.h"
#include "engine/core/Log.h"

namespace services {
namespace {

constexpr int threads = 8;
constexpr int patience = 2;  // seconds for a caller that sends or reads slowly
constexpr std::size_t largestBody = 32 << 20;
constexpr int firstByteOfTls = 0x16;

// One connection, with TLS when the caller begins so.
class Line : public httplib::Stream {
public:
    Line(socket_t socket, SSL_CTX* context) : line(socket) {
        unsigned char first = 0;
        if (recv(line, &first, 1, MSG_PEEK) != 1) return;
        open = true;
        if (first != firstByteOfTls) return;
        tls = SSL_new(context);
        SSL_set_fd(tls, line);
        open = SSL_accept(tls) == 1;
    }
    ~Line() override {
        if (tls && open) SSL_shutdown(tls);
        SSL_free(tls);
        shutdown(line, SHUT_RDWR);
        close(line);
    }
    bool IsOpen() const { return open; }

    ssize_t read(char* bytes, std::size_t count) override {
        if (at == received) {  // the library asks for single bytes
            const ssize_t fresh = tls ? SSL_read(tls, buffer.data(), static_cast<int>(buffer.size()))
                                      : recv(line, buffer.data(), buffer.size(), 0);
            if (fresh <= 0) return fresh;
            at = 0;
            received = static_cast<std::size_t>(fresh);
        }
        const std::size_t taken = std::min(count, received - at);
        std::copy_n(buffer.data() + at, taken, bytes);
        at += taken;
        return static_cast<ssize_t>(taken);
    }
    ssize_t write(const char* bytes, std::size_t count) override {
        if (count == 0) return 0;
        return tls ? SSL_write(tls, bytes, static_cast<int>(count)) : send(line, bytes, count, MSG_NOSIGNAL);
    }
    bool is_readable() const override { return at < received || (tls && SSL_pending(tls) > 0) || Is(POLLIN); }
    bool is_writable() const override { return Is(POLLOUT); }
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return line; }

private:
    bool Is(short kind) const {
        pollfd asked{line, kind, 0};
        return poll(&asked, 1, patience * 1000) > 0;
    }

    const socket_t line;
    SSL* tls = nullptr;
    bool open = false;
    std::array<char, 16384> buffer;
    std::size_t at = 0, received = 0;
};

WebRequest Read(const httplib::Request& from) {
    WebRequest request{from.method, from.path, {}, {}, from.body};
    for (const auto& [name, value] : from.params) request.query[name] = value;
    for (const auto& [name, value] : from.headers) {
        std::string key = name;
        std::transform(key.begin(), key.end(), key.begin(), [](unsigned char letter) { return std::tolower(letter); });
        request.headers[key] = value;
    }
    return request;
}

}  // namespace

class WebServer::Door : public httplib::Server {
public:
    Door(const std::string& host, int& port, const Identity& identity, WebServer::Handler handler)
        : context(SSL_CTX_new(TLS_server_method())) {
        SSL_CTX_set_min_proto_version(context, TLS1_2_VERSION);
        identity.Enter(*context);
        new_task_queue = [] { return new httplib::ThreadPool(threads); };
        set_read_timeout(patience);
        set_write_timeout(patience);
        set_payload_max_length(largestBody);
        set_tcp_nodelay(true);
        const auto serve = [handler = std::move(handler)](const httplib::Request& from, httplib::Response& to) {
            const WebAnswer answer = handler(Read(from));
            to.status = answer.status;
            to.set_content(answer.body, answer.type);
        };
        Get(".*", serve).Post(".*", serve).Put(".*", serve).Delete(".*", serve);

        if (port == 0)
            port = bind_to_any_port(host);
        else if (!bind_to_port(host, port))
            port = -1;
        if (port <= 0) {
            SSL_CTX_free(context);
            throw engine::Exception("The services can't listen at " + host + "; is the port taken?");
        }
        listening = std::thread([this] { listen_after_bind(); });
        while (!is_running()) std::this_thread::yield();
    }
    ~Door() override {
        stop();
        listening.join();
        SSL_CTX_free(context);
    }

private:
    bool process_and_close_socket(socket_t socket) override {
        Line line(socket, context);
        if (!line.IsOpen()) return false;
        bool closed = false;
        return process_request(line, true, closed, [](httplib::Request& request) {
            // Without either there is no body; the library would wait for one.
            if (!request.has_header("Content-Length") && !request.has_header("Transfer-Encoding"))
                request.set_header("Content-Length", "0");
        });
    }

    SSL_CTX* const context;
    std::thread listening;
};

WebServer::WebServer(const std::string& host, int wanted, const Identity& identity, Handler handler) : port(wanted) {
    door = std::make_unique<Door>(host, port, identity, std::move(handler));
}
WebServer::~WebServer() = default;

}  // namespace services
