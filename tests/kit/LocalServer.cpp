#include "tests/kit/LocalServer.h"

#include <condition_variable>
#include <httplib.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace kit {
namespace {

// A key and the certificate that it signed for itself, for one hour.
struct Identity {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    std::string text;

    Identity() {
        X509_set_version(certificate, 2);
        ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
        X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_set_pubkey(certificate, key);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1,
                                   -1, 0);
        X509_set_issuer_name(certificate, name);
        Extend(NID_basic_constraints, "critical,CA:TRUE");
        Extend(NID_subject_alt_name, "DNS:localhost");
        X509_sign(certificate, key, EVP_sha256());

        BIO* memory = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(memory, certificate);
        char* bytes = nullptr;
        const long length = BIO_get_mem_data(memory, &bytes);
        text.assign(bytes, static_cast<std::size_t>(length));
        BIO_free(memory);
    }
    void Extend(int kind, const char* value) {
        X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value);
        X509_add_ext(certificate, extension, -1);
        X509_EXTENSION_free(extension);
    }
};

const Identity& TheIdentity() {
    static const Identity& identity = *new Identity;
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
        inside->server = std::make_unique<httplib::SSLServer>(TheIdentity().certificate, TheIdentity().key);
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

const std::string& LocalServer::Certificate() { return TheIdentity().text; }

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
