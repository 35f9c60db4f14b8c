#include <gmock/gmock.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/session/Debts.h"
#include "backend/session/QuvoBackendService.h"
#include "tests/kit/MakersServices.h"
#include "tests/kit/PlayerTest.h"

using namespace brisklane;

namespace {

// A player from the first start on, with the maker's real services.
class AccountLifeTest : public kit::PlayerTest {
protected:
    QuvoBackendService& Backend() { return QuvoBackendService::Instance(); }
    QuvoAuthenticationManager& Accounts() { return QuvoAuthenticationManager::Instance(); }

    // The game starts, in a new process.
    std::string Start() {
        QuvoBackendService::Reset();
        Restart();
        Accounts().AuthServiceInitialise();
        Finish(Accounts().LoadUserIdentity());
        return Backend().userID;
    }
    AccountResult LinkWithGoogle(const std::string& user) {
        const TaskSource<AccountResult> heard;
        Accounts().LinkWithGoogle("google:" + user, [heard](AccountResult result) { heard.SetResult(result); });
        return Finish(heard.GetTask());
    }

    bool DeleteUser() {
        const TaskSource<bool> heard;
        Accounts().DeleteUser([heard](bool deleted) { heard.SetResult(deleted); });
        return Finish(heard.GetTask());
    }

    // The game finds other services from now on, those of this name.
    void GoTo(const char* name) {
        services.reset();
        const std::filesystem::path folder = data.folder / "services";
        std::filesystem::rename(folder, data.folder / current);
        if (std::filesystem::exists(data.folder / name)) std::filesystem::rename(data.folder / name, folder);
        current = name;
        services.emplace();
    }

    std::optional<kit::MakersServices> services{std::in_place};
    std::string current = "first";
};

}  // namespace

TEST_F(AccountLifeTest, GuestLinksSwitchesAndLeaves) {
    const std::string guest = Start();
    ASSERT_NE(guest, "");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    EXPECT_EQ(Start(), guest);
    EXPECT_TRUE(Accounts().HasProvider(AuthProvider::GoogleSignIn));
    services->Behave("offline");
    EXPECT_EQ(Start(), guest);
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::FAILED);
    services->Behave("up");
    EXPECT_EQ(Start(), guest);

    // A friend's device: the account there is the friend's from now on.
    const kit::PlainPlayer bob;
    ASSERT_EQ(bob.Post("/v1.0/auth/google/connect", R"({"token":"google:bob"})"), 200);
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(Backend().userID, bob.id);
    EXPECT_EQ(Start(), bob.id);
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_EQ(Start(), guest);
}

TEST_F(AccountLifeTest, ALinkThatEndedWithoutAnAnswerIsGoneAtTheNextTry) {
    Start();
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    const auto unlink = [this] {
        const TaskSource<bool> heard;
        Accounts().LogoutWithGoogle([heard](bool unlinked) { heard.SetResult(unlinked); });
        return Finish(heard.GetTask());
    };
    services->Behave("lost", "/v1.0/auth/google/disconnect");
    EXPECT_FALSE(unlink());
    services->Behave("up");
    EXPECT_TRUE(unlink());
    EXPECT_FALSE(Accounts().HasProvider(AuthProvider::GoogleSignIn));
}

TEST_F(AccountLifeTest, AccountIsForgottenOnlyOnceItsDataAreDeleted) {
    const std::string guest = Start();
    services->Behave("offline");
    EXPECT_FALSE(DeleteUser());
    services->Behave("up");
    services->Behave("500", "/v1.0/gdpr/delete");
    EXPECT_FALSE(DeleteUser());
    EXPECT_TRUE(Backend().Authenticated());
    services->Behave("up");
    EXPECT_EQ(Start(), guest);

    EXPECT_TRUE(DeleteUser());
    const std::string newcomer = Start();
    EXPECT_NE(newcomer, "");
    EXPECT_NE(newcomer, guest);

    // The backend does it, but its answer is lost: the player asks again.
    kit::PlainPlayer lost;
    lost.token = Backend().authIdentityToken.Token;
    ASSERT_EQ(lost.Post("/v1.0/gdpr/delete", "{}"), 200);
    EXPECT_TRUE(DeleteUser());
    EXPECT_NE(Start(), newcomer);
    EXPECT_TRUE(Backend().Authenticated());
}

TEST_F(AccountLifeTest, SigningInHelpsADeviceWithoutAnAccount) {
    services->Behave("offline");
    ASSERT_EQ(Start(), "");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::FAILED);
    services->Behave("up");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    EXPECT_NE(Backend().userID, "");
}

TEST_F(AccountLifeTest, WhoTheServicesDoNotKnowGoesOnAsANewGuest) {
    const std::string first = Start();
    player.CurrentMatchThreeLevel = 7;
    Store().SyncPendingData();
    GoTo("second");
    const kit::PlainPlayer somebody;  // numbers begin anew there
    const std::string second = Start();
    EXPECT_TRUE(Backend().Authenticated());
    EXPECT_NE(second, first);
    EXPECT_EQ(player.CurrentMatchThreeLevel, 7);
    EXPECT_EQ(Start(), second);
    GoTo("first");
    EXPECT_EQ(Start(), first) << "it was set aside";
    GoTo("second");
    EXPECT_EQ(Start(), second);
}

TEST_F(AccountLifeTest, AServerThatFailsKeepsTheAccountOutOfDanger) {
    const std::string guest = Start();
    for (const char* failure : {"500", "401", "garbage", "offline"}) {
        services->Behave(failure);
        Start();
        services->Behave("up");
        EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED) << failure;
        EXPECT_EQ(Start(), guest) << failure;
    }
}

TEST_F(AccountLifeTest, AGuestWhoSignsInLeavesTheBoards) {
    const kit::PlainPlayer ann;
    ASSERT_EQ(ann.Post("/v1.0/auth/google/connect", R"({"token":"google:ann"})"), 200);
    const std::string guest = Start();
    Finish(Debts::Instance().Pay());  // boards show nobody without a name
    kit::PlainPlayer self;
    self.token = Backend().authIdentityToken.Token;
    self.Post("/v2.0/leaderboard/score", R"({"name":"","teamId":"","level":81,"stars":240,"metadata":null})");
    const auto board = [&ann] { return ann.Ask("GET", "/v1.0/leaderboard/global/players").Content; };
    EXPECT_THAT(board(), testing::HasSubstr(guest));
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LOGIN);
    EXPECT_THAT(board(), testing::Not(testing::HasSubstr(guest)));
}
