#include "engine/data/HostOverride.h"

#include <algorithm>

#include "engine/core/Content.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Records.h"
#include "engine/core/Singleton.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "engine/data/UnknownKeys.h"

namespace engine {
namespace {

using Hosts = std::map<std::string, std::string>;

struct NetworkSettings {
    engine::Hosts Hosts;
    std::vector<std::string> TrustedCertificates;
};
BOOST_DESCRIBE_STRUCT(NetworkSettings, (), (Hosts, TrustedCertificates))

// The contents of engine.network.json.
struct HostSettings : Singleton<HostSettings> {
    Hosts hosts;
    std::string certificates;

    void Initialize() override { Read(DataFolder::Root() / "settings"); }
    void Read(const std::filesystem::path& folder) {
        CatchAndLog("engine.network.json", [&] {
            const std::optional<std::string> text = ReadFile(folder / "engine.network.json");
            if (!text) return;
            const auto settings = FromJson<NetworkSettings>(*text);
            WarnAboutUnknownKeys("engine.network.json", ParseJson(*text), ToValue(settings));
            hosts = settings.Hosts;
            for (const std::string& name : settings.TrustedCertificates) {
                if (const auto certificate = ReadFile(folder / name))
                    certificates += *certificate + "\n";
                else
                    LogWarning("Can't find the trusted certificate {}", (folder / name).string());
            }
        });
    }
};

std::vector<HostOverride*>& HostOverrides() {
    static auto& overrides = *new std::vector<HostOverride*>;
    return overrides;
}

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

std::optional<std::string> FindIn(const Hosts& hosts, const std::string& host) {
    if (const auto exact = hosts.find(host); exact != hosts.end()) return exact->second;
    for (std::size_t dot = host.find('.'); dot != host.npos; dot = host.find('.', dot + 1)) {
        const auto below = hosts.find("*" + host.substr(dot));
        if (below != hosts.end()) return below->second;
    }
    return std::nullopt;
}

}  // namespace

HostOverride::HostOverride(std::string certificate, std::string secret)
    : certificate(std::move(certificate)), secret(std::move(secret)) {
    HostOverrides().push_back(this);
}
HostOverride::~HostOverride() { std::erase(HostOverrides(), this); }

void HostOverride::UseBuiltInSettings() {
    if (!std::filesystem::exists(DataFolder::Root() / "settings/engine.network.json"))
        HostSettings::Instance().Read(Content::Root() / "settings");
}

std::string HostOverride::HostOf(std::string_view uri) { return std::string(Split(uri).host); }

std::optional<std::string> HostOverride::Find(std::string_view uri) {
    const std::string host = HostOf(uri);
    std::optional<std::string> address = FindIn(HostSettings::Instance().hosts, host);
    for (const HostOverride* one : HostOverrides())
        if (!address) address = FindIn(one->hosts, host);
    return address;
}

std::string HostOverride::ServerOf(const std::string& uri) {
    return FindIn(HostSettings::Instance().hosts, HostOf(uri)).value_or(uri);
}

std::string HostOverride::ForBrowser(const std::string& uri) {
    const std::optional<std::string> address = Find(uri);
    return address ? "http://" + *address + std::string(Split(uri).path) : uri;
}

HostOverride::Connection HostOverride::ConnectionTo(std::string_view uri) {
    for (const HostOverride* one : HostOverrides())
        if (!one->connections.IsEmpty() && FindIn(one->hosts, HostOf(uri)))
            return one->connections.Find(Split(uri).path);
    return {};
}

std::string HostOverride::SecretFor(std::string_view uri) {
    const std::string host = HostOf(uri);
    if (FindIn(HostSettings::Instance().hosts, host)) return {};  // another server
    for (const HostOverride* one : HostOverrides())
        if (FindIn(one->hosts, host)) return one->secret;
    return {};
}

std::string HostOverride::TrustedCertificates() {
    std::string certificates = HostSettings::Instance().certificates;
    for (const HostOverride* one : HostOverrides())
        if (!one->certificate.empty()) certificates += one->certificate + "\n";
    return certificates;
}

}  // namespace engine
