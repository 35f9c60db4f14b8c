#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"

namespace engine {

// Where the web client finds hosts that don't stand where their names say, whom it trusts besides the authorities that
// the system knows, and how good the line to such hosts is. Main thread.
//
// "settings/engine.network.json" in the data folder says so, too, and comes first; it names certificates beside itself:
//
//     {"Hosts": {"backend.brisklane.example": "127.0.0.1:8480"}, "TrustedCertificates": ["services.pem"]}
class Hosts : public Singleton<Hosts> {
public:
    // A host "*.brisklane.example" stands for all below that name which are not led elsewhere.
    void Lead(const std::string& host, const std::string& address) { byProgram[host] = address; }
    // "127.0.0.1:8480" for a request to this address; none when its host stands where it says.
    std::optional<std::string> Find(std::string_view uri) const;
    static std::string NameIn(std::string_view uri);

    void Trust(const std::string& certificate) { trusted += certificate + "\n"; }
    const std::string& Trusted() const { return trusted; }

    struct Line {
        bool offline = false;
        double delay = 0;  // of the answer, in seconds of real time as the game knows it
    };
    // To all paths of the led hosts that begin like this; the longest that fits counts.
    void SpoilLine(const std::string& path, Line line) { badLines[path] = line; }
    void MendLines() { badLines.clear(); }
    std::optional<Line> BadLineTo(std::string_view uri) const;

    void Initialize() override;

private:
    std::map<std::string, std::string> bySettings, byProgram;
    std::string trusted;
    std::map<std::string, Line> badLines;
};

}  // namespace engine
