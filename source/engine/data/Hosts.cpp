#include "engine/data/Hosts.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"

namespace engine {
namespace {

struct NetworkSettings {
    std::map<std::string, std::string> Hosts;
    std::vector<std::string> TrustedCertificates;
};
BOOST_DESCRIBE_STRUCT(NetworkSettings, (), (Hosts, TrustedCertificates))

struct UriParts {
    std::string_view host;
    std::string_view path;
};

UriParts Split(std::string_view uri) {
    const std::size_t scheme = uri.find("://");
    if (scheme != uri.npos) uri.remove_prefix(scheme + 3);
    const std::size_t end = std::min(uri.find_first_of("/?#"), uri.size());
    std::string_view host = uri.substr(0, end);
    host = host.substr(0, host.rfind(':'));
    return {host, end < uri.size() ? uri.substr(end) : "/"};
}

}  // namespace

void Hosts::Initialize() {
    const std::filesystem::path folder = DataFolder::Root() / "settings";
    Guarded("engine.network.json", [&] {
        const std::optional<std::string> text = ReadFile(folder / "engine.network.json");
        if (!text) return;
        const auto settings = FromJson<NetworkSettings>(*text);
        bySettings = settings.Hosts;
        for (const std::string& name : settings.TrustedCertificates) {
            if (const auto certificate = ReadFile(folder / name))
                Trust(*certificate);
            else
                LogWarning("There is no certificate {}", (folder / name).string());
        }
    });
}

std::optional<std::string> Hosts::Find(std::string_view uri) const {
    const std::string host = NameIn(uri);
    for (const auto* addresses : {&bySettings, &byProgram}) {
        if (const auto exact = addresses->find(host); exact != addresses->end()) return exact->second;
        for (std::size_t dot = host.find('.'); dot != host.npos; dot = host.find('.', dot + 1)) {
            const auto below = addresses->find("*" + host.substr(dot));
            if (below != addresses->end()) return below->second;
        }
    }
    return std::nullopt;
}

std::string Hosts::NameIn(std::string_view uri) { return std::string(Split(uri).host); }

std::optional<Hosts::Line> Hosts::BadLineTo(std::string_view uri) const {
    if (badLines.empty() || !Find(uri)) return std::nullopt;
    std::optional<Line> line;  // of paths that fit, the longest comes last
    for (const auto& [path, bad] : badLines)
        if (Split(uri).path.starts_with(path)) line = bad;
    return line;
}

}  // namespace engine
