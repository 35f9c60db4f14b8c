/*
 * Signs the game in on a real backend and turns the optional answers of its clients into plain
 * records for the derived fixtures.
 */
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

    template <class Record>
    Record Get(Task<std::optional<Record>> task) {
        // An empty answer fails the test but yields a default record, so the lines after it still
        // run.
        const auto response = Finish(std::move(task));
        EXPECT_TRUE(response);
        return response.value_or(Record());
    }

    kit::RealBackend services;
    QuvoAuthenticationManager& accounts = AccountLinks();
    QuvoBackendService& session = Session();
};

}  // namespace brisklane
