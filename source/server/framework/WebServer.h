#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "server/framework/ServerCertificate.h"

namespace server {

struct WebRequest {
    std::string method;
    std::string path;                                 // decoded, without the query
    std::map<std::string, std::string> query = {};    // decoded
    std::map<std::string, std::string> headers = {};  // names in lower case
    std::string body = {};                            // unpacked
    bool fromThisMachine = false;
};

struct WebResponse {
    int status = 200;
    std::string body = {};
    std::string type = "application/json";
};

// Answers HTTP, with TLS and without, on one port for as long as it lives. The handler is called on several threads,
// with whole requests only: callers who are slow or silent keep nobody else waiting.
class WebServer {
public:
    using Handler = std::function<WebResponse(const WebRequest&)>;
    // What holds for such a request; asked before its body is read.
    struct Terms {
        std::size_t largestBody;  // in bytes, also once it is unpacked
        bool aside = false;       // few of them are worked on at once, and too many refused, so that others go on
    };
    using Limit = std::function<Terms(const std::string& method, const std::string& path)>;

    // Port 0 takes one that is free.
    WebServer(const std::string& host, int port, const ServerCertificate& certificate, Limit limit, Handler handler);
    ~WebServer();
    int Port() const { return port; }

private:
    class Door;
    std::unique_ptr<Door> door;
    int port = 0;
};

}  // namespace server
