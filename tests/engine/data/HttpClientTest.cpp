#include <cstdlib>

#include "engine/data/GZip.h"
#include "engine/data/HostOverride.h"
#include "engine/data/HttpClient.h"
#include "engine/device/Device.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/WorldTest.h"

using namespace engine;
using kit::LocalServer;

namespace {

class HttpClientTest : public kit::WorldTest {
protected:
    HttpResponse Send(HttpRequest request) { return Finish(client.Send(std::move(request))); }
    TransportStatus FailureOf(const std::string& address) {
        try {
            Send({.Uri = address});
        } catch (const TransportException& error) {
            return error.Status;
        }
        ADD_FAILURE() << address << " answered";
        return {};
    }
    HttpClient client;
};

}  // namespace

TEST_F(HttpClientTest, SendsRequestsWithoutAddingAnything) {
    setenv("http_proxy", LocalServer::ClosedAddress().c_str(), 1);
    LocalServer server({.Status = 404, .Body = "gone", .Headers = {{"X-Kind", "test"}}});
    HttpRequest request{"POST", server.Address() + "/a/../b c?d=é", {}, std::string("\0{}", 3)};
    request.SetHeader("authorization", "Basic x");
    request.SetHeader("Authorization", "Bearer y");
    const HttpResponse response = Send(request);
    unsetenv("http_proxy");
    EXPECT_EQ(response.Status, 404);
    EXPECT_EQ(response.ReasonPhrase, "Not Found");
    EXPECT_EQ(response.Content, "gone");
    ASSERT_TRUE(response.Header("x-kind"));
    EXPECT_EQ(*response.Header("x-kind"), "test");

    Send({"DELETE", server.Address()});
    Send({"POST", server.Address()});
    const auto seen = server.Requests();
    EXPECT_EQ(seen[0].Target, "/a/../b%20c?d=%C3%A9");
    EXPECT_EQ(seen[0].Body, request.Content);
    EXPECT_EQ(seen[0].Headers.at("authorization"), "Bearer y");
    EXPECT_FALSE(seen[1].Headers.contains("content-length"));
    EXPECT_EQ(seen[2].Headers.at("content-length"), "0");
    for (const auto& one : seen) EXPECT_FALSE(one.Headers.contains("content-type")) << one.Method;
}

TEST_F(HttpClientTest, FollowsOnlyRedirectsOfReads) {
    LocalServer server([](const LocalServer::Request& request) -> LocalServer::Response {
        if (request.Target == "/new") return {.Body = request.Method};
        return {.Status = 302, .Body = "moved", .Headers = {{"Location", "/new"}}};
    });
    EXPECT_EQ(Send({"GET", server.Address() + "/old"}).Content, "GET");
    EXPECT_EQ(Send({"POST", server.Address() + "/old", {}, "x"}).Status, 302);
}

TEST_F(HttpClientTest, ReportsTheKindOfFailure) {
    EXPECT_EQ(FailureOf("http://no-such-host.invalid/"), TransportStatus::NameResolutionFailure);
    EXPECT_EQ(FailureOf(LocalServer::ClosedAddress()), TransportStatus::ConnectFailure);
    LocalServer cut({.Body = "half", .Cut = true});
    EXPECT_EQ(FailureOf(cut.Address()), TransportStatus::ReceiveFailure);
    Device::SetOffline(true);
    EXPECT_EQ(FailureOf(cut.Address()), TransportStatus::ConnectFailure);
    Device::SetOffline(false);
    EXPECT_THROW(Send({.Uri = "file:///etc/passwd"}), ArgumentException);
    EXPECT_THROW(Send({.Uri = cut.Address(), .Headers = {{"X", "a\r\nY: b"}}}), ArgumentException);
}

TEST_F(HttpClientTest, AbortsResponsesThatAreTooLong) {
    LocalServer server({.Body = std::string(100'000, 'x')});
    EXPECT_EQ(Send({.Uri = server.Address(), .MaxSize = 100'000}).Content.size(), 100'000u);
    const auto received = std::make_shared<std::atomic<std::int64_t>>(0);
    EXPECT_THROW(Send({.Uri = server.Address(), .Received = received, .MaxSize = 99'999}), TransportException);
    EXPECT_LE(*received, 99'999);

    LocalServer packed(
        {.Body = GZip::CompressBytes(std::string(100'000, 'x')), .Headers = {{"Content-Encoding", "gzip"}}});
    EXPECT_EQ(Send({.Uri = packed.Address(), .MaxSize = 100'000}).Content, std::string(100'000, 'x'));
    EXPECT_THROW(Send({.Uri = packed.Address(), .MaxSize = 99'999}), TransportException);
}

TEST_F(HttpClientTest, DecompressesTextsWithoutTheHeaderThatAProxyHasRemoved) {
    const std::string packed = GZip::CompressBytes("{}");
    const std::pair<const char*, std::string> cases[] = {
        {"application/json", "{}"}, {"text/plain; charset=utf-8", "{}"}, {"application/gzip", packed}};
    for (const auto& [type, content] : cases) {
        LocalServer server({.Body = packed, .Headers = {{"Content-Type", type}}});
        EXPECT_EQ(Send({.Uri = server.Address()}).Content, content) << type;
    }
}

TEST_F(HttpClientTest, SilentServerEndsTheRequest) {
    LocalServer server({.Silent = true});
    EXPECT_THROW(Send({.Uri = server.Address(), .MaxSilence = 1}), TransportException);
}

TEST_F(HttpClientTest, TrustsOnlyKnownCertificatesOfTheSameHost) {
    LocalServer server({.Body = "safe"}, LocalServer::Protocol::Https);
    EXPECT_EQ(FailureOf(server.Address()), TransportStatus::TrustFailure);
    const HostOverride trust(LocalServer::Certificate());
    EXPECT_EQ(Send({.Uri = server.Address()}).Content, "safe");
    EXPECT_EQ(FailureOf(server.Address("127.0.0.1")), TransportStatus::TrustFailure);
}

TEST_F(HttpClientTest, CancellingEndsTheTaskAndClosesTheConnection) {
    LocalServer server({.Silent = true});
    std::stop_source stop;
    const Task<HttpResponse> response = client.Send({.Uri = server.Address()}, stop.get_token());
    while (server.Requests().empty()) RunFrame();
    EXPECT_FALSE(response.IsDone());
    stop.request_stop();
    EXPECT_THROW(response.Result(), TaskCanceledException);
    const auto start = std::chrono::steady_clock::now();
    MainQueue::WaitForOutsideWork(std::chrono::seconds(10));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));
}
