#include <deque>

#include "backend/session/BackendRequester.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

// Replies with the statuses in a list. Only the reply with status 200 has a body.
struct ScriptedRequester : IHttpRequester {
    std::deque<int> statuses;
    std::string requests;  // M for a normal request, S for one with an invalid token

    Task<HttpResponse> Request(HttpRequest request, std::stop_token) override {
        requests += request.Uri;
        const int status = statuses.front();
        statuses.pop_front();
        co_return HttpResponse{.Status = status, .Content = status == 200 ? "{}" : ""};
    }
};

using RequestAndVerifyTest = kit::WorldTest;

}  // namespace

TEST_F(RequestAndVerifyTest, AcceptsRepliesOnlyFromTheRealBackend) {
    constexpr int noReply = 0;
    const struct {
        std::deque<int> replies;
        int expected;
    } cases[] = {
        {{200}, 200},
        {{204, 401}, 204},
        {{404, 401, 204, 401}, 204},
        {{204, 204}, noReply},
        {{404, 401, 404, 401, 404, 401, 404, 401, 404}, 404},
        {{404, 401, 404, 401, 404, 401, 404, 401, 200}, 200},
        {{404, 401, 404, 404}, noReply},
        {{404, 401, 401}, 401},  // the player's token has just expired
        {{503}, 503},
    };
    for (const auto& [replies, expected] : cases) {
        SCOPED_TRACE(testing::PrintToString(replies));
        const auto requester = std::make_shared<ScriptedRequester>();
        requester->statuses = replies;
        const Task<HttpResponse> request =
            RequestAndVerify(requester, {.Uri = "M"}, {.Text = "{}", .WithInvalidToken = {.Uri = "S"}});
        RunUntilDone(request);
        if (expected == noReply)
            EXPECT_THROW(request.Result(), NetworkException);
        else
            EXPECT_EQ(request.Result().Status, expected);
        EXPECT_EQ(requester->requests, std::string("MSMSMSMSM").substr(0, replies.size()));
        EXPECT_TRUE(requester->statuses.empty());
    }
}
