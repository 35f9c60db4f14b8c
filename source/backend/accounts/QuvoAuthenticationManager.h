#pragma once

#include <boost/describe/enum.hpp>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "backend/identity/AuthRecords.h"
#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/Task.h"

namespace brisklane {

class DefaultAuthService;

enum class AccountResult {
    ACCOUNT_LINKED,  // the player's account has the provider's link now
    ACCOUNT_LOGIN,   // the link belongs to another account: the player is there now, and the game has to start anew
    FAILED,
};
BOOST_DESCRIBE_ENUM(AccountResult, ACCOUNT_LINKED, ACCOUNT_LOGIN, FAILED)

// The player's account at the game's backend: found or made at the start, linked with sign-in providers, left for
// another one, deleted. Every callback hears exactly once, on the main thread.
class QuvoAuthenticationManager : public Singleton<QuvoAuthenticationManager> {
public:
    using Callback = std::function<void(AccountResult)>;

    // --- called by the start-up, in this order
    void AuthServiceInitialise();
    // Signs in to the account of the last run. If the backend refuses it, the player goes on with the same progress: in
    // an account that was refused earlier and is known again, or else as a new guest. Never fails: without an answer,
    // the player goes on without an account, and the game tries again later.
    Task<> LoadUserIdentity(std::stop_token stop = {});

    // Registers a guest; the callback hears "" or why it failed.
    Task<> GuestAuthentication(std::stop_token stop = {}, std::function<void(const std::string&)> callback = {});

    bool HasProvider(const AuthProvider& provider) const;
    // These link the player's account, with what the provider's sign-in gave.
    void LinkWithFacebook(const std::string& accessToken, const std::string& playerName, const std::string& userID,
                          Callback callback);
    void LinkWithApple(const std::string& identityToken, Callback callback);
    void LinkWithGoogle(const std::string& authCode, Callback callback);
    // The callback hears whether the account has no link with the provider any more.
    void LogoutWithFacebook(std::function<void(bool)> callback);
    void LogoutWithApple(std::function<void(bool)> callback);
    void LogoutWithGoogle(std::function<void(bool)> callback);
    // Tells the backend the player's friends at a social network.
    void SocialBefriend(int provider, std::vector<std::string> friendsId);
    // The backend knows the friends now.
    Event<> FriendsTold;

    void UpdatePlayerName(const std::string& name, const std::string& countryCode);
    // Asks the backend to delete the player's data and, once it has taken that, forgets the account here: the next
    // start makes a new guest. Otherwise all stays as it was, and the callback hears false.
    Task<> DeleteUser(std::function<void(bool)> callback);

private:
    struct SignIn;
    enum class Found;
    Task<> FindAccount(std::stop_token stop);
    Task<Found> Look(std::stop_token stop);
    // Goes back to an account that the backend refused before and knows again.
    Task<Found> LookBack(std::stop_token stop);
    Task<> SignInAsGuest(bool wasDeleted, std::stop_token stop);
    static void ForgetDeleted();
    // Answers "" or why it failed.
    Task<std::string> Register(std::stop_token stop);
    // The new guest gets a name, here and there.
    Task<> Greet(std::stop_token stop);
    Task<> Link(SignIn signIn, Callback callback);
    // Brings the player to the account that the provider's link belongs to.
    Task<bool> SwitchAccount(SignIn signIn);
    Task<> Logout(AuthProvider provider, std::string operation, std::function<void(bool)> callback);

    Task<> TakeIdentityToken(std::stop_token stop = {});
    void NameGuest();
    void RenamePlayer(const std::string& name);
    void CreateSocialProfile();
    Task<bool> GDPRDeleteRequest();

    std::optional<Task<>> finding;
    std::stop_source linking;  // of what the player links, leaves or unlinks until the game begins anew
};

}  // namespace brisklane
