/*
 * Checks two layers of the HTTP client with requesters that reply in memory, without a network.
 * RequestAndVerify tells the real backend from other servers by repeating a request with an
 * invalid token, which the real one must refuse. BackendRequester compresses large requests once a
 * server has announced gzip, and goes back to plain ones if that stops working.
 */
#include <deque>

#include "backend/session/BackendRequester.h"
#include "backend/session/QuvoBackendService.h"
#include "tests/kit/WorldTest.h"

using namespace brisklane;

namespace {

// Replies with the statuses in a list. Only the reply with status 200 has a body.
struct ScriptedRequester : IHttpRequester {
    // Needs one status for each request, because front() on an empty deque is undefined.
    std::deque<int> statuses;
    std::string requests;  // M for a normal request, S for one with an invalid token

    Task<HttpResponse> Request(HttpRequest request, std::stop_token) override {
        requests += request.Uri;
        const int status = statuses.front();
        statuses.pop_front();
        co_return HttpResponse{.Status = status, .Content = status == 200 ? "{}" : ""};
    }
};

using BackendRequesterTest = kit::WorldTest;
using RequestAndVerifyTest = kit::WorldTest;

}  // namespace

TEST_F(RequestAndVerifyTest, AcceptsRepliesOnlyFromTheRealBackend) {
    constexpr int noReply = 0;
    // Replies alternate between the normal request and the one with an invalid token. A 204 or 404
    // counts only if the invalid token then gets 401, so {204, 204} ends with an exception. A
    // confirmed 404 is tried again, and the fifth is returned without another check. 200 with the
    // expected text, 401 and 503 are returned at once.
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
        // Four replies must have caused "MSMS", so this checks both the number and the order of
        // the requests.
        EXPECT_EQ(requester->requests, std::string("MSMSMSMSM").substr(0, replies.size()));
        EXPECT_TRUE(requester->statuses.empty());
    }
}

TEST_F(BackendRequesterTest, CompressesLargeRequestsOnlyForServersThatCanReadThem) {
    struct Server : IHttpRequester {
        HttpHeaders headers;
        int statusOfCompressed = 200;
        std::string requests;  // C for a compressed one, P for a plain one

        Task<HttpResponse> Request(HttpRequest request, std::stop_token) override {
            // Gzip data begins with these two bytes.
            const bool isCompressed = request.Content->starts_with("\x1f\x8b");
            requests += isCompressed ? 'C' : 'P';
            co_return HttpResponse{.Status = isCompressed ? statusOfCompressed : 200, .Headers = headers};
        }
    };
    const auto server = std::make_shared<Server>();
    BackendRequester requester(server);
    const auto send = [&](std::size_t bytes) {
        server->requests.clear();
        EXPECT_EQ(Finish(requester.Request(
                             {.Method = "POST", .Uri = Session().serverURL, .Content = std::string(bytes, 'a')}))
                      .Status,
                  200);
        return server->requests;
    };
    EXPECT_EQ(send(2000), "P");
    EXPECT_EQ(send(2000), "P") << "this server hasn't said that it can read compressed requests";
    for (const int refusal : {400, 415}) {
        server->headers = {{"Accept-Encoding", "gzip"}};
        server->statusOfCompressed = 200;
        // The server announces gzip only in the reply to this request, so compression can start
        // with the next one. 1000 bytes are too few to be compressed.
        EXPECT_EQ(send(2000), "P");
        EXPECT_EQ(send(2000), "C");
        EXPECT_EQ(send(1000), "P");
        server->headers.clear();  // an older server has replaced it
        server->statusOfCompressed = refusal;
        // The refused request is repeated uncompressed within the same call, so the caller still
        // gets 200. The requester then stays with plain requests, which is also the state that the
        // second round of the loop starts from.
        EXPECT_EQ(send(2000), "CP");
        EXPECT_EQ(send(2000), "P");
    }
}
