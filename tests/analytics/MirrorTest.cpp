/*
 * Checks that analytics calls reach two channels, the event pipeline with its files on the disk
 * and the app platform with its recorded calls, each in its own form. A test starts the pipeline,
 * then the platform, posts through the wrapper and compares what arrived on both sides. The
 * channels differ in the order and types of parameters, in sampling and in the length of texts.
 * Calls made before the platform has started are held back, so tests have to run some frames
 * before they look at the platform's side.
 */
#include <gmock/gmock.h>

#include "analytics/Analytics.h"
#include "analytics/AnalyticsManager.h"
#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/mirror/AnalyticsWrapper.h"
#include "analytics/mirror/FirebaseApplication.h"
#include "analytics/pipeline/DeviceInfo.h"
#include "engine/core/Json.h"
#include "engine/data/Preferences.h"
#include "engine/device/Device.h"
#include "game/GameReports.h"
#include "sdk/FacebookSdk.h"
#include "sdk/Simulation.h"
#include "tests/analytics/AnalyticsTest.h"
#include "tests/kit/LastCall.h"

using namespace brisklane;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

class MirrorTest : public AnalyticsTest {
protected:
    void BeginBoth(const std::string& project = "{}") {
        Begin(project);
        FirebaseApplication::Init();
        // The platform isn't ready when Init() returns. These frames let it finish, so that later
        // posts are passed on at once.
        Run(0.8);
    }
    // The events that were sent to the app platform, without the word "event".
    std::vector<std::string> PlatformEvents() const {
        std::vector<std::string> events;
        for (const std::string& call : PlatformCalls())
            if (call.starts_with("event ")) events.push_back(call.substr(6));
        return events;
    }
    std::string LastInPipeline() {
        // Reads the event back from the disk after the workers are done, so it also proves that
        // the event was written. The list must not be empty, which the session_start event of
        // Begin() ensures.
        const Value event = PendingEvents().back();
        return *Find(event, "event_name").As<std::string>() + " " + WriteJson(Find(event, "custom"));
    }
};

}  // namespace

TEST_F(MirrorTest, CallsWaitUntilThePlatformHasStarted) {
    Begin();
    std::string order;
    const auto note = [&order](const char* what) {
        return
            [&order, what](DependencyStatus status) { order += what + std::to_string(static_cast<int>(status)) + " "; };
    };
    FirebaseApplication::ExecuteAfterInit(note("early"));
    // Stands between two callbacks that do get their turn, which shows that an exception in one
    // doesn't stop those behind it.
    FirebaseApplication::ExecuteAfterInit([](DependencyStatus) { throw Exception("one fails"); });
    Simulation::SetReply("platform", "UnavailableMissing");
    FirebaseApplication::Init();
    FirebaseApplication::ExecuteAfterInit(note("waiting"));
    // The call is held back like the callbacks. As the platform turns out to be missing, it is
    // logged and dropped, and no platform call is recorded.
    CustomAnalyticsEvent::SetUserId("me");
    EXPECT_FALSE(FirebaseApplication::Initialized());
    Run(0.8);
    EXPECT_TRUE(FirebaseApplication::Initialized());
    // Runs immediately, since the result is known by now. No more frames follow before `order` is
    // checked.
    FirebaseApplication::ExecuteAfterInit(note("late"));
    EXPECT_EQ(order, "early3 waiting3 late3 ");
    EXPECT_TRUE(log.Has("CustomAnalyticsEvent UnavailableMissing"));
    EXPECT_TRUE(PlatformCalls().empty());
}

TEST_F(MirrorTest, ChannelsHaveTheirOwnParameterOrderAndTypes) {
    // The value is set before the start, and 0 is below every limit greater than 0. Otherwise
    // sampling could hold back an event of the table.
    Preferences::SetInt("AnalyticsPackage_UserSampleVal", 0);  // included in every sample
    BeginBoth();
    struct Case {
        std::function<void()> post;
        const char* pipeline;
        const char* platform;  // `nullptr`: the same as in the pipeline
    };
    ImpressionData impression;
    impression.AdUnit = "rv";
    impression.Revenue = 0.1f;
    impression.AdDisplayTimeMS = 5000;
    const XPromoClickData click{{"c", "u"}, "closeAd", "cr", "home", std::nullopt, "app", 30, 4};
    const XPromoCampaignData campaign{{"c", "u"}, "cr", "home", "yes", "app", true};
    // Each row posts one event and gives its exact JSON, so the order of keys counts too. A
    // missing value is null in the pipeline and left out for the platform, as with `seq` of
    // bootstrap_step. A flag stays true in the pipeline but becomes the text "True" for the
    // platform, as with `control_group`. An empty error text, as in bootstrap_end, leaves out the
    // parameter in both.
    const Case cases[] = {
        {[] { AnalyticsWrapper::PostAdErrorEvent("rv", "load", 7); },
         R"(ad_error {"ad_unit":"rv","error_type":"load","error_code":7})", nullptr},
        {[] { AnalyticsWrapper::PostConsentSrvRequest(); }, "consent_srv_req {}", nullptr},
        {[] { AnalyticsWrapper::PostBootstrapEnd("start", 900, ""); },
         R"(bootstrap_end {"id":"start","total_time_ms":900})", nullptr},
        {[] {
             // The second value is the missing `seq`, and the last four numbers and texts keep the
             // order of the struct.
             AnalyticsWrapper::PostBootstrapStep({"start", std::nullopt, "load", "x", "Completed", 1, 2, 3});
         },
         R"(bootstrap_step {"id":"start","seq":null,"stage":"load","item":"x","status":"Completed","time_ms":1,"total_time_ms":2,"oid":3})",
         R"(bootstrap_step {"id":"start","stage":"load","item":"x","status":"Completed","time_ms":1,"total_time_ms":2,"oid":3})"},
        {[&] { AnalyticsWrapper::PostAdImpressionEvent(impression); },
         R"(ad_impression {"ab":"","ad_unit":"rv","auction_id":"","conversion_value":0,"country":"","lifetime_revenue":0.0,"loading_ms":5000,"revenue":0.1,"placement":"","ad_network":"","instance_name":"","precision":"","instance_id":"","segment_name":"","encrypted_cpm":""})",
         R"(ad_impression {"ab":"","ad_unit":"rv","auction_id":"","country":"","placement":"","ad_network":"","instance_name":"","precision":"","instance_id":"","segment_name":"","encrypted_cpm":"","conversion_value":0,"loading_ms":5000,"lifetime_revenue":0.0,"revenue":0.1})"},
        {[&] { AnalyticsWrapper::PostXPromoClick(click); },
         R"(xp_click {"action":"closeAd","campaign_id":"c","creative_id":"cr","impression_uuid":"u","placement":"home","target_app_id":"app","trigger":null,"video_length":30,"watched":4})",
         R"(xp_click {"campaign_id":"c","creative_id":"cr","placement":"home","target_app_id":"app","impression_uuid":"u","action":"closeAd","video_length":30,"watched":4})"},
        {[] {
             AnalyticsWrapper::PostXPromoImpression({{"c", "u"}, "cr", "home", "start", "app"});
         },
         R"(xp_impression {"campaign_id":"c","creative_id":"cr","impression_uuid":"u","placement":"home","target_app_id":"app","trigger":"start"})",
         R"(xp_impression {"campaign_id":"c","creative_id":"cr","placement":"home","trigger":"start","target_app_id":"app","impression_uuid":"u"})"},
        {[] {
             // The call gives only the device id. The wrapper adds the type "gaid" itself.
             AnalyticsWrapper::PostXPromoComplete({{"c", "u"}, "from", "device"});
         },
         R"(xp_complete {"source_app_id":"from","campaign_id":"c","impression_uuid":"u","source_device_type":"gaid","source_device_id":"device"})",
         R"(xp_complete {"campaign_id":"c","impression_uuid":"u","source_app_id":"from","source_device_type":"gaid","source_device_id":"device"})"},
        {[] {
             // The struct has the time before the size, 12 and then 34, while the event has them
             // the other way round.
             AnalyticsWrapper::PostAssetLoaded({"levels", "bundle", "ok", 12, 34});
         },
         R"(asset_loaded {"name":"levels","type":"bundle","size":34,"time_ms":12,"result":"ok"})", nullptr},
        {[&] { AnalyticsWrapper::PostXPromoCampaign(campaign); },
         R"(xp_campaign {"campaign_id":"c","creative_id":"cr","impression_uuid":"u","placement":"home","target_app_id":"app","asset_loaded":"yes","control_group":true})",
         R"(xp_campaign {"campaign_id":"c","creative_id":"cr","placement":"home","asset_loaded":"yes","target_app_id":"app","impression_uuid":"u","control_group":"True"})"},
    };
    // Events of earlier rows stay in both channels, so only the newest one is compared.
    for (const Case& one : cases) {
        one.post();
        EXPECT_EQ(LastInPipeline(), one.pipeline);
        EXPECT_EQ(PlatformEvents().back(), one.platform ? one.platform : one.pipeline);
    }
}

TEST_F(MirrorTest, ChannelsHaveTheirOwnSamplingRules) {
    // The pipeline takes a sample below the limit of 25, so 24 passes and 25 doesn't. The platform
    // has its own rule for this event, which still lets 25 through and stops 26. The three values
    // therefore show both borders, and 25 is the one where the channels disagree.
    for (const auto& [sample, inPipeline, onPlatform] :
         {std::tuple{24, true, true}, {25, false, true}, {26, false, false}}) {
        Kill();
        // Comes after Kill(), so that calls made while shutting down are forgotten too and the
        // counts below start at 0.
        Simulation::ForgetCalls();
        Preferences::SetInt("AnalyticsPackage_UserSampleVal", sample);
        BeginBoth(R"({"SampledEvents":{"ad_request":25}})");
        AnalyticsWrapper::PostAdRequestedEvent("rv");
        EXPECT_EQ(LastInPipeline().starts_with("ad_request"), inPipeline);
        EXPECT_EQ(PlatformEvents().size(), onPlatform ? 1u : 0u);
        EXPECT_THAT(PlatformCalls(), Contains("user_property pkg_sample_value " + std::to_string(sample)));
        AnalyticsWrapper::PostConsentSrvRequest();  // the app platform's own limit is 10
        // The project settings don't list this event, so the pipeline takes it with all three
        // samples, while the number of platform events stays the same.
        EXPECT_EQ(LastInPipeline(), "consent_srv_req {}");
        EXPECT_EQ(PlatformEvents().size(), onPlatform ? 1u : 0u);
    }
}

TEST_F(MirrorTest, LongTextsAreShortenedForThePlatform) {
    BeginBoth();
    const std::string longest = std::string(98, 'x').append("\U0001F600");  // counts as two characters
    AnalyticsWrapper::PostAdRequestedEvent(longest);
    EXPECT_FALSE(log.Has("exceeds"));
    // Now there are 101 characters, and a cut after 100 would split the emoji in half. It is
    // dropped as a whole instead, which leaves "y" and 98 times "x", 99 characters in all.
    AnalyticsWrapper::PostAdRequestedEvent("y" + longest);
    EXPECT_TRUE(
        log.Has("AnalyticsWrapper: Event ad_request has parameter ad_unit value with a length of 101 which "
                "exceeds Firebase Limit of 100. Trimming value"));
    EXPECT_THAT(PlatformEvents(), ElementsAre("ad_request {\"ad_unit\":\"" + longest + "\"}",
                                              "ad_request {\"ad_unit\":\"y" + std::string(98, 'x') + "\"}"));
}

TEST_F(MirrorTest, SessionIsPostedAfterTheStartUpAndAfterChanges) {
    BeginBoth();
    // Before the end of the bootstrap, updates are only remembered. PostBootstrapEnd() then sends
    // them together in one session_data event.
    AnalyticsWrapper::UpdateConsentData(12, true);
    AnalyticsWrapper::UpdateSessionLanguageRegion("English", "GB");
    EXPECT_TRUE(PlatformEvents().empty());
    AnalyticsWrapper::PostBootstrapEnd("start", 1, "failed");
    EXPECT_EQ(LastInPipeline(),
              R"(session_data {"age":12,"consent":"Given","lang":"English","region_code":"GB","cmp":""})");
    // The age is already 12, so nothing is posted, and the next call adds no event either. Only
    // the changed consent does, and ElementsAre would fail on any further event.
    AnalyticsWrapper::UpdateSessionAge(12);
    AnalyticsWrapper::UpdateSessionAtt(3);
    AnalyticsWrapper::UpdateSessionGDPR(false);
    EXPECT_THAT(PlatformEvents(),
                ElementsAre(R"(bootstrap_end {"id":"start","total_time_ms":1,"error":"failed"})",
                            R"(session_data {"lang":"English","region_code":"GB","consent":"Given","age":12,"cmp":""})",
                            StartsWith(R"(session_data {"lang":"English","region_code":"GB","consent":"Refused")")));
}

TEST_F(MirrorTest, DeviceInfoIsSentOncePerChannel) {
    Device::Facts().Gpu = "Adreno (TM) 640";
    Device::Facts().ScreenDpi = 440.9f;
    Begin();
    AnalyticsWrapper::PostBootstrapStart("start", 1);
    EXPECT_THAT(Names(PendingEvents()), HasSubstr("device_info bootstrap_start"));
    // The pipeline has sent its device_info in the first start, but the platform hasn't. It must
    // still get its own, so the channels have to remember this separately.
    KillAndRestart();  // before the app platform has started
    FirebaseApplication::Init();
    // Both calls are made while the platform is still starting, so two waiting events must not
    // bring two device_info events with them.
    for (int start = 0; start < 2; ++start) AnalyticsWrapper::PostBootstrapStart("start", 1);
    Run(0.8);
    const auto events = PlatformEvents();
    EXPECT_THAT(events, ElementsAre(StartsWith("device_info "), StartsWith("bootstrap_start "),
                                    StartsWith("bootstrap_start ")));
    EXPECT_THAT(events[0], HasSubstr(R"("gpu":"adreno640")"));
    // The comma after 440 shows that 440.9 is cut to a whole number and not rounded up to 441.
    EXPECT_THAT(events[0], HasSubstr(R"("screen_ppi":440,)"));
    const std::string all = Names(PendingEvents());
    // The files still hold the events of the first start, so equal positions mean one device_info
    // over both starts.
    EXPECT_EQ(all.find("device_info"), all.rfind("device_info"));

    // A failing native call must not end the start of the game. The value stays empty, and the
    // error goes to the log and to the platform.
    EXPECT_EQ(RetrieveChipset([]() -> std::string { throw FormatException("odd"); }), std::nullopt);
    EXPECT_TRUE(log.Has("Native call failed, error message: odd"));
    EXPECT_THAT(PlatformCalls().back(), HasSubstr("Native call exception of type FormatException was thrown and "
                                                  "handled. Message: odd"));
}

TEST_F(MirrorTest, EventsOfLowerLayersAreForwarded) {
    StartAnalytics();
    Facebook().Init();
    Run(0.8);
    GameReports::UserProperty("bl_ab_segment", "SEGMENT_A");
    GameReports::GameEvent("notification_session_start", {{"notification_name", "daily_bonus"}});
    GameReports::SocialAppEvent("Tutorial Complete");
    // Other calls, such as those made at the start, are allowed in between. The Facebook event is
    // checked below as the very last call.
    EXPECT_THAT(PlatformCalls(),
                testing::IsSupersetOf({R"(user_property bl_ab_segment SEGMENT_A)",
                                       R"(event notification_session_start {"notification_name":"daily_bonus"})"}));
    EXPECT_EQ(kit::LastCall().ToJson(), R"({"service":"facebook","call":"app event","name":"Tutorial Complete"})");
}

TEST_F(MirrorTest, PropertiesAndEventsReachTheirChannels) {
    using Type = eAnalyticsEventReportingType;
    BeginBoth();
    AnalyticsWrapper::UpdateUserBackendID("b1");
    // The type selects the channel. This property must be missing from the event's `common` map
    // below, while `language`, which is for the pipeline only, has to appear there.
    CustomAnalyticsEvent::SetUserProperty("platform", "Android", Type::Firebase);
    CustomAnalyticsEvent::SetUserProperty("max_level", "7", Type::Both);
    CustomAnalyticsEvent::SetUserProperty("language", "en", Type::Quvo);
    CustomAnalyticsEvent::LogEvent("hidden", {{"a", 1}}, Type::Quvo);
    // The platform gets only the numbers and the text. The flag, the null and the map are left
    // out, so a flag has to be turned into text before logging if the platform needs it.
    CustomAnalyticsEvent::LogEvent(
        "shown", {{"a", 1}, {"b", 0.5f}, {"c", "d"}, {"flag", true}, {"none", nullptr}, {"map", ItemMap()}},
        Type::Both);
    EXPECT_THAT(PlatformCalls(),
                testing::IsSupersetOf({"user_property backend_id b1", "crash_user_id b1",
                                       "user_property platform Android", "user_property max_level 7"}));
    EXPECT_THAT(PlatformEvents(), ElementsAre(R"(shown {"a":1,"b":0.5,"c":"d"})"));
    // Properties aren't events, so one more event is needed to see them. They travel in its
    // `common` map, and the backend id in `core`.
    AnalyticsWrapper::PostGameData("f", "s");
    const Value event = PendingEvents().back();
    EXPECT_EQ(WriteJson(Find(event, "common")), R"({"max_level":"7","language":"en"})");
    EXPECT_EQ(Find(event, "core", "backend_id"), Value("b1"));
}
