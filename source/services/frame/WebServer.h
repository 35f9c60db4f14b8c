#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "services/frame/Identity.h"

namespace services {

struct WebRequest {
    std::string method;
    std::string path;                                 // decoded, without the query
    std::map<std::string, std::string> query = {};    // decoded
    std::map<std::string, std::string> headers = {};  // names in lower case
    std::string body = {};                            // unpacked
    bool fromThisMachine = false;
};

struct WebAnswer {
    int status = 200;
    std::string body = {};
    std::string type = "application/json";
};

// Answers HTTP, with TLS and without, on one port for as long as it lives. The handler is called on several threads,
// with whole requests only: callers who are slow or silent keep nobody else waiting.
class WebServer {
public:
    using Handler = std::function<WebAnswer(const WebRequest&)>;
    // The most bytes that the body of such a request may have; asked before it is read.
    using Limit = std::function<std::size_t(const std::string& method, const std::string& path)>;

    // Port 0 takes one that is free.
    WebServer(const std::string& host, int port, const Identity& identity, Limit limit, Handler handler);
    ~WebServer();
    int Port() const { return port; }

private:
    class Door;
    std::unique_ptr<Door> door;
    int port = 0;
};

}  // namespace services
