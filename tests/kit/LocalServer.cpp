#include "tests/kit/LocalServer.h"

#include <condition_variable>
#include <httplib.h>

#include "services/frame/Identity.h"

namespace kit {
namespace {

using services::Identity;

const Identity& TheIdentity() {
    static const Identity& identity = *new Identity(Identity::Make("DNS:localhost", 1));
    return identity;
}

}  // namespace

struct LocalServer::Inside {
    Script script;
    Protocol protocol;
    std::unique_ptr<httplib::Server> server;
    int port = 0;
    std::thread listening;

    std::mutex lock;
    std::condition_variable changed;
    bool closing = false;
    std::vector<Request> requests;
    int atOnce = 0;
    int mostAtOnce = 0;

    void Serve(const httplib::Request& from, httplib::Response& to) {
        Request request{from.method, from.target, {}, from.body};
        for (const auto& [name, value] : from.headers) {
            std::string key = name;
            std::transform(key.begin(), key.end(), key.begin(),
                           [](unsigned char letter) { return std::tolower(letter); });
            request.Headers[key] = value;
        }
        std::unique_lock guard(lock);
        requests.push_back(request);
        mostAtOnce = std::max(mostAtOnce, ++atOnce);
        guard.unlock();
        const Answer answer = script(request);
        guard.lock();
        const auto isClosing = [this] { return closing; };
        if (answer.Silent)
            changed.wait(guard, isClosing);
        else
            changed.wait_for(guard, std::chrono::duration<double>(answer.Delay), isClosing);
        --atOnce;

        to.status = answer.Status;
        std::string type = "text/plain";
        for (const auto& [name, value] : answer.Headers) {
            if (name == "Content-Type")
                type = value;
            else
                to.set_header(name, value);
        }
        if (!answer.Cut) {
            to.set_content(answer.Body, type);
            return;
        }
        to.set_content_provider(answer.Body.size() + 1, type,
                                [body = answer.Body](std::size_t, std::size_t, httplib::DataSink& sink) {
                                    sink.write(body.data(), body.size());
                                    return false;
                                });
    }
};

LocalServer::LocalServer(Answer always, Protocol protocol)
    : LocalServer([always](const Request&) { return always; }, protocol) {}

LocalServer::LocalServer(Script script, Protocol protocol) : inside(std::make_unique<Inside>()) {
    inside->script = std::move(script);
    inside->protocol = protocol;
    if (protocol == Protocol::Https)
        inside->server = std::make_unique<httplib::SSLServer>([](SSL_CTX& context) {
            TheIdentity().Enter(context);
            return true;
        });
    else
        inside->server = std::make_unique<httplib::Server>();

    httplib::Server& server = *inside->server;
    server.new_task_queue = [] { return new httplib::ThreadPool(16); };
    server.set_keep_alive_max_count(1);  // a kept line would hold a thread and delay the end
    const auto serve = [inside = inside.get()](const httplib::Request& from, httplib::Response& to) {
        inside->Serve(from, to);
    };
    server.Get(".*", serve).Post(".*", serve).Put(".*", serve).Patch(".*", serve).Delete(".*", serve);
    inside->port = server.bind_to_any_port("127.0.0.1");
    if (inside->port <= 0) throw std::runtime_error("no port for the local server");
    inside->listening = std::thread([&server] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
}

LocalServer::~LocalServer() {
    {
        std::lock_guard guard(inside->lock);
        inside->closing = true;
    }
    inside->changed.notify_all();
    inside->server->stop();
    inside->listening.join();
}

std::string LocalServer::Address(const std::string& host) const {
    return (inside->protocol == Protocol::Https ? "https://" : "http://") + host + ":" + std::to_string(inside->port);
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
    if (!bound) throw std::runtime_error("no port that is closed");
    return "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
}

}  // namespace kit
