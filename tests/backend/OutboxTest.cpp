/*
 * Checks that the outbox delivers each message to the game server exactly once, across connection
 * failures and restarts. The fixture posts star messages, lets the outbox send them and compares
 * the server's total with the sum the test has kept. A lost message makes the server's total too
 * low and a repeated one makes it too high, so one number reveals both. Start replaces the session
 * and the outbox, so messages that survive it have to come from storage.
 */
#include <gmock/gmock.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/identity/DefaultAuthService.h"
#include "backend/session/Outbox.h"
#include "backend/session/QuvoBackendService.h"
#include "engine/core/Json.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/RealBackend.h"

using namespace brisklane;

namespace {

// Uses the real game server. It adds up the stars for the league, which shows how often each message was accepted.
class OutboxTest : public kit::PlayerTest {
protected:
    // Members are constructed before this body runs, so services already exists when Start loads
    // the identity.
    OutboxTest() { Start(); }

    // Starts the game with nothing but the stored data.
    void Start() {
        Restart(true);
        QuvoBackendService::Reset();
        Outbox::Reset();
        AccountLinks().AuthServiceInitialise();
        // This has to finish before a test goes on, because Get and StarsOnServer read the token
        // and the user ID from the session.
        Finish(AccountLinks().LoadUserIdentity());
    }
    void SendAll() {
        for (int round = 0; round < 2; ++round)
            Finish(Outbox::Instance().SendAll());  // the first call may only wait for an earlier one
    }
    static void PostStars(int stars) {
        Outbox::Instance().Enqueue(OutboxKind::LeagueStars,
                                   R"({"scoredAt":"2026-03-01T12:00:00Z","stars":)" + std::to_string(stars) + "}");
    }
    static std::vector<std::string> WaitingMessages() { return Outbox::Instance().Bodies(OutboxKind::LeagueStars); }
    std::string Get(const std::string& path) {
        QuvoBackendService& backend = Session();
        HttpRequest request{.Uri = backend.serverURL + path};
        Bearer(request, backend.authIdentityToken.Token);
        return Finish(backend.httpRequester->Request(std::move(request))).Content;
    }
    // Asks the server directly, past the outbox. A reply that is not a list, or has no row for
    // this player, counts as 0.
    int StarsOnServer() {
        const Value rows = ParseJson(Get("/v1.0/champleague/scores?hash="));
        if (const auto* list = rows.As<Value::List>())
            for (const Value& row : *list)
                if (*row.As<Value::Map>()->Find("uid") == Value(Session().userID))
                    return static_cast<int>(*row.As<Value::Map>()->Find("stars")->As<std::int64_t>());
        return 0;
    }

    kit::RealBackend services;
};

}  // namespace

TEST_F(OutboxTest, MessagesArriveOnceDespiteConnectionProblems) {
    waitsForOutsideWork = true;
    // The first round posts 1 and 2, so the server must show 3; the second adds 3 and 4, which
    // makes 10. If the 3 were accepted twice, it would show 13.
    int stars = 0, all = 0;
    for (const std::string line : {"up", "offline", "500", "401", "200", "once:page", "lost", "slow:8"})
        for (const bool dies : {false, true}) {
            SCOPED_TRACE(line + (dies ? " and the game is killed" : ""));
            services.SetBehaviour(line, "/v1.0/champleague");
            for (int count = 0; count < 2; ++count) {
                PostStars(++stars);
                all += stars;
            }
            Run(line.starts_with("slow") ? 12 : 0.5);  // longer than the game's timeout
            // The restart happens while the fault is still active, so the new outbox starts with
            // the same bad connection.
            if (dies) Start();
            services.SetBehaviour("up");
            SendAll();
            EXPECT_THAT(WaitingMessages(), testing::IsEmpty());
            EXPECT_EQ(StarsOnServer(), all);
        }
}

TEST_F(OutboxTest, MessagesAreRepeatedAutomatically) {
    services.SetBehaviour("500", "/v1.0/player");
    const auto setName = [](const char* name) { AccountLinks().UpdatePlayerName(name, "DE"); };
    setName("Ann");
    SendAll();
    setName("Bob");
    setName("Cat");
    EXPECT_EQ(Outbox::Instance().Bodies(OutboxKind::PlayerName).size(), 1u) << "only the last name is sent";
    services.SetBehaviour("up");
    // Nothing calls SendAll here, so the outbox has to try again by itself.
    EXPECT_TRUE(Await([] { return Outbox::Instance().Bodies(OutboxKind::PlayerName).empty(); }, 1));
    Finish(Session().RefreshIdentityToken());
    EXPECT_EQ(Session().authService->User().Name, "Cat");
}

TEST_F(OutboxTest, RefusedMessageDoesNotBlockOthers) {
    // The bad message goes first, so the good one arrives only if the outbox moves on after a
    // refusal.
    const Task<bool> refused = Outbox::Instance().Enqueue(OutboxKind::LeagueStars, R"({"stars":-3})");
    const Task<bool> accepted =
        Outbox::Instance().Enqueue(OutboxKind::LeagueStars, R"({"stars":3,"scoredAt":"2026-03-01T12:00:00Z"})");
    EXPECT_FALSE(Finish(refused));
    EXPECT_TRUE(Finish(accepted));
    EXPECT_EQ(StarsOnServer(), 3);
    EXPECT_EQ(WaitingMessages().size(), 1u) << "the refusal may come from a proxy";
    EXPECT_TRUE(Await([] { return WaitingMessages().empty(); }, 1));
}

TEST_F(OutboxTest, ForgottenMessageIsReportedAsFailed) {
    PostStars(3);  // the next message waits for this one
    const Task<bool> accepted = Outbox::Instance().Enqueue(OutboxKind::Score, "{}");
    // No time passes between the two calls, so the score is still waiting when it is dropped. Its
    // task must still end, or the caller would be left waiting.
    Outbox::Instance().Forget(OutboxKind::Score);
    EXPECT_FALSE(Finish(accepted));
}
