#include "services/Services.h"

#include <boost/algorithm/string/classification.hpp>
#include <charconv>

#include "engine/core/Exception.h"
#include "engine/data/Hosts.h"
#include "services/Accounts.h"
#include "services/Profiles.h"

namespace services {
namespace {

// The maker's, whatever service they stand for.
constexpr const char* hosts = "*.brisklane.example";
constexpr const char* backend = "https://backend.brisklane.example";
constexpr const char* certifiedNames = "DNS:*.brisklane.example,DNS:localhost,IP:127.0.0.1";
constexpr double slowSeconds = 3;  // within the time that the game waits for an answer

double ReadSeconds(const std::string& how) {
    if (how == "slow") return slowSeconds;
    double seconds = 0;
    const auto [end, error] = std::from_chars(how.data() + 5, how.data() + how.size(), seconds);
    if (error != std::errc() || end != how.data() + how.size()) throw FormatException("slow:SECONDS is due");
    return seconds;
}

}  // namespace

struct Services::Inside {
    Inside(const std::filesystem::path& folder, const std::string& host, int port)
        : store(folder / "services.db"),
          identity(Identity::Keep(folder, certifiedNames)),
          server(host, port, identity, [this](const WebRequest& request) { return router.Serve(request); }) {}

    Store store;
    Router router{store};
    Accounts accounts{store, router};
    Profiles profiles{store, router};
    const Identity identity;
    WebServer server;  // begins when everything else stands
};

Services::Services(const std::filesystem::path& folder, const std::string& host, int port)
    : inside(std::make_unique<Inside>(folder, host, port)),
      address(fmt::format("{}:{}", host, inside->server.Port())) {}
Services::~Services() = default;

const std::string& Services::Certificate() const { return inside->identity.Certificate(); }

void Services::LeadHostsHere() const {
    Hosts::Instance().Lead(hosts, address);
    Hosts::Instance().Trust(Certificate());
}

bool Services::AreElsewhere() { return Hosts::Instance().Find(backend).has_value(); }

void Services::Behave(const std::string& how, const std::string& path) {
    if (how == "up") {
        inside->router.Mend();
        Hosts::Instance().MendLines();
    } else if (how == "offline") {
        Hosts::Instance().SpoilLine(path, {.offline = true});
    } else if (how == "slow" || how.starts_with("slow:")) {
        Hosts::Instance().SpoilLine(path, {.delay = ReadSeconds(how)});
    } else if (how == "garbage") {
        inside->router.Spoil(path, {.body = "\x1f{\"garbage"});
    } else if (how.size() == 3 && std::all_of(how.begin(), how.end(), boost::is_digit())) {
        inside->router.Spoil(path, {.status = std::stoi(how)});
    } else {
        throw FormatException("up, offline, slow, garbage or a status is due, not " + how);
    }
}

std::vector<std::string> Services::Served() const { return inside->router.Served(); }

}  // namespace services
