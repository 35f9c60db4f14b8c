#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace brisklane {

// Where the maker's server is. It answers all that the game asks of its maker; what stands elsewhere is named by a
// settings file of its own.
struct BackendSettings {
    static constexpr const char* settingsId = "quvo.backend";

    // Schemes and hosts, without a path; a slash at the end is ignored. The second one counts as long as the game's
    // first scene is not there.
    std::string ServerURL = "https://backend.brisklane.example";
    std::string DevelopmentServerURL = "https://backend-development.brisklane.example";

    // The defaults of those other settings.
    static std::string Address();
    static std::string Host();  // with its port, if it has one
};
BOOST_DESCRIBE_STRUCT(BackendSettings, (), (ServerURL, DevelopmentServerURL))

}  // namespace brisklane
