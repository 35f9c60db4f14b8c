/*
 * Tests the ad library from its manager down to the native bridge, with simulated answers in place
 * of a real ad network. Most tests share a fixture that refers to the single AdManager: they start
 * it, let simulated time pass with Run or RunFrames, and then compare collected replies, errors or
 * log lines. Answers are chosen through Simulation::SetReply, so a reply has to be set before the
 * call that it should affect.
 */
#include <gmock/gmock.h>

#include "engine/core/Records.h"
#include "foundation/build/DerivedTypes.h"
#include "foundation/logging/LogChannels.h"
#include "sdk/SimulatedAds.h"
#include "store/ads/library/AdDispatcher.h"
#include "store/ads/library/AdManager.h"
#include "store/ads/library/NativeBridge.h"
#include "store/ads/providers/MediationProvider.h"
#include "tests/kit/WorldTest.h"

namespace brisklane {
namespace {

using testing::ElementsAre;

class AdLibraryTest : public kit::WorldTest {
protected:
    void Start(bool disableAutoAdLoading = false) {
        library.Start(Log(), {.UserId = "me", .Age = 30, .ExplicitConsent = true}, disableAutoAdLoading);
        Run(1);
    }
    // Returns "ready", or the message of the exception.
    std::string LoadBanner(double timeout = BannerLoadTimeoutInSeconds) {
        try {
            // An exception ends up as the return value, so the tests compare success and failure
            // with the same EXPECT_EQ.
            Finish(library.LoadBanner("Home", BannerSize::Standard(), BannerPosition::Top, timeout));
            return "ready";
        } catch (const Exception& error) {
            return error.what();
        }
    }

    AdManager& library = AdManager::Instance();
};

// --- threads

TEST_F(AdLibraryTest, DispatcherAcceptsFourCallsAndRunsOnePerFrame) {
    // A plain int is enough here, because the queued functions run in RunFrames on the test's
    // thread, after the callers have been joined. `refused` is atomic because several callers may
    // increment it at once.
    int called = 0;
    std::atomic<int> refused = 0;
    std::vector<std::thread> callers;
    for (int caller = 0; caller < 6; ++caller)
        callers.emplace_back([&] {
            try {
                AdDispatcher::Enqueue([&called] { ++called; });
            } catch (const ConcurrentRingBufferException&) {
                ++refused;
            }
        });
    // All six callers must have tried before the first frame runs, or a frame could free a place
    // for a later one. With four places, 6 - 4 = 2 calls are refused.
    for (std::thread& caller : callers) caller.join();
    EXPECT_EQ(refused, 2);
    RunFrames(2);
    EXPECT_EQ(called, 2);
    // Three more frames find only the two calls that are left, so the total is 4 and not 5.
    RunFrames(3);
    EXPECT_EQ(called, 4);
}

TEST_F(AdLibraryTest, DispatcherWaitsForTheNextFrame) {
    bool isCalled = false;
    // Enqueues from inside a posted function, so the call arrives while a frame is being
    // processed. It must wait for the second frame instead of running in the same one.
    MainQueue::Post([&isCalled] { AdDispatcher::Enqueue([&isCalled] { isCalled = true; }); });
    RunFrame();
    EXPECT_FALSE(isCalled);
    RunFrame();
    EXPECT_TRUE(isCalled);
}

TEST_F(AdLibraryTest, AdRevenueIsReportedOnTheMainThread) {
    std::vector<std::string> seen;
    library.OnAdImpressionSuccess.Add([&seen](const ImpressionData& impression) {
        EXPECT_TRUE(MainQueue::IsMainThread());
        seen.push_back(impression.Placement + " " + impression.AdUnit);
    });
    Start();
    Run(4);
    // The result of playing is not awaited; the test waits only until the handler above has stored
    // its first impression.
    const Task<AdResult> playing = library.Play(AdUnitTypes::rewarded_video, "Gift");
    EXPECT_TRUE(Await([&seen] { return !seen.empty(); }));
    EXPECT_THAT(seen, ElementsAre("Gift rewarded_video"));
}

// --- requests

TEST_F(AdLibraryTest, CancelledRequestGetsNoReplyAndTheNextOneIsServed) {
    Start(true);
    std::string replies;
    std::stop_source cancellation;
    for (const char* placement : {"first", "second"}) {
        AdRequest request;
        request.Placement = placement;
        request.ResponseCallback = [&replies, placement](const AdResponse&) { replies += placement; };
        // Only the first request gets the token, so stopping it must leave the second one alone.
        if (replies.empty() && std::string(placement) == "first") request.Cancellation = cancellation.get_token();
        library.Request(AdUnitTypes::rewarded_video, request);
    }
    // Both requests are already placed when the first is cancelled. The text "second" then proves
    // two things: the cancelled request stayed silent, and it did not block the one behind it.
    cancellation.request_stop();
    Run(5);
    EXPECT_EQ(replies, "second");
}

TEST_F(AdLibraryTest, FailedBannerReportsTheReason) {
    std::vector<std::string> errors;
    library.Of(AdUnitTypes::banner).OnAdError.Add([&errors](const std::string& type, int) { errors.push_back(type); });
    // Loading before Start fails with a message but raises no OnAdError, which is why `errors`
    // holds just the timeout and the load failure further down.
    EXPECT_EQ(LoadBanner(), "AdManager is not initialized.");
    Start();
    EXPECT_THROW(library.ShowBanner(), NoBannerLoadedException);
    // One second is too short for the simulated banner to load, so this call ends in the timeout.
    EXPECT_EQ(LoadBanner(1), "Banner Load call timed out. Giving up on waiting for callback");
    Simulation::SetReply("ads", "empty");
    EXPECT_EQ(LoadBanner(), "509 : No ads to show");
    EXPECT_THAT(errors, ElementsAre("Timeout loading banner", "load_fail"));
    Simulation::SetReply("ads", "");

    // Left unfinished on purpose, so that the next call collides with it. The refused call must
    // not disturb this one, which still delivers its banner.
    const Task<BannerData> loading = library.LoadBanner("Home", BannerSize::Standard(), BannerPosition::Top);
    EXPECT_EQ(LoadBanner(), "Can't trigger LoadBanner while previous call is not completed");
    EXPECT_EQ(Finish(loading).Placement, "Home");
    EXPECT_TRUE(library.HasAdAvailable(AdUnitTypes::banner));
}

// --- configuration

struct HeldBack : ClientCappingConditional {
    // Caps whatever it is asked about, so a capped placement in the next test shows that this rule
    // was found and used.
    bool IsPlacementCapped() override { return true; }
};

TEST_F(AdLibraryTest, ConfiguredRulesPreventAds) {
    // The configuration refers to a rule by its full C++ type name, including the anonymous
    // namespace. Renaming or moving HeldBack means changing the strings below too.
    DerivedTypes<ClientCappingConditional>::Add<HeldBack>("Quvo.Ads.Tests");
    ClientCapping capping;
    // Gives the answers for rewarded video and interstitial, in this order.
    const auto capped = [&capping](const char* placement) {
        return std::pair(capping.IsPlacementCapped(AdUnitTypes::rewarded_video, placement),
                         capping.IsPlacementCapped(AdUnitTypes::interstitial, placement));
    };
    const Log logger(LogChannels::Console("AdsManager", LogLevel::All));
    capping.Add(
        {.PlacementConditionals = {{"Gift", "brisklane::(anonymous namespace)::HeldBack"}, {"Home", "Unknown"}}},
        logger);
    // An unknown rule is logged and otherwise ignored, so "Home" stays uncapped.
    EXPECT_TRUE(log.Has("There is no capping rule Unknown"));
    EXPECT_EQ(capped("Gift"), std::pair(true, true));
    EXPECT_EQ(capped("Home"), std::pair(false, false));
    // This rule belongs to an ad unit instead of a placement: "Home" is now capped for
    // interstitials but still free for rewarded video.
    capping.Add({.InterstitialConditionals = {"brisklane::(anonymous namespace)::HeldBack"}}, logger);
    EXPECT_EQ(capped("Home"), std::pair(false, true));
}

// --- messages for developers

TEST_F(AdLibraryTest, LogContainsTheSegmentAndTheBanner) {
    // Declared before the provider, which receives its address, so that it is destroyed after the
    // provider.
    AdEvents events;
    MediationProvider provider(Log(LogChannels::Console("AdsManager", LogLevel::All)), &events);
    const AdConfiguration configuration{.Debug = true, .AdultAndroidAppKey = "key"};
    Finish(provider.Initialize(configuration, {.UserId = "me", .Level = 3, .Age = 30}, false));
    EXPECT_TRUE(
        log.Has("Setting user segment: level: 3, userCreationDate: 0, iapt: 0, age: 30, isPaying: false, "
                "customs: {\"consentGiven\":\"false\"}, ."));
    Finish(provider.LoadBanner("Home", BannerSize::Standard(), BannerPosition::Top));
    // The banner is pressed once under each reply. Together the presses must log the click, the
    // full screen page and leaving the app; the "loaded" line is due to LoadBanner above.
    for (const char* answer : {"", "leaves"}) {
        Simulation::SetReply("ads", answer);
        BannerView::Instance()->Press();
    }
    for (const char* line : {"loaded ", "clicked: ", "fullscreen: ", "leave app: "})
        EXPECT_TRUE(log.Has(std::string("Banner Ad ") + line + "{\"ad_unit\":\"banner\"")) << line;
}

TEST(Impressions, TextContainsAllValues) {
    ImpressionData seen{{.AuctionId = "a", .AdUnit = "banner", .Country = "DE"}, "Home"};
    // A float holds 0.25 exactly, so the expected text does not depend on rounding.
    seen.Revenue = 0.25f;
    EXPECT_EQ(seen.ToString(),
              "ImpressionData{auctionId='a', adUnit='banner', country='DE', ab='', segmentName='', placement='Home', "
              "adNetwork='', instanceName='', instanceId='', revenue=0.25, precision='', lifetimeRevenue=0, "
              "encryptedCPM='', conversionValue=0, adDisplayTimeMS=0}");
}

// --- the native part of the app

struct Weather : NativeServiceResponse {
    int degrees = 0;
};
// Status is inherited, but no base is listed here, so it has to be named among the members to be
// part of the description.
BOOST_DESCRIBE_STRUCT(Weather, (), (Status, degrees))

TEST_F(AdLibraryTest, LateNativeReplyIsIgnored) {
    NativeBridgeService<Weather> service;
    // Holds the receiver of each request in the order of asking. Nothing answers by itself; the
    // test decides when, and to which request, a reply comes.
    std::vector<std::function<void(const std::string&)>> plugin;
    std::string replies;
    const auto ask = [&] {
        NativeServiceRequest<Weather> request;
        request.Timeout = 1;
        request.Execute = [&plugin](auto receiver) { plugin.push_back(receiver); };
        request.ResponseCallback = [&replies](const Weather& answer) {
            replies += answer.Status == ResponseStatus::Success ? std::to_string(answer.degrees) + " " : "late ";
        };
        service.EnqueueRequest(request);
        RunFrames(3);
    };
    ask();
    // Two seconds exceed the timeout of 1, so the first request ends with "late ".
    Run(2);
    ask();
    // Answers the first request while the second is waiting. The 7 degrees must not be taken for
    // the second reply, which comes next and adds "21 ".
    plugin[0](R"({"Status":1,"degrees":7})");
    plugin[1](R"({"Status":1,"degrees":21})");
    Run(1);
    ask();
    // Text that is not JSON is logged. It causes no callback, even after two more seconds, so
    // `replies` does not grow.
    plugin[2]("rain");
    Run(2);
    EXPECT_EQ(replies, "late 21 ");
    EXPECT_TRUE(log.Has("Could not parse result"));
}

}  // namespace
}  // namespace brisklane
