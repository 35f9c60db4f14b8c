/*
 * Runs the real authentication manager and backend service against a local HTTP server whose
 * replies are scripted by path. A test sets the replies, then signs in, links or refreshes, and
 * checks the backend service, the stored identity file and the requests that arrived. A reply has
 * to be set before the step that sends the request, as a path without one gets status 200 and an
 * empty object. The test and the server's handler share the replies and the accepted token, so
 * both take the same lock.
 */
#include "tests/backend/AccountTest.h"

#include <gmock/gmock.h>

#include "backend/accounts/PreviousAccount.h"
#include "backend/identity/AuthErrors.h"
#include "backend/session/Outbox.h"
#include "engine/core/Format.h"
#include "engine/data/Files.h"

using namespace brisklane;
using testing::HasSubstr;

// The handler uses the lock, the replies and the accepted token. The class therefore declares the
// server after them, so that it is created last and destroyed first.
AccountTest::AccountTest()
    : server([this](const kit::LocalServer::Request& request) {
          const std::scoped_lock guard(lock);
          if (const auto refusal = kit::LocalServer::RefuseInvalidToken(request)) return *refusal;
          const bool aboutAccount = request.Target.starts_with("/v1.0/auth/");
          // Account paths are exempt, so a client with a refused token can still get a new one.
          // After AcceptOnly("secret-ann-2"), a call to "/numbers" with "secret-ann-1" gets 401.
          if (!accepted.empty() && !aboutAccount && request.Headers.at("authorization") != "Bearer " + accepted)
              return Response{.Status = 401};
          const auto response = replies.find(request.Target);
          return response == replies.end() ? Response{.Body = "{}"} : response->second;
      }) {
    backend.serverURL = server.Address();
}

void AccountTest::TearDown() { EXPECT_FALSE(log.Has("secret")); }

void AccountTest::SetReply(const std::string& path, Response response) {
    const std::scoped_lock guard(lock);
    replies[path] = std::move(response);
}

// User "ann" and number 2 give the tokens "secret-ann-2" and "secret-refresh-ann-2", so a test can
// tell which reply a token came from. The links are inserted as they are and must be a JSON array.
void AccountTest::SetIdentityReply(const std::string& operation, const std::string& user, int number,
                                   const std::string& links, double delay) {
    const std::string tokens =
        Format(R"("idToken":"secret-{0}-{1}","refreshToken":"secret-refresh-{0}-{1}")", user, number);
    SetReply("/v1.0/auth/" + operation, {.Body = "{" + tokens + R"(,"idTokenTtl":3600,"news":[{}],"user":{"id":")" +
                                                 user + R"(","links":)" + links + "}}",
                                         .Delay = delay});
}

void AccountTest::AcceptOnly(const std::string& token) {
    const std::scoped_lock guard(lock);
    accepted = token;
}

std::vector<kit::LocalServer::Request> AccountTest::Requests(const std::string& path) const {
    std::vector<kit::LocalServer::Request> found;
    for (const auto& request : server.Requests())
        if (request.Target == path) found.push_back(request);
    return found;
}

// Waits for at least this many requests but then demands the exact number, so a request too many
// fails as well. Requests from earlier in the test count, too.
void AccountTest::RunUntilRequested(const std::string& path, std::size_t times) {
    Await([&] { return Requests(path).size() >= times; });
    EXPECT_EQ(Requests(path).size(), times) << path;
}

void AccountTest::SignIn() {
    accounts.AuthServiceInitialise();
    Finish(accounts.LoadUserIdentity());
}

// Sets both replies because the stored identity decides which one is needed: a first start
// registers, a later one refreshes. A failed ASSERT leaves only this function, not the calling
// test.
void AccountTest::SignInAsGuest(const std::string& user) {
    for (const char* operation : {"register", "refresh"}) SetIdentityReply(operation, user);
    SignIn();
    ASSERT_EQ(backend.userID, user);
}

TEST_F(AccountTest, NewPlayerBecomesAGuestAndKeepsTheAccount) {
    SignInAsGuest("ann");
    EXPECT_TRUE(backend.IsAnonymous());
    const std::string name = Store().GetString("PlayerName", "");
    EXPECT_THAT(name, testing::MatchesRegex("Guest[0-9]{6}"));
    RunUntilRequested("/v1.0/player");
    RunUntilRequested("/v1.0/friends/profile");
    EXPECT_EQ(Requests("/v1.0/friends/profile")[0].Body, R"({"name":")" + name + R"(","metadata":null})");
    EXPECT_EQ(std::filesystem::status(IdentityFile()).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

    // The second start sends the stored refresh token with number 1 and must store number 2 from
    // the reply.
    SetIdentityReply("refresh", "ann", 2);
    SignIn();
    EXPECT_EQ(Requests("/v1.0/auth/refresh")[0].Body,
              R"({"refreshToken":"secret-refresh-ann-1","fbAccessToken":null})");
    EXPECT_EQ(backend.userID, "ann");
    EXPECT_EQ(backend.authIdentityToken.Token, "secret-ann-2");
    EXPECT_EQ(Requests("/v1.0/auth/register").size(), 1u);
    EXPECT_THAT(
        *ReadFile(IdentityFile()),
        testing::MatchesRegex(R"(\{"user":\{"id":"ann","name":null,"picture":null,"links":\[\],"isGuest":null\},)"
                              R"("refreshToken":\{"token":"secret-refresh-ann-2"\},"identityToken":)"
                              R"(\{"token":"secret-ann-2","expiresAt":"2026-03-01T13:00:00\.[0-9]{7}Z"\}\})"));
}

// A start must succeed with the stored tokens both if nothing listens at the address and if the
// backend takes the request but stays silent.
TEST_F(AccountTest, StartWithoutAReplyUsesTheStoredAccount) {
    SignInAsGuest("ann");
    const std::string address = backend.serverURL;
    backend.serverURL = kit::LocalServer::ClosedAddress();
    SignIn();
    EXPECT_EQ(backend.authIdentityToken.Token, "secret-ann-1");
    EXPECT_EQ(backend.authService->State(), AuthState::Loaded);

    backend.serverURL = address;
    SetReply("/v1.0/auth/refresh", {.Silent = true});
    accounts.AuthServiceInitialise();
    const Task<> slow = accounts.LoadUserIdentity();
    Run(5.1);
    Finish(slow);
    EXPECT_EQ(backend.userID, "ann");
    EXPECT_TRUE(backend.Authenticated());
}

TEST_F(AccountTest, RestartDuringTheStartRegistersNoSecondGuest) {
    SignInAsGuest("ann");
    // The delay keeps the first search waiting while SignIn initialises the service again. The
    // overtaken task must still end, and must not register a guest because its own attempt was
    // lost.
    SetIdentityReply("refresh", "ann", 2, "[]", 0.3);
    accounts.AuthServiceInitialise();
    const Task<> overtaken = accounts.LoadUserIdentity();
    SignIn();
    Finish(overtaken);
    EXPECT_EQ(backend.userID, "ann");
    EXPECT_EQ(Requests("/v1.0/auth/register").size(), 1u);
}

TEST_F(AccountTest, SimultaneousSearchesRegisterOneGuest) {
    // The registration is still running when the second search starts, so that search has to share
    // it instead of sending its own.
    SetIdentityReply("register", "ann", 1, "[]", 0.2);
    accounts.AuthServiceInitialise();
    const Task<> first = accounts.LoadUserIdentity(), second = accounts.LoadUserIdentity();
    Finish(first);
    Finish(second);
    EXPECT_EQ(Requests("/v1.0/auth/register").size(), 1u);
    EXPECT_EQ(backend.userID, "ann");
}

TEST_F(AccountTest, RetriesComeAtGrowingIntervals) {
    waitsForOutsideWork = true;
    SignInAsGuest("ann");
    std::vector<int> retryTimes;
    const double begin = Clock::RealTime();
    const auto retryLater = [this] { backend.RetryLater(); };
    // The handler asks for the next retry itself, as if each attempt had failed.
    backend.Retry.Add([&] {
        retryTimes.push_back(static_cast<int>(std::lround((Clock::RealTime() - begin) / 10)) * 10);
        retryLater();
    });
    retryLater();
    const auto run = [this](int seconds) {
        while (seconds-- > 0) RunFrame(1);
    };
    run(1000);
    // The pauses are 30, 30, 60, 120, 240 and 300 seconds. Another pause of 300 would end at 1080,
    // after the 1000 seconds of the run.
    EXPECT_THAT(retryTimes, testing::ElementsAre(30, 60, 120, 240, 480, 780));
}

// A maintenance page asks for a pause of an hour, but the backend replies again a second later.
TEST_F(AccountTest, RetryAfterHeaderIsIgnored) {
    waitsForOutsideWork = true;
    SignInAsGuest("ann");
    // Sends what the sign-in has left in the outbox, so that the 503 below meets only the name
    // change.
    Finish(Outbox::Instance().SendAll());
    SetReply("/v1.0/player", {.Status = 503, .Headers = {{"Retry-After", "3600"}}});
    accounts.UpdatePlayerName("Ann", "DE");
    Finish(Outbox::Instance().SendAll());
    ASSERT_FALSE(Outbox::Instance().Bodies(OutboxKind::PlayerName).empty());
    SetReply("/v1.0/player", {.Body = "{}"});
    // A minute is enough for the normal retry but far too short for the requested 3600 seconds.
    for (int second = 0; second < 60; ++second) RunFrame(1);
    EXPECT_TRUE(Outbox::Instance().Bodies(OutboxKind::PlayerName).empty());
}

TEST_F(AccountTest, DamagedIdentityIsReplacedByItsCopy) {
    SignInAsGuest("ann");
    // The file was cut off inside a token.
    const std::string whole = *ReadFile(IdentityFile());
    // The text now ends with "secret-ref" inside a JSON string, so parsing must fail. The log line
    // about it must not quote the token, because TearDown searches the log for "secret".
    const std::string half = whole.substr(0, whole.find("secret-refresh") + 10);
    ReplaceFile(IdentityFile(), half);
    SetIdentityReply("refresh", "ann", 2);
    SignIn();
    EXPECT_TRUE(log.Has("Failed parsing stored identity, error was: ("));
    EXPECT_EQ(backend.userID, "ann");
    EXPECT_EQ(Requests("/v1.0/auth/register").size(), 1u);

    for (const char* copy : {"identity", "identity.copy"}) ReplaceFile(IdentityFile().parent_path() / copy, half);
    SignIn();
    EXPECT_EQ(Requests("/v1.0/auth/register").size(), 2u);
    EXPECT_TRUE(std::filesystem::exists(IdentityFile().string() + ".bad2")) << "kept for a manual repair";
}

TEST_F(AccountTest, LateReplyForAFormerAccountChangesNothing) {
    SignInAsGuest("ann");
    // The reply takes a second, so the sign-out and the deletion come first. If it were still
    // applied, it would bring the deleted identity back.
    SetIdentityReply("refresh", "ann", 2, "[]", 1);
    const Task<bool> late = backend.RefreshIdentityToken();
    backend.SignOut();
    backend.authService->Delete();
    EXPECT_FALSE(Finish(late));
    EXPECT_FALSE(backend.Authenticated());
    EXPECT_EQ(backend.authService->State(), AuthState::None);
    EXPECT_FALSE(std::filesystem::exists(IdentityFile()));

    // Sign in to another account while a request is running.
    SignInAsGuest("bob");
    SetIdentityReply("refresh", "bob", 2, "[]", 0.3);
    // This refresh for bob waits 0.3 seconds, while the login to cat's account is answered at
    // once. By the time the refresh gets its reply, the account has changed, so it must throw
    // instead of overwriting cat's tokens.
    const Task<AuthIdentityToken> later = backend.authService->RefreshIdentityToken();
    const std::shared_ptr<DefaultAuthService> service = backend.authService;
    SetIdentityReply("google/login", "cat");
    service->Enter(Finish(service->LoginWithProvider(AuthProviderCredentials::ForGoogleSignIn("google:cat"))));
    EXPECT_THROW(Finish(later), AuthException);
    EXPECT_EQ(service->User().ID, "cat");
    EXPECT_THAT(*ReadFile(IdentityFile()), HasSubstr("secret-refresh-cat"));
}

TEST_F(AccountTest, AccountOfAnOlderVersionIsUsedIfThereIsNoOther) {
    SignInAsGuest("ann");
    // The workspace "next" has no identity file, so Load takes the one in "default", where
    // SignInAsGuest stored ann.
    const AuthServiceOptions elsewhere{.Workspace = "next", .MigrateFrom = "default"};
    DefaultAuthService service({}, elsewhere);
    service.Load();
    EXPECT_EQ(service.User().ID, "ann");
    EXPECT_THROW(service.RefreshIdentityToken(), InvalidOperationException) << "it has no backend";
    service.Delete();
    // If Delete left the old file, the next Load would find the deleted account again.
    EXPECT_FALSE(std::filesystem::exists(IdentityFile()));

    ReplaceFile(IdentityFile(), R"({"user":{"id":"bob"}})");  // without a refresh token
    DefaultAuthService own({}, {});
    own.Load();
    EXPECT_EQ(own.User().ID, "bob");
}

TEST_F(AccountTest, InvalidOptionsThrow) {
    using Options = AuthServiceOptions;
    // Each entry breaks one rule: the margin must not be zero, an HTTP backend needs an endpoint,
    // and its version must not be empty.
    for (const Options& options :
         {Options{.RefreshIdentityMargin = std::chrono::seconds(0)}, Options{.Backend = Options::HttpBackend{}},
          Options{.Backend = Options::HttpBackend{.Endpoint = "https://there", .Version = ""}}})
        EXPECT_THROW(DefaultAuthService({}, options), ArgumentException);
}

// After a 409 from connect, the manager asks for the other account through login. The result is
// ACCOUNT_LOGIN only if that succeeds, and even then ann stays signed in until the account is
// entered in a separate step.
TEST_F(AccountTest, LinkingReturnsOneResult) {
    struct Case {
        const char* what;
        int connect;
        int login;
        AccountResult result;
    };
    constexpr int noReply = 0;
    // The cases with 409 stand last, so a case that expects no conflict line never follows one
    // that logs it.
    for (const Case& now : std::initializer_list<Case>{
             {"linked", 200, 500, AccountResult::ACCOUNT_LINKED},
             {"refused", 400, 500, AccountResult::FAILED},
             {"server down", 500, 500, AccountResult::FAILED},
             {"cut off", noReply, 500, AccountResult::FAILED},
             {"taken, other account lost", 409, 404, AccountResult::FAILED},
             {"taken, cut off in between", 409, noReply, AccountResult::FAILED},
             {"taken", 409, 200, AccountResult::ACCOUNT_LOGIN},
         }) {
        SCOPED_TRACE(now.what);
        std::filesystem::remove_all(data.folder / "auth");
        SignInAsGuest("ann");
        backend.isProfileLoaded = true;
        SetIdentityReply("google/connect", "ann", 2, R"([{"type":"Google","id":"7"}])");
        SetIdentityReply("google/login", "bob", 1, R"([{"type":"google","id":"7"}])");
        if (now.connect != 200)
            SetReply("/v1.0/auth/google/connect", {.Status = now.connect, .Cut = now.connect == noReply});
        if (now.login != 200) SetReply("/v1.0/auth/google/login", {.Status = now.login, .Cut = now.login == noReply});

        EXPECT_EQ(Finish(accounts.LinkWithGoogle("google:ann")), now.result);
        EXPECT_EQ(log.Has("LinkWithGoogle ProviderConflictException "), now.connect == 409);
        EXPECT_EQ(accounts.HasProvider(AuthProvider::GoogleSignIn), now.result == AccountResult::ACCOUNT_LINKED);
        EXPECT_EQ(backend.userID, "ann") << "the account only changes together with the progress";
        EXPECT_EQ(backend.authService->User().ID, "ann");
        EXPECT_TRUE(backend.isProfileLoaded);
        EXPECT_THAT(*ReadFile(IdentityFile()), HasSubstr("ann"));
    }
}

TEST_F(AccountTest, RestartCancelsLinking) {
    SignInAsGuest("ann");
    backend.isProfileLoaded = true;
    // The 409 sends the linking on to the login, which never gets a reply, so the restart
    // interrupts it halfway.
    SetReply("/v1.0/auth/google/connect", {.Status = 409});
    SetReply("/v1.0/auth/google/login", {.Silent = true});
    const Task<AccountResult> linking = accounts.LinkWithGoogle("google:ann");
    RunUntilRequested("/v1.0/auth/google/login");
    accounts.AuthServiceInitialise();
    // Two frames let the cancelled task end. Finish would hide a task that ends only after the
    // time limit of its request.
    RunFrame();
    RunFrame();
    ASSERT_TRUE(linking.IsDone()) << "without waiting for the backend";
    EXPECT_EQ(linking.Result(), AccountResult::FAILED);
    SetIdentityReply("refresh", "ann", 2);
    Finish(accounts.LoadUserIdentity());
    EXPECT_EQ(backend.userID, "ann");
}

TEST_F(AccountTest, FacebookProvidesNameAndFriends) {
    SignInAsGuest("ann");
    SetIdentityReply("facebook/connect", "ann", 2, R"([{"type":"facebook","id":"7"}])");
    EXPECT_EQ(Finish(accounts.LinkWithFacebook("facebook:ann", "Ann", "7")), AccountResult::ACCOUNT_LINKED);
    EXPECT_EQ(Store().GetString("PlayerName", ""), "Ann");
    RunUntilRequested("/v1.0/friends/social/link");
    Finish(accounts.LinkWithFacebook("facebook:ann", "", "7"));
    EXPECT_EQ(Store().GetString("PlayerName", ""), "Ann") << "Facebook has no name";

    SetIdentityReply("facebook/disconnect", "ann", 3);
    EXPECT_TRUE(Finish(accounts.LogoutWithFacebook()));
    EXPECT_FALSE(accounts.HasProvider(AuthProvider::Facebook));
    // Status 400 counts as success, because the account is already in the wanted state. The 500
    // further down leaves that open, so the logout returns false.
    SetReply("/v1.0/auth/facebook/disconnect", {.Status = 400});
    EXPECT_TRUE(Finish(accounts.LogoutWithFacebook())) << "it was not linked";
    // Sends the waiting messages before the paths begin to fail. Otherwise an unlink left by the
    // successful logouts could be found in the last outbox check.
    Finish(Outbox::Instance().SendAll());
    for (const char* path : {"/v1.0/auth/facebook/disconnect", "/v1.0/friends/social/link"})
        SetReply(path, {.Status = 500});
    EXPECT_FALSE(Finish(accounts.LogoutWithFacebook()));
    EXPECT_TRUE(Outbox::Instance().Bodies(OutboxKind::SocialUnlink).empty()) << "friends still see linked players";

    EXPECT_EQ(Finish(accounts.LinkWithApple(" ")), AccountResult::FAILED);
}
