#include "backend/accounts/QuvoAuthenticationManager.h"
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

    kit::MakersServices services;
};

}  // namespace

TEST_F(AccountLifeTest, GuestLinksSwitchesAndLeaves) {
    const std::string guest = Start();
    ASSERT_NE(guest, "");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    EXPECT_EQ(Start(), guest);
    EXPECT_TRUE(Accounts().HasProvider(AuthProvider::GoogleSignIn));
    services.Behave("offline");
    EXPECT_EQ(Start(), guest);
    EXPECT_EQ(LinkWithGoogle("bob"), AccountResult::FAILED);
    services.Behave("up");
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

TEST_F(AccountLifeTest, AccountIsForgottenOnlyOnceItsDataAreDeleted) {
    const std::string guest = Start();
    services.Behave("offline");
    EXPECT_FALSE(DeleteUser());
    services.Behave("up");
    services.Behave("500", "/v1.0/gdpr/delete");
    EXPECT_FALSE(DeleteUser());
    EXPECT_TRUE(Backend().Authenticated());
    services.Behave("up");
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
    services.Behave("offline");
    ASSERT_EQ(Start(), "");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::FAILED);
    services.Behave("up");
    EXPECT_EQ(LinkWithGoogle("ann"), AccountResult::ACCOUNT_LINKED);
    EXPECT_NE(Backend().userID, "");
}
