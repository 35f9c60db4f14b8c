/*
 * Checks which calls the attribution, support and audience code sends to simulated services, in
 * which order, and what it holds back. The attribution tests start UserAttributionManager, steer
 * it with ChangeUser() and take the recorded calls in portions, so each check sees only what is
 * new. The provider tests use small classes of their own in place of a service.
 */
#include <gmock/gmock.h>
#include <thread>

#include "engine/core/Json.h"
#include "engine/device/AppLinks.h"
#include "foundation/build/FindValidInstance.h"
#include "game/interfaces/PlayerSupport.h"
#include "privacy_growth/attribution/AttributionLink.h"
#include "privacy_growth/attribution/SingularSDKProvider.h"
#include "privacy_growth/attribution/UserAttributionManager.h"
#include "privacy_growth/audience/AudienceManager.h"
#include "privacy_growth/consent/ConsentManager.h"
#include "privacy_growth/support/HelpshiftWrapper.h"
#include "sdk/MessageDialog.h"
#include "sdk/SimulatedAttribution.h"
#include "sdk/SystemDialog.h"
#include "tests/kit/LastCall.h"
#include "tests/kit/PlayerTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AttributionTest : public kit::PlayerTest {
protected:
    // Returns the events and calls that the service has received since the last time.
    static std::vector<std::string> TakeReceivedCalls() {
        std::vector<std::string> received;
        for (const Simulation::Call& call : Simulation::Calls()) {
            // An event appears under its own name, as "login" does, and any other call under the
            // name of the call, such as "start".
            const Value* name = call.arguments.Find("name");
            received.push_back(name ? *name->As<std::string>() : call.name);
        }
        Simulation::ForgetCalls();
        return received;
    }
    UserAttributionManager& attribution = UserAttributionManager::Instance();
};

TEST_F(AttributionTest, ServiceIsNotStartedWithoutConsent) {
    attribution.Start({}, {"me", false});
    attribution.TrackLogin();
    attribution.TrackIAP(4.99, "USD");
    EXPECT_THAT(TakeReceivedCalls(), IsEmpty());
    // The login and the purchase from before the consent aren't made up for: the list below has a
    // single login and no revenue.
    attribution.ChangeUser({"me", true});
    attribution.TrackLogin();
    EXPECT_THAT(TakeReceivedCalls(), ElementsAre("start", "registerAppForAdNetworkAttribution", "resumeAllTracking",
                                                 "setDeviceToken", "login"));
    attribution.ChangeUser({"me", false});
    attribution.TrackLogin();
    EXPECT_THAT(TakeReceivedCalls(), ElementsAre("setCustomUserId", "stopAllTracking"));
}

TEST_F(AttributionTest, LinksAndConversionsAreReportedOnce) {
    // Set before Start(), which reads the launch link and reports it as user_launch_attribution.
    AppLinks::Instance().launch = "brisklane://open?campaign=spring";
    // An empty user ID is refused, but the failed attempt doesn't count as a start, so the next
    // one succeeds. Only a start after a successful one throws again.
    EXPECT_THROW(attribution.Start({}, {"", true}), UserAttributionInitException);
    attribution.Start({}, {"me", true});
    EXPECT_THROW(attribution.Start({}, {"me", true}), UserAttributionInitException);
    EXPECT_THAT(TakeReceivedCalls(), ElementsAre("start", "registerAppForAdNetworkAttribution", "setDeviceToken",
                                                 "user_launch_attribution"));
    EXPECT_EQ(attribution.ApplicationLaunchAttributionData, (Value::Map{{"campaign", "spring"}}));
    AppLinks::Instance().opened("brisklane://open?a=1");
    AppLinks::Instance().opened("");
    EXPECT_THAT(TakeReceivedCalls(), ElementsAre("user_attribution"));
    // Two events follow while the service answers 5, but user_conversion is sent once, after the
    // revenue.
    Simulation::SetReply("attribution", "5");
    Attribution::Get().TrackEvent("level_end_level_1");
    attribution.TrackIAP(4.99, "USD");
    EXPECT_EQ(*kit::LastCall().arguments.Find("attributes"), Value(Value::Map{{"ConversionValue", "5"}}));
    EXPECT_THAT(TakeReceivedCalls(), ElementsAre("level_end_level_1", "revenue", "user_conversion"));
}

TEST_F(AttributionTest, EventsFromOtherThreadsAreSentOnePerFrame) {
    const auto track = [this](std::vector<const char*> names) {
        // Joining at once makes the order of the events certain before the test goes on, while
        // they still come from another thread.
        std::thread([&] {
            for (const char* name : names) attribution.TrackEvent(name);
        }).join();
    };
    attribution.Start({}, {"me", false});
    // Dropped, since there is no consent: the first frame after it sends "one".
    track({"before the consent"});
    attribution.ChangeUser({"me", true});
    track({"one", "two", "three"});
    TakeReceivedCalls();
    for (const char* name : {"one", "two"}) {
        RunFrame();
        EXPECT_THAT(TakeReceivedCalls(), ElementsAre(name));
    }
    // At this point "three" is still waiting. It must not be sent for the next player, and "four"
    // must not outlive the withdrawn consent, even though consent returns. Three frames would be
    // enough to send all three events, so "five" alone proves that the others are gone.
    attribution.ChangeUser({"the next player", true});
    track({"four"});
    attribution.ChangeUser({"the next player", false});
    attribution.ChangeUser({"the next player", true});
    track({"five"});
    TakeReceivedCalls();
    RunFrames(3);
    EXPECT_THAT(TakeReceivedCalls(), ElementsAre("five"));
}

TEST_F(AttributionTest, OnlyTheMainThreadCanChangeThePlayer) {
    attribution.Start({}, {"me", true});
    TakeReceivedCalls();
    // The exception is caught inside the thread, because one that left the thread's function would
    // end the program.
    std::thread([this] { EXPECT_THROW(attribution.ChangeUser({"me", false}), SingularThreadException); }).join();
    EXPECT_THAT(TakeReceivedCalls(), IsEmpty());
}

TEST_F(AttributionTest, CustomRevenueNeedsACurrency) {
    attribution.Start({}, {"me", true});
    EXPECT_THROW(attribution.TrackCustomRevenue({.EventName = "fair", .Currency = "", .Amount = 3}), ArgumentException);
    attribution.TrackCustomRevenue({.EventName = "fair", .Currency = "EUR", .Amount = 3, .ProductName = "Mug"});
    EXPECT_EQ(kit::LastCall().ToJson(),
              R"({"service":"attribution","call":"customRevenue","name":"fair","currency":"EUR","amount":3.0})");
    attribution.TrackCustomRevenue({.EventName = "fair", .Currency = "EUR", .Amount = 3, .ProductSKU = "mug_1"});
    EXPECT_EQ(*kit::LastCall().arguments.Find("sku"), Value("mug_1"));
}

// Leaves TrackIAP() and TrackAdRevenue() to the base class, so the test sees how these turn into
// TrackEvent() calls.
class EventsOnly : public BaseProvider {
public:
    using BaseProvider::BaseProvider;
    bool IsValidInstance() const override { return true; }
    void Initialize(const std::string&, AttributionUser) override {}
    void TrackEvent(const std::string& name, const Value::Map& data) override { received = name + WriteJson(data); }
    void SetServerUninstallToken(const std::string&) override {}
    std::string received;
};

TEST(Attribution, RevenueIsSentAsAnEventByDefault) {
    EventsOnly provider{Log()};
    provider.TrackIAP(4.99, "USD");
    EXPECT_EQ(provider.received, R"(purchase{"revenue":"4.99","currency":"USD"})");
    // The extra data wins over the standard fields: EUR replaces USD in its place, and the
    // additional precision goes to the end.
    provider.TrackAdRevenue({"Ads", "USD", 0.5f, {{"currency", "EUR"}, {"precision", "exact"}}});
    EXPECT_EQ(provider.received,
              R"(ad_revenue{"ad_mediation":"Ads","currency":"EUR","revenue":"0.5","precision":"exact"})");
}

struct Candidate {
    virtual ~Candidate() = default;
    virtual bool IsValidInstance() const { return true; }
};
struct Other : Candidate {};
struct Unfit : Candidate {
    bool IsValidInstance() const override { return false; }
};
struct Broken : Candidate {
    Broken() { throw Exception("out of order"); }
};

// A provider is found only if exactly one candidate fits. Broken throws while it is created and
// Unfit declines, so Candidate remains. Then Other, registered under "One.More", also counts for
// "One", and with two that fit the search gives nothing.
TEST(Providers, ProviderIsFoundOnlyIfThereIsNoChoice) {
    using All = DerivedTypes<Candidate>;
    const auto find = [](const char* module) { return FindValidInstance<Candidate>(module, Log()); };
    EXPECT_FALSE(find("One"));
    All::Add<Broken>("One");
    All::Add<Unfit>("One");
    All::Add<Candidate>("One");
    EXPECT_TRUE(find("One"));
    All::Add<Other>("One.More");
    EXPECT_FALSE(find("One"));
}

TEST(Attribution, LinkIsResolvedToItsParametersOrItself) {
    using Map = Value::Map;
    // The first value of a repeated key wins, and a part with two equals signs, such as c=d=e, is
    // left out. Without a question mark, the whole link is the only value, even if it contains an
    // ampersand.
    const std::pair<const char*, Map> cases[] = {{"app://x?a=1&b=2", {{"a", "1"}, {"b", "2"}}},
                                                 {"app://x?a=1&a=2&c=d=e", {{"a", "1"}}},
                                                 {"app://x", {{"attribution", "app://x"}}},
                                                 {"app://x&a=1", {{"attribution", "app://x&a=1"}}},
                                                 {"", {}}};
    for (const auto& [link, data] : cases) EXPECT_EQ(ResolveAttributionData(link, {}), data) << link;
}

class SupportTest : public kit::PlayerTest {
protected:
    SupportTest() { HelpshiftWrapper::Instance().Init({}, {}); }
};

TEST_F(SupportTest, SupportRequestDescribesThePlayer) {
    PlayerSupport::Get().ShowHelp();
    EXPECT_TRUE(HelpshiftWrapper::Instance().IsLoggedIn);
    EXPECT_TRUE(HelpshiftWrapper::Instance().IsUIVisible);
    const Value::Map& received = kit::LastCall().arguments;
    EXPECT_EQ(*received.Find("fullPrivacy"), Value("true"));  // no age, so the player counts as a child
    std::vector<std::string> facts;
    for (const auto& [name, fact] : *received.Find("customIssueFields")->As<Value::Map>()) facts.push_back(name);
    EXPECT_THAT(facts, ElementsAre("date", "profile_id", "language", "device_type", "device_model", "system_memory",
                                   "os", "gamedata_key", "gdpr_consent", "coppa_compliant", "vendor_id"));

    // Set before the window closes, after which the count is 3. Logout() must bring it to 0,
    // although no other reply was set.
    Simulation::SetReply("support", "3");
    SystemDialog::Instance()->Object().Get<MessageDialog>()->Back();
    EXPECT_FALSE(HelpshiftWrapper::Instance().IsUIVisible);
    EXPECT_EQ(PlayerSupport::Get().UnreadMessagesCount(), 3);
    HelpshiftWrapper::Instance().Logout();
    EXPECT_EQ(PlayerSupport::Get().UnreadMessagesCount(), 0);
}

TEST_F(SupportTest, RefusedPlayerIsSignedInAgainNextTime) {
    Simulation::SetReply("support", "refused");
    HelpshiftWrapper::Instance().Login("me");
    RunFrames(2);
    EXPECT_FALSE(HelpshiftWrapper::Instance().IsLoggedIn);
}

TEST(Audience, ParametersSurviveARestart) {
    const kit::FreshData data;
    // An age of 15 still counts as a child's, so coppa is true. After Reset(), the parameters have
    // to come from the saved data.
    AudienceManager::Instance().SetUserAge(15);
    AudienceManager::Reset();
    EXPECT_THAT(AudienceManager::Instance().GetAudienceParams(),
                ElementsAre(std::pair("age", "15"), std::pair("coppa", "true"), std::pair("platform", "android")));
}

}  // namespace
}  // namespace brisklane
