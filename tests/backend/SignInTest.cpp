/*
 * Checks how the Facebook, Google and Apple sign-ins turn the replies of simulated services into
 * credentials or exceptions. A test sets a reply, requests credentials and then looks at the
 * result, the connection state or the recorded calls. Replies and calls belong to the simulation
 * and not to the sign-in objects, so a test can create a second object to see what outlives the
 * first. A reply stays in force until the next SetReply for that service.
 */
#include "backend/sign_in/AppleSignInAuthentication.h"
#include "backend/sign_in/FacebookAuthentication.h"
#include "backend/sign_in/GoogleSignInAuthentication.h"
#include "engine/core/Singleton.h"
#include "foundation/logging/LogChannels.h"
#include "sdk/Simulation.h"
#include "sdk/SystemDialog.h"
#include "tests/kit/LastCall.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

class SignInTest : public kit::WorldTest {
protected:
    // Counts the calls recorded since the last ForgetCalls, or since recording began.
    static long Count(const std::string& service, const std::string& call) {
        return std::count_if(Simulation::Calls().begin(), Simulation::Calls().end(), [&](const Simulation::Call& made) {
            return made.service == service && made.name == call;
        });
    }
    // Returns the type of the exception, such as "OperationCanceledException".
    std::string FailureOf(const TaskBase& task) {
        RunUntilDone(task);
        return TypeName(task.Error());
    }
};

}  // namespace

TEST_F(SignInTest, OnlyScriptsNeedAListOfSimulatedServices) {
    // Setting a reply for an unknown name throws, so a misspelt service is noticed at once.
    // Reading one does not throw.
    EXPECT_THROW(Simulation::SetReply("gogle", "failed"), Exception);
    EXPECT_EQ(Simulation::GetReply("a new service"), "");
}

TEST_F(SignInTest, FacebookAsksThePlayerOnce) {
    FacebookAuthentication facebook{Log(LogChannels::Console("auth", LogLevel::All))};
    EXPECT_EQ(FailureOf(facebook.RequestCredentials({}, {})), "FacebookAuthException") << "not initialised";
    EXPECT_TRUE(Finish(facebook.Init(false)));
    // This has to follow Init directly, as another recorded call would take the place of the last
    // one.
    EXPECT_EQ(kit::LastCall().ToJson(),
              R"({"service":"facebook","call":"data processing","options":["LDU"],"country":1,"state":1000})");

    for (const auto& [response, failure] :
         std::initializer_list<std::pair<const char*, const char*>>{{"cancelled", "OperationCanceledException"},
                                                                    {"offline", "NetworkErrorException"},
                                                                    {"failed", "FacebookAuthException"}}) {
        // Each kind of failure has its own exception type, so callers can tell a player who
        // cancelled from a lost connection. None of them may leave the object connected.
        Simulation::SetReply("facebook", response);
        EXPECT_EQ(FailureOf(facebook.RequestCredentials({}, {})), failure);
        EXPECT_FALSE(facebook.IsConnected());
    }
    EXPECT_TRUE(log.Has(R"(Facebook SDK ErrorDictionary: {"error_code":"2"})"));
    EXPECT_TRUE(log.Has("Facebook SDK RawResult error_code=2"));
    Simulation::SetReply("facebook", "ann");
    // Drops the calls of the failed attempts above, so that the count below covers just the next
    // two requests. They must lead to one login, with the second request using the first one's
    // result.
    Simulation::ForgetCalls();
    EXPECT_EQ(Finish(facebook.RequestCredentials({}, {"email"})).AuthToken, "facebook:ann");
    EXPECT_EQ(Finish(facebook.RequestCredentials({}, {"email"})).UserID, "ann");
    EXPECT_EQ(Count("facebook", "log in"), 1);

    // The SDK remembers the player until they log out.
    ResetSingletons();
    FacebookAuthentication later{Log()};
    // No credentials are requested after the reset, so the connection can come only from what the
    // SDK has remembered.
    EXPECT_TRUE(Finish(later.Init(true)));
    EXPECT_TRUE(later.IsConnected());
    later.Disconnect();
    EXPECT_FALSE(later.IsConnected());
    EXPECT_FALSE(Facebook().IsLoggedIn());

    // If the player logs out before the SDK is initialised, this happens when it starts.
    Simulation::SetReply("facebook", "ann");
    Finish(later.RequestCredentials({}, {}));
    ResetSingletons();
    // This temporary object is gone at the end of the line and was never initialised. The wish to
    // log out must therefore be kept outside it, where the Init of the next object finds it and
    // lets it win over the remembered player.
    FacebookAuthentication(Log()).Disconnect();
    FacebookAuthentication last{Log()};
    EXPECT_TRUE(Finish(last.Init(true)));
    EXPECT_FALSE(last.IsConnected());
    EXPECT_FALSE(Facebook().IsLoggedIn());
}

TEST_F(SignInTest, GoogleCredentialsAreKept) {
    GoogleSignInAuthentication google{Log()};
    Simulation::SetReply("google", "cancelled");
    EXPECT_EQ(FailureOf(google.RequestCredentials({})), "AuthenticationException");
    Simulation::SetReply("google", "no token");
    EXPECT_EQ(FailureOf(google.RequestCredentials({})), "MissingServerTokenException");
    Simulation::SetReply("google", "ann");
    std::stop_source stop;
    const Task<GoogleSignIn::Credentials> stopped = google.RequestCredentials(stop.get_token());
    // The stop comes after the request has begun, and must win even though the reply would have
    // been a success.
    stop.request_stop();
    EXPECT_EQ(FailureOf(stopped), "TaskCanceledException");

    EXPECT_EQ(Finish(google.RequestCredentials({})).AuthToken, "google:ann");
    // Signing out does not take the credentials from this object: it stays connected and gives the
    // same token again. That is why five requests lead to only four sign-ins.
    google.SignOut();
    EXPECT_TRUE(google.IsConnected());
    EXPECT_EQ(Finish(google.RequestCredentials({})).AuthToken, "google:ann");
    EXPECT_EQ(Count("google", "sign in"), 4);
}

// Otherwise, the game would ask for a name when it restores a link that another device has removed.
TEST_F(SignInTest, GoogleKeepsThePlayerSignedInAfterARestart) {
    Simulation::SetReply("google", "ann");
    Finish(GoogleSignInAuthentication(Log()).RequestCredentials({}));
    // The reply changes before the second object asks, so its token must come from the sign-in of
    // the first object, which no longer exists.
    Simulation::SetReply("google", "");
    GoogleSignInAuthentication later{Log()};
    EXPECT_EQ(Finish(later.RequestCredentials({})).AuthToken, "google:ann");
    // For a new object, signing out does matter: the next one has to ask the player again.
    later.SignOut();
    GoogleSignInAuthentication next{Log()};
    const auto asked = next.RequestCredentials({});
    // The request waits for the player's answer, so the test only gives the dialog time to appear
    // and does not wait for the task to finish.
    Run(1);
    EXPECT_TRUE(SystemDialog::Instance());
}

TEST_F(SignInTest, AppleNeedsADeviceThatSupportsIt) {
    AppleSignInAuthentication apple{Log()};
    EXPECT_FALSE(apple.IsAvailable());
    // Without support, a request reports the error through its task, while Disconnect throws
    // directly.
    EXPECT_EQ(FailureOf(apple.RequestCredentials({})), "AppleAuthException");
    EXPECT_THROW(apple.Disconnect(), AppleAuthException);

    // The same object works once a reply is set, so support is not decided for good when it is
    // constructed.
    Simulation::SetReply("apple", "ann");
    std::stop_source stop;
    const Task<AppleCredentials> stopped = apple.RequestCredentials(stop.get_token());
    stop.request_stop();
    // No game time passes after the stop, so the task has to be cancelled within request_stop
    // itself. The next request then shows that the object can still be used.
    EXPECT_TRUE(stopped.IsCancelled()) << "without waiting for the dialog";
    EXPECT_EQ(Finish(apple.RequestCredentials({})).Token, "apple:ann");
}
