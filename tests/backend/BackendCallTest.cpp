/*
 * Checks how Fetch turns a reply into an optional record and which line it logs, using the
 * scripted server of AccountTest. Failures come back as an empty optional, not as an exception. A
 * call with a refused token goes through a token refresh and is repeated once, but only while the
 * same account is signed in.
 */
#include "backend/session/BackendCall.h"
#include "engine/core/Records.h"
#include "tests/backend/AccountTest.h"

using namespace brisklane;

namespace {

using Numbers = std::optional<std::vector<Value>>;

class BackendCallTest : public AccountTest {
protected:
    Task<Numbers> GetNumbers() { return Fetch<std::vector<Value>>({"GetNumbers", "GET", "/numbers"}); }
};

}  // namespace

TEST_F(BackendCallTest, FetchReturnsARecordOnlyAfterASuccess) {
    EXPECT_FALSE(Finish(GetNumbers())) << "before anybody is signed in";
    EXPECT_TRUE(log.Has("GetNumbers Exception "));
    SignInAsGuest("ann");
    struct Case {
        Response response;
        std::optional<std::size_t> numbers;
        const char* line;
    };
    // An empty list is a record with 0 entries, whereas "null" is logged as a success but gives no
    // record. With status 500 the body is ignored, even if it could be parsed.
    for (const Case& now : std::initializer_list<Case>{
             {{.Body = "[1,2]"}, 2, "GetNumbers True"},
             {{.Body = "[]"}, 0, "GetNumbers True"},
             {{.Body = "null"}, {}, "GetNumbers True"},
             {{.Body = ""}, {}, "GetNumbers Exception JsonError"},
             {{.Body = "{}"}, {}, "GetNumbers Exception JsonError"},
             {{.Status = 500, .Body = "[1]"}, {}, "GetNumbers False"},
             {{.Body = "[1]", .Cut = true}, {}, "GetNumbers NetworkException"},
         }) {
        SCOPED_TRACE(now.line);
        SetReply("/numbers", now.response);
        const Numbers numbers = Finish(GetNumbers());
        EXPECT_EQ(numbers ? std::optional(numbers->size()) : std::nullopt, now.numbers);
        EXPECT_TRUE(log.Has(now.line));
    }
    SetReply("/numbers", {.Body = R"([{"name":"Ann\nand\tBob"}])"});
    EXPECT_EQ(Finish(GetNumbers()), Numbers({Value::Map{{"name", "Ann and Bob"}}}))
        << "texts are shown in single lines";
    SetReply("/numbers", {.Silent = true});
    const Task<Numbers> slow = GetNumbers();
    Run(5.1);
    EXPECT_FALSE(Finish(slow));
    EXPECT_TRUE(log.Has("GetNumbers TimeoutException"));
    backend.serverURL = kit::LocalServer::ClosedAddress();
    EXPECT_FALSE(Finish(GetNumbers()));
    EXPECT_TRUE(log.Has("GetNumbers OfflineException"));
    // Being offline has its own line and must not appear as the cause of a general network error.
    EXPECT_FALSE(log.Has("GetNumbers NetworkException OfflineException"));
}

TEST_F(BackendCallTest, OneRefreshServesAllCallsWithARefusedToken) {
    SignInAsGuest("ann");
    SetReply("/numbers", {.Body = "[1]"});
    // The delay keeps the refresh running until all three calls have been refused, so they have to
    // share it.
    SetIdentityReply("refresh", "ann", 2, "[]", 0.2);
    AcceptOnly("secret-ann-2");
    const std::vector<Task<Numbers>> calls{GetNumbers(), GetNumbers(), GetNumbers()};
    for (const Task<Numbers>& call : calls) EXPECT_TRUE(Finish(call));
    EXPECT_EQ(Requests("/v1.0/auth/refresh").size(), 1u);
    // Three refused requests and three repeated ones.
    EXPECT_EQ(Requests("/numbers").size(), 6u);

    // If the new token is refused, too, the call fails without further requests.
    AcceptOnly("secret-ann-9");
    // The refresh gives "secret-ann-2" again, which is now refused. The call adds one refresh and
    // two requests, so the totals rise to 2 and 8.
    EXPECT_FALSE(Finish(GetNumbers()));
    EXPECT_EQ(Requests("/v1.0/auth/refresh").size(), 2u);
    EXPECT_EQ(Requests("/numbers").size(), 8u);
}

TEST_F(BackendCallTest, ReplyForAFormerAccountIsIgnored) {
    SignInAsGuest("ann");
    SetReply("/numbers", {.Body = "[1]", .Delay = 0.3});
    const Task<Numbers> call = GetNumbers();
    backend.SignIn({"secret-bob"}, "bob");
    EXPECT_FALSE(Finish(call));

    // The call isn't repeated for the other account.
    AcceptOnly("secret-cat");
    // Bob's token is refused here, but cat is signed in before the reply is handled. A repetition
    // with cat's token would be accepted and raise the count to 3.
    const Task<Numbers> refused = GetNumbers();
    backend.SignIn({"secret-cat"}, "cat");
    EXPECT_FALSE(Finish(refused));
    EXPECT_EQ(Requests("/numbers").size(), 2u);
}

// The first refusal only starts the period. The success after 400 seconds ends it, so the next
// refusal starts anew and counts only after another 400 seconds.
TEST_F(BackendCallTest, RefusalCountsOnlyIfItLasts) {
    const auto hasLasted = [](bool isRefused) { return RecordRefusal("stars", isRefused); };
    EXPECT_FALSE(hasLasted(true));
    RunFrame(400);
    EXPECT_FALSE(hasLasted(false));
    EXPECT_FALSE(hasLasted(true)) << "the first refusal since a success";
    RunFrame(400);
    EXPECT_TRUE(hasLasted(true));
}
