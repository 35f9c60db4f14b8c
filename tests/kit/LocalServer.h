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

// A real server on this machine, over HTTP or HTTPS, for as long as it lives. It answers on its own threads.
class LocalServer {
public:
    enum class Protocol { Http, Https };
    struct Request {
        std::string Method;
        std::string Target;                          // path and query as they came
        std::map<std::string, std::string> Headers;  // names in lower case
        std::string Body;                            // unpacked
    };
    struct Response {
        int Status = 200;
        std::string Body = {};
        std::map<std::string, std::string> Headers = {};
        double Delay = 0;     // in real seconds
        bool Silent = false;  // keeps the line open and says nothing
        bool Cut = false;     // hangs up in the middle of the body
    };
    using Script = std::function<Response(const Request&)>;

    explicit LocalServer(Response always, Protocol protocol = Protocol::Http);
    // With a script. (Not a Script itself: clang would try to make one of "{.Status = 404}", too.)
    template <std::invocable<const Request&> Function>
    explicit LocalServer(Function script, Protocol protocol = Protocol::Http)
        : LocalServer(protocol, Script(std::move(script))) {}
    ~LocalServer();

    // What the game's backend says to somebody whom it doesn't know; none to everybody else. Who answers in its place
    // treats all alike.
    static std::optional<Response> RefuseStranger(const Request& request);

    // "http://localhost:1234"; the certificate is made out to that name only.
    std::string Address(const std::string& host = "localhost") const;
    std::vector<Request> Requests() const;
    // How many requests were in its hands at the same moment, at most.
    int MostAtOnce() const;

    // The certificate of all these servers over HTTPS, to be trusted by the client.
    static const std::string& Certificate();
    // An address of this machine where nobody listens.
    static std::string ClosedAddress();

private:
    LocalServer(Protocol protocol, Script script);

    struct Inside;
    std::unique_ptr<Inside> inside;
};

}  // namespace kit
