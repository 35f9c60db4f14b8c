#pragma once

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/session/QuvoBackendService.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/RealBackend.h"

namespace brisklane {

// Tests the game's own clients with the real game server.
class ClientsTest : public kit::PlayerTest {
protected:
    void SignIn() {
        accounts.AuthServiceInitialise();
        Finish(accounts.LoadUserIdentity({}));
    }

    // Returns what `ask` passes to its callback.
    template <class Response>
    Response Hear(const std::function<void(std::function<void(Response)>)>& ask) {
        const TaskSource<Response> heard;
        ask([heard](Response answer) { heard.SetResult(std::move(answer)); });
        return Finish(heard.GetTask());
    }
    template <class Record>
    Record Get(const std::function<void(std::function<void(std::optional<Record>)>)>& ask) {
        const auto answer = Hear<std::optional<Record>>(ask);
        EXPECT_TRUE(answer);
        return answer.value_or(Record());
    }
    void Do(const std::function<void(std::function<void(bool)>)>& ask) { EXPECT_TRUE(Hear<bool>(ask)); }

    kit::RealBackend services;
    QuvoAuthenticationManager& accounts = QuvoAuthenticationManager::Instance();
    QuvoBackendService& session = QuvoBackendService::Instance();
};

}  // namespace brisklane
