#pragma once

#include <boost/describe/class.hpp>
#include <stop_token>
#include <string>

#include "engine/core/Task.h"

namespace brisklane {

using namespace engine;

struct BrowserSignInSettings {
    static constexpr const char* settingsId = "brisklane.sign_in";

    // The sign-in page of the provider, which players see in their browser. The backend can't change it, because it
    // could show a false one.
    std::string Page = "https://accounts.google.com/o/oauth2/v2/auth";
};
BOOST_DESCRIBE_STRUCT(BrowserSignInSettings, (), (Page))

// Lets the player sign in with an OpenID Connect provider in the browser. `client` is the id of the game there. Returns
// the token that the backend expects: "PORT SECRET CODE". It works only once, and not for long. Throws an
// OperationCanceledException if the player refuses or `stop` is requested. Waits as long as the player needs.
Task<std::string> SignInWithBrowser(std::string client, std::stop_token stop);

}  // namespace brisklane
