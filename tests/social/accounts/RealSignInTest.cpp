/*
 * Signs players in through a browser page, against a game server and an OpenID provider that the
 * test itself starts. A tap makes the game publish a page through Browser::opened; the provider
 * turns it into the address to return to, and Browse loads that address as a browser would, which
 * lets the waiting game finish. RealSignInTest keeps the last page and the outcome between these
 * steps, so BeginToSignIn has to start each attempt. The other fixture runs SignInWithBrowser
 * alone, to check for which server its token is valid.
 */
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <gmock/gmock.h>

#include "backend/accounts/QuvoAuthenticationManager.h"
#include "backend/accounts/RememberedLinks.h"
#include "backend/profile/CloudProfileDataManager.h"
#include "backend/session/QuvoBackendService.h"
#include "backend/sign_in/BrowserSignIn.h"
#include "engine/data/Files.h"
#include "engine/data/HostOverride.h"
#include "foundation/Settings.h"
#include "foundation/network/BackendSettings.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "sdk/Browser.h"
#include "sdk/SystemDialog.h"
#include "server/SignInProvider.h"
#include "social/accounts/AuthenticationManager.h"
#include "social/accounts/BackendServiceManager.h"
#include "social/accounts/SignInCover.h"
#include "tests/kit/ChooseProgress.h"
#include "tests/kit/OpenIdProvider.h"
#include "tests/startup/StartUpTest.h"

namespace brisklane {
namespace {

using testing::HasSubstr;

constexpr const char* address = "http://game.example.org";

// Loads a page without the game, which may be minimised.
std::string Browse(const std::string& page) {
    namespace http = boost::beast::http;
    boost::asio::io_context io;
    boost::asio::ip::tcp::socket connection(io);
    const std::size_t port = page.find(':', 7) + 1, path = page.find('/', port);
    connection.connect({boost::asio::ip::address_v4::loopback(),
                        static_cast<std::uint16_t>(std::stoi(page.substr(port, path - port)))});
    http::write(connection, http::request<http::empty_body>(http::verb::get, page.substr(path), 11));
    boost::beast::flat_buffer buffer;
    http::response<http::string_body> response;
    http::read(connection, buffer, response);
    return response.body();
}

// A player whose game server needs a real sign-in.
class RealSignInTest : public StartUpTest {
protected:
    RealSignInTest() {
        // The provider's settings must be in the folder before the server starts there. Port 0
        // lets the system pick a free port, so the redirect can only be made once the server can
        // tell its address.
        provider.WriteSettings(data.folder / "shared", address);
        server.emplace(data.folder / "shared", "127.0.0.1", 0, true);
        hosts.Redirect("game.example.org", server->Address());
        ReplaceFile(data.folder / "settings/quvo.backend.json", std::string(R"({"ServerURL":")") + address + "\"}");
        // Forgets settings that were read before the file above was replaced. This has to happen
        // before Start.
        Settings::Forget();
        LocalDataManager::Instance().SkipFtue = true;
        Start("presplash");
        Browser::Instance().opened.Add([this](const std::string& page) { opened = page; });
    }

    // Taps the button, and waits for the browser.
    void BeginToSignIn() {
        // Clears what an earlier attempt left behind. With an old page still in `opened`, the wait
        // below would end before the browser has opened again.
        PopupManager::Instance()->PopAllFromStack();
        Run(1);
        opened.clear();
        outcome.reset();
        ConnectAccount(Authentication_Type::GOOGLE, [this](bool linked) { outcome = linked; });
        ASSERT_TRUE(Await([this] { return !opened.empty(); }));
    }
    static eGamePopups Top() {
        const BasePopup* top = PopupManager::Instance()->TopPopup();
        return top ? top->popup : eGamePopups::NONE;
    }

    kit::OpenIdProvider provider;
    HostOverride hosts;
    std::optional<server::Services> server;
    std::string opened;           // the last page in the browser
    std::optional<bool> outcome;  // whether the account was linked
};

// Starts neither the game nor a server, so its test sets up the redirect and the session's address
// itself.
class BrowserSignInTest : public kit::WorldTest {};

}  // namespace

// The first sign-in links "ann" to the guest account and keeps its user ID. The second starts from
// a different guest, and the same name must lead back to the first ID and to level 7.
TEST_F(RealSignInTest, SignInOpensTheGameOnTwoDevices) {
    const std::string phone = Account().UserId();
    EXPECT_FALSE(CanSignInWith(Authentication_Type::FACEBOOK));
    Player().CurrentMatchThreeLevel = 7;
    BeginToSignIn();
    EXPECT_THAT(opened, HasSubstr("client_id=the%20game&"));
    EXPECT_THAT(Browse(provider.SignInAt(opened, "ann")), HasSubstr("return to the game"));
    ASSERT_TRUE(Await([this] { return outcome.has_value(); }));
    EXPECT_TRUE(*outcome);
    EXPECT_EQ(Account().UserId(), phone);
    EXPECT_EQ(Player().GoogleUserId.Get(), "ann");
    // The level must be on the server before the player leaves, as the second device can only get
    // it from there.
    EXPECT_TRUE(Finish(CloudProfileDataManager::Instance()->SaveOnline()));

    // Continue like a new device.
    ASSERT_TRUE(Finish(AccountLinks().LeaveAccount()));
    CustomDataManager::Instance()->LoadData({{{"PlayerSelectedAge", "30"}, {"TermsConditions", "OK"}}});
    Start();
    ASSERT_NE(Account().UserId(), phone);
    BeginToSignIn();
    Browse(provider.SignInAt(opened, "ann"));
    ASSERT_TRUE(Await([&] { return Account().UserId() == phone; }));
    // The level is compared only after the splash scene has gone, when the game has started again
    // with the other account.
    ASSERT_TRUE(Await([] { return !Scenes::IsLoaded("splash"); }));
    EXPECT_EQ(Player().CurrentMatchThreeLevel, 7);
    EXPECT_FALSE(log.Has("code/"));
}

// The cases run in order in one game, and each must leave the player with the same user ID. The
// last one must stay last: it is the one that links the account, which the check after the loop
// relies on, and the others need a guest who isn't linked yet.
TEST_F(RealSignInTest, PlayerCanStopOrFail) {
    const std::string guest = Account().UserId();
    const struct {
        const char* what;
        std::function<void()> act;
        eGamePopups popup;
    } cases[] = {
        {"closes the browser", [] { Scenes::FindFirst<SignInCover>()->OnCancel(); }, eGamePopups::NONE},
        {"cancels at the last moment",
         [this] {
             Browse(provider.SignInAt(opened, "eve"));
             Scenes::FindFirst<SignInCover>()->OnCancel();
         },
         eGamePopups::NONE},
        {"refuses",
         [this] {
             const std::string back = provider.SignInAt(opened, "ann");
             // Swaps the code for an error and keeps the state: "?code=abc&state=s1" becomes
             // "?error=access_denied&state=s1". This needs the code to come before the state.
             Browse(back.substr(0, back.find("code=")) + "error=access_denied&" + back.substr(back.find("state=")));
         },
         eGamePopups::NONE},
        {"comes back too late",
         [this] {
             const std::string back = provider.SignInAt(opened, "ann");
             // The page itself is still valid, but the provider no longer knows its code. Of all
             // these cases, only this one shows the player a popup.
             provider.ForgetCodes();
             Browse(back);
         },
         eGamePopups::ONE_ACTION_POPUP},
        {"needs an hour, and opens a false page",
         [this] {
             const std::string back = provider.SignInAt(opened, "ann");
             // The comma keeps both calls in the loop: 70 rounds move the wall clock by at least
             // 70 minutes, while the game itself runs for about 70 seconds.
             for (int minute = 0; minute < 70; ++minute) Run(1), Clock::MoveWallClock(std::chrono::minutes(1));
             // One page lacks its last character and the other its whole query. Neither may end
             // the attempt, so the outcome is still empty before the right page is loaded.
             for (const std::string& other : {back.substr(0, back.size() - 1), back.substr(0, back.find('?'))})
                 EXPECT_THAT(Browse(other), HasSubstr("isn't waiting"));
             Run(1);
             EXPECT_FALSE(outcome);
             Browse(back);
         },
         eGamePopups::NONE},
    };
    for (const auto& [what, act, popup] : cases) {
        SCOPED_TRACE(what);
        BeginToSignIn();
        EXPECT_TRUE(Scenes::FindFirst<SignInCover>()) << "no level, claim or purchase can begin";
        act();
        ASSERT_TRUE(Await([this] { return outcome.has_value(); }));
        Run(1);
        EXPECT_FALSE(Scenes::FindFirst<SignInCover>());
        EXPECT_EQ(Top(), popup);
        EXPECT_EQ(Account().UserId(), guest);
        // Holds for success and failure alike: the game may report a link exactly when the account
        // has one.
        EXPECT_EQ(*outcome, Account().HasProvider("google"));
    }
    EXPECT_TRUE(*outcome);
}

TEST_F(RealSignInTest, GameNoticesAnotherSignInAfterAFailure) {
    // The new server may get another port, so the redirect has to be renewed as well.
    const auto restartServer = [this] {
        server.reset();
        server.emplace(data.folder / "shared", "127.0.0.1", 0, true);
        hosts.Redirect("game.example.org", server->Address());
    };
    // The game started while the server still had this file, so it opens the browser once more.
    // Only the failed attempt makes it notice that real sign-in is gone.
    std::filesystem::remove(data.folder / "shared/sign-in.json");
    restartServer();
    BeginToSignIn();
    Browse(provider.SignInAt(opened, "ann"));
    ASSERT_TRUE(Await([this] { return outcome.has_value(); }));
    EXPECT_FALSE(*outcome);
    EXPECT_TRUE(Await([] { return !Account().HasRealSignIn(); }));
}

// Many servers have the same `ServerURL`, because their players only redirect it in the settings.
TEST_F(BrowserSignInTest, CodesOnlyWorkWithTheServerThatThePlayerUses) {
    constexpr const char* strangers = "192.0.2.1:8480";
    ReplaceFile(data.folder / "settings/engine.network.json",
                std::string(R"({"Hosts":{"*.brisklane.example":")") + strangers + "\"}}");
    Session().serverURL = BackendSettings::Address();
    kit::OpenIdProvider provider;
    std::string opened;
    Browser::Instance().opened.Add([&](const std::string& page) { opened = page; });
    const Task<std::string> signIn = SignInWithBrowser("the game", {});
    Browse(provider.SignInAt(opened, "ann"));
    const std::string token = Finish(signIn);
    // Checks the same token as a server with the given address would. The settings are written
    // before each load, and the parameter hides the constant of the same name. The shared address
    // must be refused, and the address from the player's redirect accepted.
    const auto findUser = [&](const std::string& address) {
        provider.WriteSettings(data.folder, address);
        const auto server = server::SignInProvider::Load(data.folder);
        server->Ask(token);
        return server->FindUser(token);
    };
    EXPECT_THROW(findUser(BackendSettings::Address()), server::RequestError);
    EXPECT_EQ(findUser(strangers), "ann");
}

// The player had signed in with a name before the update, or the server has lost the account.
TEST_F(RealSignInTest, OnlyATapOpensTheBrowser) {
    RememberedLinks::Set(AuthProvider::GoogleSignIn, true);
    RememberedLinks::Set(AuthProvider::Facebook, true);
    // Both links are remembered, but nobody has tapped. Five seconds later there must be no page,
    // dialog or popup, and the Google link must be forgotten.
    SignIns::Get().LinkAgain();
    Run(5);
    EXPECT_EQ(opened, "");
    EXPECT_FALSE(SystemDialog::Instance());
    EXPECT_FALSE(RememberedLinks::Has(AuthProvider::GoogleSignIn)) << "the settings offer to sign in again";
    EXPECT_EQ(Top(), eGamePopups::NONE);
}

}  // namespace brisklane
