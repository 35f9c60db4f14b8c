#include <deque>

#include "backend/session/BackendRequester.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

// Replies with the statuses in a list. Only the reply with status 200 proves that it comes from the backend.
struct ListedAnswers : IHttpRequester {
    std::deque<int> statuses;
    std::string askers;  // M for a normal request, S for one with an invalid token

    Task<HttpResponse> Request(HttpRequest request, std::stop_token) override {
        askers += request.Uri;
        const int status = statuses.front();
        statuses.pop_front();
        co_return HttpResponse{.Status = status, .Content = status == 200 ? "{}" : ""};
    }
};

using RequestForSureTest = kit::WorldTest;

}  // namespace

TEST_F(RequestForSureTest, AcceptsRefusalsOnlyFromTheRealBackend) {
    constexpr int noAnswer = 0;
    const struct {
        std::deque<int> answers;
        int believed;
    } cases[] = {
        {{200}, 200},
        {{204, 401, 204}, 204},
        {{204, 401, 200}, 200},
        {{204, 204}, noAnswer},
        {{404, 401, 404, 401, 404, 401, 404, 401, 404}, 404},
        {{404, 401, 404, 401, 404, 401, 404, 401, 200}, 200},
        {{404, 401, 404, 404}, noAnswer},
        {{404, 401, 401}, 401},  // the player's token has just expired
        {{503}, 503},
    };
    for (const auto& [answers, believed] : cases) {
        SCOPED_TRACE(testing::PrintToString(answers));
        const auto requester = std::make_shared<ListedAnswers>();
        requester->statuses = answers;
        const Task<HttpResponse> asked =
            RequestForSure(requester, {.Uri = "M"}, {.Text = "{}", .AsStranger = {.Uri = "S"}});
        RunUntilDone(asked);
        if (believed == noAnswer)
            EXPECT_THROW(asked.Result(), NetworkException);
        else
            EXPECT_EQ(asked.Result().Status, believed);
        EXPECT_EQ(requester->askers, std::string("MSMSMSMSM").substr(0, answers.size()));
        EXPECT_TRUE(requester->statuses.empty());
    }
}
