#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/ByPath.h"

namespace engine {

// Leads the web client to hosts that don't stand where their names say, and has it trust the certificate there besides
// the authorities that the system knows, for as long as it lives. Main thread.
//
// "settings/engine.network.json" in the data folder does the same, and comes first; it names certificates beside
// itself:
//
//     {"Hosts": {"backend.brisklane.example": "127.0.0.1:8480"}, "TrustedCertificates": ["services.pem"]}
class HostOverride {
public:
    explicit HostOverride(std::string certificate = {});
    ~HostOverride();
    HostOverride(const HostOverride&) = delete;
    HostOverride& operator=(const HostOverride&) = delete;

    // A host "*.brisklane.example" stands for all below that name which are not led elsewhere.
    void Lead(const std::string& host, const std::string& address) { hosts[host] = address; }

    struct Line {
        bool offline = false;
        double delay = 0;  // of the answer, in seconds of real time as the game knows it
    };
    // How the line is to all paths that begin like this, on the hosts that it leads.
    void SetLine(const std::string& path, Line line) { lines.Set(path, line); }

    // What the client asks. An address such as "127.0.0.1:8480"; none when the host stands where it says.
    static std::optional<std::string> Find(std::string_view uri);
    static Line LineTo(std::string_view uri);
    static std::string TrustedCertificates();
    static std::string HostIn(std::string_view uri);

private:
    const std::string certificate;
    std::map<std::string, std::string> hosts;
    ByPath<Line> lines;
};

}  // namespace engine
