#pragma once

#include <atomic>
#include <boost/describe/class.hpp>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "server/framework/Router.h"

namespace server {

// A real sign-in with an OpenID Connect provider, such as Google. Games sign in with the player's browser, and send a
// token with what it brings back: "PORT SECRET CODE". Safe on every thread.
//
// A code only works with the secret and the address of this server, because the game derives the PKCE verifier from
// them. Otherwise, the owner of another server could use the codes of its players to take over their accounts here.
class SignInProvider {
public:
    // The file "sign-in.json" in the server's folder.
    struct Settings {
        std::string client, secret;  // as registered with the provider
        std::string server;          // the `ServerURL` of the games, or the address to which they redirect it
        std::string issuer = "https://accounts.google.com";
        std::string tokens = "https://oauth2.googleapis.com/token";  // where codes are exchanged
    };

    // The refusal if there is no valid reply from the provider.
    static constexpr Reason noReply{503, "signing in doesn't work at the moment"};

    // Returns `nullptr` if there is no such file. Throws an exception if it is invalid.
    static std::unique_ptr<SignInProvider> Load(const std::filesystem::path& folder);

    const std::string& Client() const { return settings.client; }
    const std::string& Issuer() const { return settings.issuer; }
    // Returns the id of the player's account at the provider, which never changes. Returns `nullopt` if the provider
    // has to be asked first. Throws a `RequestError` if the token isn't valid.
    std::optional<std::string> FindUser(const std::string& token);
    // Asks the provider, which takes some seconds at most, and stores the result for `FindUser`.
    void Ask(const std::string& token);

private:
    // Either an id or a refusal.
    struct Result {
        std::string user;
        std::optional<Reason> refusal;
        std::int64_t time = 0;
    };
    explicit SignInProvider(Settings settings);
    Result RequestUser(const std::string& token);
    Result ReadReply(const std::string& reply, const std::string& nonce) const;
    Result ReportFault(const std::string& why);

    const Settings settings;
    const std::string certificates;           // trusted in addition to the system's
    std::atomic<std::int64_t> lastFault = 0;  // when the provider last sent no valid reply
    std::mutex lock;                          // guards the member below
    std::map<std::string, Result> results;    // by the digest of the token
};
BOOST_DESCRIBE_STRUCT(SignInProvider::Settings, (), (client, secret, server, issuer, tokens))

}  // namespace server
