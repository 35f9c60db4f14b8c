#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "server/framework/ServerCertificate.h"

namespace server {

// Only reports can be larger. The saved game of a finished game has about 40 KB.
constexpr std::size_t largestUsualBody = 256 << 10;
// Requests with larger bodies are handled in the background, because they would delay others.
constexpr std::size_t largestQuickBody = 64 << 10;

struct WebRequest {
    std::string method;
    std::string path;                                 // decoded, without the query
    std::map<std::string, std::string> query = {};    // decoded
    std::map<std::string, std::string> headers = {};  // names in lower case
    std::string body = {};                            // decompressed
    bool isInBackground = false;                      // handled by a separate thread, where it may take long
    bool hasWaited = false;                           // `TakesLong::wait` was called

    // Returns an empty text if there is no such header.
    std::string Header(const std::string& name) const {
        const auto header = headers.find(name);
        return header == headers.end() ? std::string() : header->second;
    }
};

// A handler throws this if a request would delay others, for example because it has a large reply. The server then
// calls it again in the background.
struct TakesLong {
    // Set this to wait for another server, or to change the database in steps. It runs on a thread that may wait. The
    // handler is then called again, but not in the background.
    std::function<void()> wait = {};
};

struct WebResponse {
    int status = 200;
    std::string body = {};
    std::string type = "application/json";
    bool isCompressed = false;  // set by the server
};

// An HTTP server that accepts connections with and without TLS on one port until it is destroyed. Several threads call
// the handler, and only with complete requests, so slow clients don't delay others.
class WebServer {
public:
    using Handler = std::function<WebResponse(const WebRequest&)>;
    // The limits for a request, looked up before its body is read.
    struct Limits {
        std::size_t largestBody;  // in bytes, also after decompression
        // Strangers may send many reports, so they are only handled in the background, and have a short queue of their
        // own.
        bool isReport = false;
    };
    using Limit = std::function<Limits(const std::string& method, const std::string& path)>;

    // Port 0 picks a free port.
    WebServer(const std::string& host, int port, const ServerCertificate& certificate, Limit limit, Handler handler);
    ~WebServer();
    int Port() const { return port; }

private:
    class Listener;
    std::unique_ptr<Listener> listener;
    int port = 0;
};

}  // namespace server
