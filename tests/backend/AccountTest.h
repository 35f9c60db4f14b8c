#pragma once

#include <mutex>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/QuvoBackendService.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"

// A player, and a backend that answers as it is told. Every token it gives begins with "secret": none may be logged.
class AccountTest : public kit::PlayerTest {
protected:
    using Answer = kit::LocalServer::Response;

    AccountTest();
    void TearDown() override;

    // What the backend answers from now on at this path; 200 and an empty object where nothing is said.
    void Answers(const std::string& path, Answer answer);
    // The same for "register", "refresh", "google/connect" ...; the tokens are made of the user and a number.
    void AnswersIdentity(const std::string& operation, const std::string& user, int number = 1,
                         const std::string& links = "[]", double delay = 0);
    // Any other token is answered with 401 from now on.
    void AcceptsOnly(const std::string& token);
    std::vector<kit::LocalServer::Request> Requests(const std::string& path) const;
    void RunUntilRequested(const std::string& path, std::size_t times = 1);

    // As the start-up does it.
    void SignIn();
    // A guest of this name, confirmed by the backend.
    void SignInAsGuest(const std::string& user);
    // What a callback hears.
    template <class T>
    T Heard(const std::function<void(std::function<void(T)>)>& start) {
        const engine::TaskSource<T> heard;
        start([heard](T value) { heard.SetResult(std::move(value)); });
        return Finish(heard.GetTask());
    }

    std::filesystem::path IdentityFile() const { return data.folder / "auth/default/identity"; }

    brisklane::QuvoBackendService& backend = brisklane::QuvoBackendService::Instance();
    brisklane::QuvoAuthenticationManager& accounts = brisklane::QuvoAuthenticationManager::Instance();

private:
    std::mutex lock;
    std::map<std::string, Answer> answers;
    std::string accepted;
    kit::LocalServer server;
};
