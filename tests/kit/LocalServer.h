#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace kit {

// An HTTP or HTTPS server on this machine. It runs on its own threads until it is destroyed.
class LocalServer {
public:
    enum class Protocol { Http, Https };
    struct Request {
        std::string Method;
        std::string Target;                          // path and query, still encoded
        std::map<std::string, std::string> Headers;  // names in lower case
        std::string Body;                            // decompressed
    };
    struct Response {
        int Status = 200;
        std::string Body = {};
        std::map<std::string, std::string> Headers = {};
        double Delay = 0;     // in real seconds
        bool Silent = false;  // keeps the connection open, but never replies
        bool Cut = false;     // hangs up in the middle of the body
    };
    using Script = std::function<Response(const Request&)>;

    explicit LocalServer(Response always, Protocol protocol = Protocol::Http);
    // Calls a function for each request. (The parameter isn't a `Script`, because clang would also create one from
    // "{.Status = 404}".)
    template <std::invocable<const Request&> Function>
    explicit LocalServer(Function script, Protocol protocol = Protocol::Http)
        : LocalServer(protocol, Script(std::move(script))) {}
    ~LocalServer();

    // Refuses requests with an invalid token like the real backend, and returns `nullopt` for others. Leave it out to
    // simulate a proxy that replies in place of the backend.
    static std::optional<Response> RefuseInvalidToken(const Request& request);

    // For example "http://localhost:1234". The certificate is valid only for "localhost".
    std::string Address(const std::string& host = "localhost") const;
    std::vector<Request> Requests() const;
    // Returns the highest number of requests that were handled at the same time.
    int MostConcurrentRequests() const;

    // The certificate of all local HTTPS servers. Clients have to trust it.
    static const std::string& Certificate();
    // Returns an address on this machine that refuses connections.
    static std::string ClosedAddress();

private:
    LocalServer(Protocol protocol, Script script);

    struct Impl;
    std::unique_ptr<Impl> impl;
};

}  // namespace kit
