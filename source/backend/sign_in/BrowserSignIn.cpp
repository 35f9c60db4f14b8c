#include "backend/sign_in/BrowserSignIn.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http.hpp>
#include <chrono>
#include <fmt/core.h>

#include "backend/session/QuvoBackendService.h"
#include "engine/core/BackgroundThreads.h"
#include "engine/core/Content.h"
#include "engine/core/Digest.h"
#include "engine/core/Guid.h"
#include "engine/core/Records.h"
#include "engine/data/HostOverride.h"
#include "foundation/Settings.h"
#include "foundation/network/UriExtensions.h"
#include "game/texts/LanguageManager.h"
#include "sdk/Browser.h"

namespace brisklane {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

std::string MakePage(const char* text) {
    const LanguageManager& texts = LanguageManager::Instance();
    return fmt::format(
        "<!DOCTYPE html>\n<html lang=\"{}\">\n{}<title>Brisklane</title>\n<main><h1>Brisklane</h1>\n<p>{}",
        texts.CurrentLanguageShortCode(), Content::Read("pages/head.html").value_or(""), texts.GetTextFromID(text));
}

// Waits on a free port of this computer until the provider sends the browser back. Uses a thread of its own, because a
// minimised game runs no frames, and the browser must tell the player to return to it.
class BrowserReturn : public std::enable_shared_from_this<BrowserReturn> {
public:
    explicit BrowserReturn(std::string state) : state(std::move(state)) {}

    void Begin() {
        asio::co_spawn(io, AcceptConnections(), asio::detached);
        const bool hasBegun =
            BackgroundThreads::Begin(BackgroundThreads::Workers, [self = shared_from_this()](std::stop_token exit) {
                const std::stop_callback atExit(exit, [&self] { self->io.stop(); });
                self->io.run();
            });
        if (!hasBegun) throw Exception("Can't wait for the browser");
    }
    void Cancel() {
        io.stop();
        code.SetCancelled();
    }

    // Call it before `Begin`.
    int Port() const { return acceptor.local_endpoint().port(); }
    // Empty if the player hasn't signed in.
    const TaskSource<std::string> code;

private:
    asio::awaitable<void> AcceptConnections() {
        for (;;) {
            tcp::socket connection = co_await acceptor.async_accept(use_awaitable);
            // Browsers may open several connections, and use only one.
            asio::co_spawn(io, HandleConnection(beast::tcp_stream(std::move(connection))), asio::detached);
        }
    }

    asio::awaitable<void> HandleConnection(beast::tcp_stream stream) {
        constexpr std::chrono::seconds longestSilence(30);
        stream.expires_after(longestSilence);
        beast::flat_buffer buffer;
        http::request<http::string_body> request;
        co_await http::async_read(stream, buffer, request, use_awaitable);
        http::response<http::string_body> response(http::status::ok, request.version());
        const bool isExpected = TakeCode(std::string(request.target()));
        if (!isExpected) response.result(http::status::bad_request);
        response.set(http::field::content_type, "text/html; charset=utf-8");
        response.set(http::field::cache_control, "no-store");
        response.keep_alive(false);
        response.body() = isExpected ? returnPage : otherPage;
        response.prepare_payload();
        co_await http::async_write(stream, response, use_awaitable);
        stream.socket().shutdown(tcp::socket::shutdown_send);
    }

    // Other web pages and programs can also send requests. They don't know the state, so they change nothing.
    bool TakeCode(const std::string& target) {
        if (UriExtensions::QueryValue(target, "state") != state) return false;
        code.SetResult(UriExtensions::UnescapeDataString(UriExtensions::QueryValue(target, "code").value_or("")));
        boost::system::error_code ignored;
        acceptor.close(ignored);  // the thread ends after the last connection
        return true;
    }

    const std::string state;
    const std::string returnPage = MakePage("strReturnToGame"), otherPage = MakePage("strSignInOutdated");
    asio::io_context io;
    tcp::acceptor acceptor{io, {asio::ip::address_v4::loopback(), 0}};
};

}  // namespace

Task<std::string> SignInWithBrowser(std::string client, std::stop_token stop) {
    const std::string secret = NewSecret();
    // The backend derives the same verifier from its own address. So no other backend can use the code.
    const std::string server = HostOverride::ServerOf(Session().serverURL);
    const std::string verifier = Sha256UrlText(server + " " + secret), proof = Sha256UrlText(verifier);
    const auto browser = std::make_shared<BrowserReturn>(proof);
    const int port = browser->Port();
    browser->Begin();
    const std::stop_callback onStop(stop, [browser] { browser->Cancel(); });

    std::string address = Settings::Fetch<BrowserSignInSettings>()->Page;
    char separator = '?';
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, std::string>>{
             {"response_type", "code"},
             {"scope", "openid"},
             {"prompt", "select_account"},  // several people may use this computer
             {"client_id", client},
             {"redirect_uri", fmt::format("http://127.0.0.1:{}", port)},
             {"state", proof},
             {"nonce", proof},
             {"code_challenge", proof},
             {"code_challenge_method", "S256"}})
        address += fmt::format("{}{}={}", std::exchange(separator, '&'), name, UriExtensions::EscapeDataString(value));
    Browser::Instance().Open(address);

    const std::string code = AWAIT(browser->code.GetTask());
    // The player may cancel when the code has just arrived.
    if (code.empty() || stop.stop_requested()) throw OperationCanceledException("The player hasn't signed in");
    co_return fmt::format("{} {} {}", port, secret, code);
}

}  // namespace brisklane

RECORD_JSON(brisklane::BrowserSignInSettings)
