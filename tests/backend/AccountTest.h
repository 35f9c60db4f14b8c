#pragma once

#include <mutex>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/QuvoBackendService.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"

// A player, and a backend whose replies the test can set. All tokens begin with "secret", and the test fails if one is
// logged.
class AccountTest : public kit::PlayerTest {
protected:
    using Response = kit::LocalServer::Response;

    AccountTest();
    void TearDown() override;

    // Sets the reply for a path. The default is status 200 with an empty object.
    void SetReply(const std::string& path, Response response);
    // Sets the reply to "register", "refresh", "google/connect" and so on. The tokens consist of the user and the
    // number.
    void SetIdentityReply(const std::string& operation, const std::string& user, int number = 1,
                          const std::string& links = "[]", double delay = 0);
    // From now on, all other tokens get status 401.
    void AcceptOnly(const std::string& token);
    std::vector<kit::LocalServer::Request> Requests(const std::string& path) const;
    void RunUntilRequested(const std::string& path, std::size_t times = 1);

    // Signs in like the start-up.
    void SignIn();
    void SignInAsGuest(const std::string& user);

    std::filesystem::path IdentityFile() const { return data.folder / "auth/default/identity"; }

    brisklane::QuvoBackendService& backend = brisklane::QuvoBackendService::Instance();
    brisklane::QuvoAuthenticationManager& accounts = brisklane::QuvoAuthenticationManager::Instance();

private:
    std::mutex lock;
    std::map<std::string, Response> replies;
    std::string accepted;
    kit::LocalServer server;
};
