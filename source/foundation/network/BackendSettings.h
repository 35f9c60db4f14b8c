#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace brisklane {

// The address of the game server, which handles all requests to the publisher. Other servers have settings files of
// their own.
struct BackendSettings {
    static constexpr const char* settingsId = "quvo.backend";

    // Scheme and host, without a path. A slash at the end is ignored. DevelopmentServerURL is used until the game's
    // first scene is loaded.
    std::string ServerURL = "https://backend.brisklane.example";
    std::string DevelopmentServerURL = "https://backend-development.brisklane.example";

    // The defaults for the settings of other servers.
    static std::string Address();
    static std::string Host();  // with the port, if there is one
    // True if other devices can't reach the server, because the game has started it itself.
    static bool IsOnThisDevice();
};
BOOST_DESCRIBE_STRUCT(BackendSettings, (), (ServerURL, DevelopmentServerURL))

}  // namespace brisklane
