#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/PrefixMap.h"

namespace engine {

// Redirects host names to other addresses while it lives. The HTTP client also trusts `certificate`, in addition to the
// authorities that the system knows, and sends `secret` with each redirected request. Main thread only.
//
// "settings/engine.network.json" in the data folder does the same, and takes precedence. Put the certificates into the
// same folder:
//
//     {"Hosts": {"backend.brisklane.example": "127.0.0.1:8480"}, "TrustedCertificates": ["services.pem"]}
class HostOverride {
public:
    explicit HostOverride(std::string certificate = {}, std::string secret = {});
    ~HostOverride();
    HostOverride(const HostOverride&) = delete;
    HostOverride& operator=(const HostOverride&) = delete;

    // Also reads "settings/engine.network.json" in the game's content, unless the data folder has this file. Don't call
    // it in tests and scripts, because they would play on the server of real players.
    static void UseBuiltInSettings();

    // Redirects a host to an address. "*.brisklane.example" covers all hosts below that name that have no redirect of
    // their own.
    void Redirect(const std::string& host, const std::string& address) { hosts[host] = address; }

    struct Connection {
        bool offline = false;
        double delay = 0;  // before the response arrives, in seconds of Clock::RealTime
    };
    // Simulates a bad connection for all paths with this prefix on the redirected hosts.
    void SetConnection(const std::string& path, Connection connection) { connections.Set(path, connection); }

    // For the HTTP client. Returns an address such as "127.0.0.1:8480", or std::nullopt if the host is not redirected.
    static std::optional<std::string> Find(std::string_view uri);
    // Returns the address to which the player's settings redirect a host, or `uri`. Different servers can have the same
    // `uri`, but not the same result.
    static std::string ServerOf(const std::string& uri);
    // Returns an address that also works in the player's browser, which doesn't know the redirections and certificates.
    static std::string ForBrowser(const std::string& uri);
    static Connection ConnectionTo(std::string_view uri);
    // Returns the secret that the redirected host expects in the header `secretHeader`, or an empty string.
    static std::string SecretFor(std::string_view uri);
    static constexpr const char* secretHeader = "local-server-secret";
    static std::string TrustedCertificates();
    static std::string HostOf(std::string_view uri);

private:
    const std::string certificate, secret;
    std::map<std::string, std::string> hosts;
    PrefixMap<Connection> connections;
};

}  // namespace engine
