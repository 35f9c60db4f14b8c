#pragma once

#include <boost/describe/enum.hpp>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "backend/accounts/AccountChange.h"
#include "backend/identity/AuthRecords.h"
#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

class DefaultAuthService;

enum class AccountResult {
    ACCOUNT_LINKED,  // the account is now linked to the provider
    ACCOUNT_LOGIN,   // the link belongs to another account. See `EnterLinkedAccount`
    FAILED,
};
BOOST_DESCRIBE_ENUM(AccountResult, ACCOUNT_LINKED, ACCOUNT_LOGIN, FAILED)

// The player's account on the backend. Links it to sign-in providers, switches to another one, renames and deletes it.
class QuvoAuthenticationManager : public Singleton<QuvoAuthenticationManager> {
public:
    // --- called at start-up, in this order
    void AuthServiceInitialise();
    // Finds the account of the last run, or another one, as `AccountSearch.h` describes. Never throws.
    Task<> LoadUserIdentity(std::stop_token stop = {});

    // Registers a guest. Returns an empty string, or the reason for a failure.
    static Task<std::string> GuestAuthentication(std::stop_token stop = {});

    bool HasProvider(const AuthProvider& provider) const;
    Task<AccountResult> LinkWithFacebook(std::string accessToken, std::string playerName, std::string userID);
    Task<AccountResult> LinkWithApple(const std::string& identityToken);
    Task<AccountResult> LinkWithGoogle(const std::string& authCode);
    // After `ACCOUNT_LOGIN`, changes to the other account. See `ChangeAccount`.
    Task<AccountChange> EnterLinkedAccount(std::stop_token stop = {});
    // After `ACCOUNT_LOGIN`, lets the next start change to the other account if it has owned this progress before.
    // Otherwise, it belongs to somebody else. Then returns false.
    bool EnterLinkedAccountLater();
    // The `LogoutWith…` functions return true if the account is no longer linked to the provider.
    Task<bool> LogoutWithFacebook();
    Task<bool> LogoutWithApple();
    Task<bool> LogoutWithGoogle();
    Task<> SocialBefriend(int provider, std::vector<std::string> friendsId);
    // Raised when the backend has received the list of friends.
    Event<> FriendsSent;

    // Changes the name in the game and on the backend.
    void RenamePlayer(const std::string& name);
    // Sends a name to the backend, which other players then see.
    void UpdatePlayerName(const std::string& name, const std::string& countryCode);
    static void CreateSocialProfile();
    // Lets friends find the player by this id of the social network.
    static void LinkSocialID(const std::string& id);
    // True if this device shows no links, but a sign-in leads to the account. Then somebody else may be playing now.
    bool IsDisconnected() const;

    // Signs the player out on this device, so that somebody else can begin a new game. Saves the progress online first.
    // The account, its links and its other devices stay as they are. Returns false after a failure, or if no sign-in
    // leads to the account. Then nothing has changed.
    Task<bool> LeaveAccount();
    // Deletes the account on the backend and on this device. Returns false after a failure. The player keeps the
    // account and the progress then.
    Task<bool> DeleteUser();

private:
    struct SignIn;
    Task<AccountResult> Link(SignIn signIn);
    Task<bool> Logout(AuthProvider provider, std::string operation);

    Task<bool> GDPRDeleteRequest();
    void ForgetAccount();

    std::optional<Task<>> finding;
    std::optional<AuthStoredIdentity> linkedAccount;  // after `ACCOUNT_LOGIN`
    std::stop_source linking;  // cancels requests that link or unlink accounts when the game restarts
};

inline QuvoAuthenticationManager& AccountLinks() { return QuvoAuthenticationManager::Instance(); }

}  // namespace brisklane
