/*
 * Follows cross-promotion campaigns from the server's JSON to the choice of a campaign, its popup,
 * the store link and the result of an ad. A local server supplies the replies, pictures and
 * videos. Fetch stores a reply and waits for the update; Choose then asks which campaign is next,
 * and Show also records an impression, which changes later choices. The manager is a single shared
 * instance, so each test begins with Init, which later also plays the part of a restart: it drops
 * the campaigns but not the impressions. BackfillTest shows the same campaigns in place of ads.
 */
#include <atomic>
#include <gmock/gmock.h>

#include "engine/core/Content.h"
#include "engine/core/Finally.h"
#include "engine/data/Files.h"
#include "engine/device/AppLinks.h"
#include "engine/device/Input.h"
#include "engine/draw/ImageFile.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/sound/SoundBase.h"
#include "privacy_growth/campaigns/CrossPromoLinks.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "sdk/AttributionSdk.h"
#include "sdk/Browser.h"
#include "store/ads/providers/BackfillAdManagerProvider.h"
#include "tests/kit/LastCall.h"
#include "tests/kit/LocalServer.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/Synchronized.h"

namespace brisklane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// --- parsing

TEST(CampaignRecords, JsonMatchesTheServersFormat) {
    // Members without a value are written as null and not left out.
    EXPECT_EQ(ToJson(GetCampaignsRequest()), R"({"test":false,"language":null,"metrics":null})");
    EXPECT_EQ(ToJson(GetCampaignsRequest{true, "de", {{{"age", "30"}}}}),
              R"({"test":true,"language":"de","metrics":{"age":"30"}})");
    // The interval counts nanoseconds: 5,000,000 / 1,000,000 = 5 milliseconds. The shorter number
    // is calculated from it while writing.
    EXPECT_EQ(ToJson(CappingData{3, 5'000'000}), R"({"IntervalInMilliseconds":5,"count":3,"interval":5000000})");
    EXPECT_EQ(ToJson(DeepLinkData{"i", "s"}),
              R"({"impression_id":"i","source_game":"s","campaign_id":null,"vendor_id":null})");
    const UtcTime second(std::chrono::sys_days(std::chrono::year(2026) / 3 / 1));
    // A whole second is written without a fraction, and half a second with seven digits.
    const std::vector<CapImpression> shown{
        {"a", {second, engine::DateTime::Zone::Utc}},
        {"b", {second + std::chrono::milliseconds(500), engine::DateTime::Zone::Utc}}};
    EXPECT_EQ(ToJson(shown), R"([{"campaignId":"a","date":"2026-03-01T00:00:00Z"},)"
                             R"({"campaignId":"b","date":"2026-03-01T00:00:00.5000000Z"}])");
}

TEST(CampaignRecords, MissingAndUnknownMembersAreAccepted) {
    // The 9 in the text is ignored, because the milliseconds are calculated from the interval:
    // 1,999,999 / 1,000,000 is rounded down to 1.
    const auto cap = FromJson<CappingData>(R"({"IntervalInMilliseconds":9,"count":3,"interval":1999999,"more":[{}]})");
    EXPECT_EQ(cap, (CappingData{3, 1'999'999}));
    EXPECT_EQ(cap.IntervalInMilliseconds(), 1);
    EXPECT_FALSE(FromJson<GetCampaignsResponse>("{}").Campaigns);
    // The id inside the unknown member must not overwrite the campaign's own, and null counts as
    // missing.
    const auto campaign = FromJson<Campaign>(R"({"id":"a","extra":{"id":"b"},"impressionCap":null,"popuploc":7})");
    EXPECT_EQ(campaign.Id, "a");
    EXPECT_FALSE(campaign.Creative);
}

TEST(CampaignLinks, ImpressionSurvivesTheLink) {
    // The characters & and = separate parameters in a link and ä is not ASCII, so this data
    // survives only if it is escaped.
    const DeepLinkData data{"i&=", "game", "c", "ä"};
    const std::string link = EmbedDeeplinkData("https://store/app?id=7&_p=x", data);
    // The link already has a value x in this parameter. It is kept as a key with an empty text
    // beside the new data, and the other parameter stays as it was.
    EXPECT_THAT(link, StartsWith("https://store/app?id=7&_p=%7B%22x%22%3A%22%22%2C%22quvo_xp_popup%22%3A"));
    EXPECT_EQ(TryGetXPDataFromDeepLinkUrl(link), data);
    EXPECT_EQ(TryGetXPDataFromDeepLinkUrl(EmbedDeeplinkData("https://store", data)), data);
    // Embedding the same data again replaces it, so the link does not grow.
    EXPECT_EQ(EmbedDeeplinkData(link, data), link);
    // Covers a missing parameter, one without a value, JSON that is no object, an empty object,
    // broken JSON on the outer and on the inner level, and a malformed query. Each must give no
    // data instead of an exception.
    for (const char* other : {"", "app://x", "app://x?_p", "app://x?_p=7", "app://x?_p=%7B%7D", "app://x?_p=%7B",
                              "app://x?_p=%7B%22quvo_xp_popup%22%3A%22%7B%22%7D", "a?b?c=%&=&&"})
        EXPECT_FALSE(TryGetXPDataFromDeepLinkUrl(other)) << other;
}

// --- fetching and choosing

struct Tokens : IAuthIdentityTokenProvider {
    int refreshes = 0;
    Task<AuthIdentityToken> Give() const {
        return FinishedTask(AuthIdentityToken{"token" + std::to_string(refreshes), Clock::UtcNow() + ToTicks(60)});
    }
    Task<AuthIdentityToken> ProvideIdentityToken(std::stop_token) override { return Give(); }
    Task<AuthIdentityToken> RefreshIdentityToken(std::stop_token) override {
        ++refreshes;
        return Give();
    }
};

class CampaignsTest : public kit::PlayerTest {
protected:
    // The server returns this one picture for every address that ends with .png.
    CampaignsTest() { WritePng(Pixels(8, 4), data.folder / "picture.png"); }

    // Describes a campaign as in the server's reply. `more` contains additional members.
    std::string Describe(const std::string& id, const std::string& placement, const std::string& more = {}) const {
        return R"({"id":")" + id + R"(","placement":")" + placement + R"(","endDate":"2026-04-01T00:00:00Z",)" +
               R"("creative":{"id":"c","source":")" + server.Address() + "/" + id +
               R"(.png","actionLink":"https://store/)" + id + R"(","popuploc":{"title":"Title"}})" + more + "}";
    }
    void Fetch(const std::vector<std::string>& campaigns, const std::string& caps = "null") {
        std::string reply = R"({"globalConf":)" + caps + R"(,"campaigns":[)";
        // A comma is needed before each campaign but the first, which is recognized by the bracket
        // that opens the list.
        for (const std::string& campaign : campaigns) reply += (reply.ends_with('[') ? "" : ",") + campaign;
        answer.Set(reply + "]}");
        // Finish also passes on the exception of a failed update, on which the tests of broken
        // replies rely.
        Finish(Update());
    }
    // Returns the running task, so that a test can do something else before the reply is handled.
    Task<> Update() { return manager.UpdateCampaigns(tokens, server.Address(), "en"); }
    std::string Choose(const std::string& placement = "SessionStart") {
        // Choosing alone records no impression, so repeated calls give the same campaign.
        const auto campaign = manager.GetActiveCampaign(placement);
        return campaign ? campaign->Id : "";
    }
    // Selects a campaign and shows it.
    std::string Show(const std::string& placement = "SessionStart") {
        const auto campaign = manager.GetActiveCampaign(placement);
        if (!campaign) return "";
        manager.OnCrossPromoImpression(GetCrossPromoData(*campaign).ImpressionData);
        return campaign->Id;
    }

    // The reply and the status are read by the server's handler while the test changes them, so
    // both are protected. They are declared before the server in order to outlive it.
    kit::Synchronized<std::string> answer;
    std::atomic<int> status = 200;
    kit::LocalServer server{[this](const kit::LocalServer::Request& request) -> kit::LocalServer::Response {
        // Media are served whatever the status says; the status and the text apply to the other
        // requests.
        if (request.Target.ends_with(".ogv")) return {.Body = *Content::Read("videos/kites.ogv")};
        if (request.Target.ends_with(".png")) return {.Body = *ReadFile(data.folder / "picture.png")};
        return {status, answer.Get()};
    }};
    const std::shared_ptr<Tokens> tokens = std::make_shared<Tokens>();
    // Calls Init before giving out the reference, so that no test sees the campaigns of the one
    // before.
    CrossPromoManager& manager = [this]() -> CrossPromoManager& {
        CrossPromoManager::Instance().Init({});
        return CrossPromoManager::Instance();
    }();
};

TEST_F(CampaignsTest, AllCampaignsAreShownBeforeAnyRepeats) {
    // The lower number comes first: a has priority 1 and wins although b is listed before it.
    Fetch({Describe("b", "SessionStart", R"(,"priority":2)"), Describe("a", "SessionStart", R"(,"priority":1)")});
    EXPECT_EQ(Choose(), "a");
    EXPECT_EQ(Choose(), "a");
    std::string shown;
    for (int time = 0; time < 5; ++time) shown += Show();
    // After a the unseen b is next; when both have been shown, the order starts again.
    EXPECT_EQ(shown, "ababa");
}

TEST_F(CampaignsTest, UnsuitableCampaignsAreNotShown) {
    const auto impression = [](int count) {
        // The interval is 86,400 seconds in nanoseconds, which is one day.
        return R"(,"impressionCap":{"count":)" + std::to_string(count) + R"(,"interval":86400000000000})";
    };
    // Appended after the date from Describe, so the object has this member twice and the later one
    // must count.
    const std::string ended = R"(,"endDate":"2026-02-01T00:00:00Z")";
    // An exclusion works across placements, but one by a campaign that has ended must not: twice
    // stays available.
    Fetch({Describe("excluder", "HomeIcon", R"(,"excludedCampaigns":["excluded"])"), Describe("excluded", "Excluded"),
           Describe("ended", "Ended", R"(,"excludedCampaigns":["twice"])" + ended),
           Describe("control", "Control", R"(,"inControlGroup":true)"), Describe("twice", "Twice", impression(2)),
           R"({"id":"bare","placement":"Bare","endDate":"2026-04-01T00:00:00Z"})",
           R"({"id":"file","placement":"File","endDate":"2026-04-01T00:00:00Z","creative":{"source":"/etc/passwd"}})"});
    // The last two have no creative and a path on the player's disk; a campaign from the server
    // may not display local files.
    for (const char* placement : {"Excluded", "Ended", "Control", "Bare", "File"}) EXPECT_EQ(Choose(placement), "");
    // The third call finds the cap of 2 reached and adds nothing to the text.
    EXPECT_EQ(Show("Twice") + Show("Twice") + Show("Twice"), "twicetwice");
    // One hour more than the interval, so both impressions have expired.
    Clock::SimulateSleep(std::chrono::hours(25));
    EXPECT_EQ(Choose("Twice"), "twice");

    Clock::MoveWallClock(std::chrono::days(9));
    EXPECT_EQ(Show("Twice") + Show("Twice"), "twicetwice");
    // The last two impressions now lie in the future. They must not count, or a corrected clock
    // would block the campaign for days.
    Clock::MoveWallClock(-std::chrono::days(9));
    EXPECT_EQ(Choose("Twice"), "twice");
}

TEST_F(CampaignsTest, CapsSurviveARestart) {
    // This cap belongs to the whole reply and not to a single campaign.
    const std::string caps = R"({"impressionCap":{"count":2,"interval":0}})";
    Fetch({Describe("a", "SessionStart")}, caps);
    Show();
    manager.Init({});
    EXPECT_EQ(Choose(), "");  // there are no campaigns before the first update
    Fetch({Describe("a", "SessionStart")}, caps);
    // One impression from before the restart and this one reach the cap of 2.
    EXPECT_EQ(Show(), "a");
    EXPECT_EQ(Choose(), "");
    // Impressions of campaigns that are no longer running don't count.
    Fetch({Describe("b", "SessionStart")}, caps);
    EXPECT_EQ(Choose(), "b");
}

TEST_F(CampaignsTest, FailedUpdateKeepsTheOldCampaigns) {
    Fetch({Describe("a", "SessionStart")});
    status = 500;
    EXPECT_THROW(Finish(Update()), HttpException);
    status = 200;
    // The reply arrives properly, but the id is a number where a text is required, so it can't be
    // read.
    answer.Set(R"({"campaigns":[{"id":7}]})");
    EXPECT_THROW(Finish(Update()), JsonError);
    // Neither failure may clear the list that was fetched first.
    EXPECT_EQ(Choose(), "a");

    status = 401;
    EXPECT_THROW(Finish(Update()), HttpException);
    // A refused token is refreshed once and the request repeated with token1. When that is refused
    // too, the update fails instead of trying forever.
    EXPECT_EQ(tokens->refreshes, 1);
    EXPECT_EQ(server.Requests().back().Headers.at("authorization"), "Bearer token1");
}

TEST_F(CampaignsTest, RepliesToAReplacedServiceChangeNothing) {
    Fetch({Describe("old", "SessionStart"), Describe("next", "SessionStart")});
    Show();
    manager.GetActiveCampaign("SessionStart");  // also starts to download the next campaign's image
    // Left unfinished on purpose: its reply would belong to the service that Init replaces below.
    const Task<> late = Update();
    const auto requester = std::make_shared<HttpRequester>(Log());
    const auto given = FromJson<GetCampaignsResponse>(R"({"campaigns":[)" + Describe("given", "HomeIcon") + "]}");
    // The new service starts with a given list, so it needs no update to offer a campaign.
    manager.Init({}, requester, DefaultCampaignService::WithCampaigns({}, requester, MediaCachingPolicy::None, given));
    int received = 0;
    // Both events are counted, because the old download may report neither success nor failure to
    // the new listeners.
    manager.CreativeCached.Add([&](const std::string&, std::int64_t, std::chrono::milliseconds) { ++received; });
    manager.CreativeCacheFailed.Add([&](const std::string&, const std::string&, const std::string&) { ++received; });
    // The waiting caller must learn that its update was cancelled and not wait forever.
    EXPECT_THROW(Finish(late), TaskCanceledException);
    Run(1);
    EXPECT_EQ(received, 0);
    EXPECT_EQ(Choose(), "");
    EXPECT_EQ(Choose("HomeIcon"), "given");
}

TEST_F(CampaignsTest, DamagedListOfImpressionsIsDeleted) {
    // Both stored files break off in the middle of their JSON, as after an interrupted write.
    ReplaceFile(data.folder / "crosspromo_cache" / "displayed_campaigns.json", "[\"a");
    ReplaceFile(data.folder / "crosspromo" / "cross-promo-campaigns.dmp", "[{");
    // The first update reports the damage. The next one succeeds without help, so the damage can't
    // block the campaigns for good.
    EXPECT_THROW(Fetch({Describe("a", "SessionStart")}), JsonError);
    Fetch({Describe("a", "SessionStart")});
    EXPECT_EQ(Show() + Show(), "aa");
}

TEST_F(CampaignsTest, NextImageIsDownloadedInAdvance) {
    Fetch({Describe("a", "SessionStart"), Describe("b", "SessionStart")});
    // Asking for a campaign is enough to start the download.
    Choose();
    const auto local = [this] {
        // This policy accepts a campaign only if its image is already on the disk.
        return manager.GetActiveCampaign("SessionStart", CampaignSelectionPolicy::LocalMedia);
    };
    // The download has just begun, so nothing is ready; Await then repeats the question until a
    // campaign is.
    EXPECT_FALSE(local());
    EXPECT_TRUE(Await([&] { return local().has_value(); }));
    EXPECT_THAT(manager.GetCachedCreativeContentSource(*local()),
                StartsWith((data.folder / "crosspromo_cache").string()));
}

// --- showing

class CampaignPopupTest : public CampaignsTest {
protected:
    CampaignPopupTest() {
        // Makes a listener that records a name. The name is copied into it, as the listener is
        // called long after note has returned.
        const auto note = [this](const char* name) { return [this, name] { received.push_back(name); }; };
        manager.OnXPromoOpen.Add(note("open"));
        manager.OnXPromoSuccess.Add(note("success"));
        manager.OnXPromoClosed.Add(note("closed"));
        manager.OnXPClick.Add([this](const Impression&) { received.push_back("click"); });
    }
    // The argument includes inactive objects, because the tests also examine the popup after it
    // has been closed.
    CrossPromoPresenter& Popup() { return *Scenes::FindFirst<CrossPromoPresenter>(true); }
    std::vector<std::string> received;
};

TEST_F(CampaignPopupTest, PopupOpensTheStoreAndClosesWithTheBackKey) {
    Fetch({Describe("a", "SessionStart")});
    ASSERT_TRUE(Campaigns::Get().Find("SessionStart"));
    Campaigns::Get().Open("SessionStart");
    EXPECT_TRUE(Await([this] { return Popup().imageRenderer->display->IsEnabled(); }));
    EXPECT_EQ(Popup().titleText->text, "Title");
    EXPECT_TRUE(manager.IsXPromoVisible);

    Popup().OnActionButtonClicked();
    // Opening the store is a call to the browser, so the link is taken from the last recorded
    // call.
    const std::string link = *kit::LastCall().arguments.Find("address")->As<std::string>();
    EXPECT_THAT(link, StartsWith("https://store/a?_p="));
    // The campaign's id must travel in the link, so that the advertised game can tell where the
    // player came from.
    EXPECT_EQ(TryGetXPDataFromDeepLinkUrl(link)->CampaignId, "a");

    Input::PressKey(Key::Back);
    RunFrame();
    EXPECT_FALSE(manager.IsXPromoVisible);
    // The order matters: the click is reported while the popup is still open.
    EXPECT_THAT(received, ElementsAre("open", "click", "closed"));
}

TEST_F(CampaignPopupTest, IgnoresTapsOnTheScreenBelow) {
    manager.OpenPopup(Media{}, {});
    RunFrame();
    auto& close = *Popup().Object().Find("Frame/Close")->Get<Button>();
    // A tap right after opening was probably meant for the screen below, so the button ignores it;
    // a second later it works.
    close.Click();
    EXPECT_TRUE(manager.IsXPromoVisible);
    Run(1);
    close.Click();
    EXPECT_FALSE(manager.IsXPromoVisible);
}

TEST_F(CampaignPopupTest, PlayerFromAnotherGameIsReportedOnce) {
    int came = 0;
    manager.OnXPComplete.Add([&](const Impression& impression) { came += impression.CampaignId == "c"; });
    // The listener was added before this and must still be called afterwards.
    manager.Init({});  // the game has restarted
    AppLinks::Instance().opened("app://home");
    // The link before this one carries no campaign data and must not be counted.
    AppLinks::Instance().opened(EmbedDeeplinkData("app://home", {.CampaignId = "c"}));
    EXPECT_EQ(came, 1);
}

TEST_F(CampaignPopupTest, OriginFoundAfterTheStartIsReported) {
    std::string from;
    manager.OnXPComplete.Add([&](const Impression& impression) { from = impression.SourceAppId; });
    // The origin is wrapped three times: a JSON object with a text that is JSON again, whose
    // member is once more JSON in a text. The reply must be set before the start, which requests
    // it.
    Simulation::SetReply("attribution", R"({"_p":"{\"quvo_xp_popup\":\"{\\\"source_game\\\":\\\"other\\\"}\"}"})");
    AttributionSdk::Instance().Start({});
    // The origin arrives some time after the start and must be reported even then.
    Run(5);
    EXPECT_EQ(from, "other");
}

TEST_F(CampaignPopupTest, PopupShowsMediaFromAnywhere) {
    using enum Media::Place;
    const std::string picture = (data.folder / "picture.png").string();
    const std::string video = *Content::Read("videos/kites.ogv");
    // The game's content, with an image that can be found by its key
    const std::filesystem::path content = data.folder / "content";
    ReplaceFile(content / "remote/poster.png", *ReadFile(picture));
    // Links the rest of the real content into a temporary folder, so that one picture can be added
    // without touching the original.
    for (const auto& entry : std::filesystem::directory_iterator(Content::Root()))
        if (entry.path().filename() != "remote")
            std::filesystem::create_symlink(entry.path(), content / entry.path().filename());
    // Created before the root is changed, so the normal content returns even if the test ends
    // early.
    const Finally back([] { Content::SetRoot(); });
    Content::SetRoot(content);
    struct Case {
        Media media;
        std::string error;
    };
    // An empty error means that the picture or video must appear. The other cases break off at
    // different steps: no address, no connection, a wrong format, an unknown key and a file that
    // is no video.
    for (const auto& [media, error] : {
             Case{{false, Address, picture}, ""},
             Case{{false, Address, server.Address() + "/a.png"}, ""},
             Case{{false, Memory, *ReadFile(picture)}, ""},
             Case{{false, Content, "poster"}, ""},
             Case{{true, Memory, video}, ""},
             Case{{false, Address, ""}, "Both texture and url members are null, can't prepare the player."},
             Case{{false, Address, kit::LocalServer::ClosedAddress()}, "Failed texture download: "},
             Case{{false, Address, server.Address() + "/a.ogv"},
                  "Downloaded content could not be loaded into a texture"},
             Case{{false, Content, "nothing"}, "Addressable load exception: No content has the key"},
             Case{{true, Memory, *ReadFile(picture)}, "not an Ogg Theora video"},
         }) {
        // Names the failing case. The text is shortened because it may hold a whole file.
        SCOPED_TRACE(media.what.substr(0, 60));
        manager.OpenPopup(media, {});
        // Ends with either an image or an error, so a failing case is not waited for in vain.
        EXPECT_TRUE(
            Await([&] { return Popup().imageRenderer->display->IsEnabled() || !Popup().errorText->text.empty(); }));
        EXPECT_THAT(Popup().errorText->text, StartsWith(error));
        // Every text starts with an empty one, so the line above can't detect an unexpected error;
        // this comparison does.
        EXPECT_EQ(Popup().errorText->text.empty(), error.empty());
        Popup().OnCloseButtonClicked();
    }
}

TEST_F(CampaignPopupTest, LateImageIsNotShown) {
    const auto isShown = [this] { return Popup().imageRenderer->display->IsEnabled(); };
    const auto request = [this] { manager.OpenPopup(Media{.what = server.Address() + "/late.png"}, {}); };
    waitsForOutsideWork = true;

    request();
    std::string errors;
    Popup().imageRenderer->OnError.Add([&errors](const std::string& error) { errors += error; });
    Popup().OnCloseButtonClicked();
    // Closing cancels the download at once, and listeners of the renderer are told.
    EXPECT_EQ(errors, "Texture download was canceled.");
    EXPECT_EQ(Popup().errorText->text, "") << "the player has closed the popup";
    Run(1);
    EXPECT_FALSE(isShown());

    request();
    // The second request replaces the first, whose picture is still on its way. The late picture
    // must neither appear nor remove the error of the second.
    manager.OpenPopup(Media{.place = Media::Place::Memory, .what = "no picture"}, {});
    Run(1);
    EXPECT_FALSE(isShown());
    EXPECT_THAT(Popup().errorText->text, StartsWith("Downloaded content"));

    request();
    // Now the download outlives the popup itself, so its end must not touch the destroyed object
    // or bring it back.
    manager.Init({});  // destroys the popup
    Run(1);
    EXPECT_FALSE(Scenes::FindFirst<CrossPromoPresenter>(true));
}

TEST_F(CampaignPopupTest, ViewIsReportedToTheAttributionAddress) {
    CrossPromoData shown;
    // The third reward has a name that the game doesn't know. It is skipped, which leaves two
    // rows.
    shown.Rewards = {{"Coin", 50}, {"Shovel", 2}, {"Unheard of", 1}};
    shown.ViewAttributionURL = server.Address() + "/viewed?by=7";
    manager.OpenPopup(Media{}, shown);
    EXPECT_TRUE(Await([this] { return !server.Requests().empty(); }));
    EXPECT_EQ(server.Requests()[0].Target, "/viewed?by=7");
    EXPECT_EQ(Popup().rewards->ChildCount(), 2);
    Popup().OnCloseButtonClicked();

    received.clear();
    Popup().Object().SetActive(true);
    // Shows the popup directly and not through the manager, so no events are expected and the view
    // is not reported a second time.
    Popup().Present(Media{}, shown, nullptr, PresentationType::CrossPromo);
    Popup().OnCloseButtonClicked();
    Run(1);
    EXPECT_THAT(received, IsEmpty());
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(CampaignPopupTest, VideoRepeatsWithItsSound) {
    int ends = 0;
    const Media video{.isVideo = true, .place = Media::Place::Memory, .what = *Content::Read("videos/kites.ogv")};
    // The second round is silent, but the sound must still advance with the video.
    for (const float volume : {1.0f, 0.0f}) {
        SoundBase::SetVolume(volume);
        manager.OpenPopup(video, {});
        const AudioSource& sound = *Popup().videoRenderer->sound;
        EXPECT_EQ(sound.Volume(), volume);
        // Added in the first round only. The popup is used again, so a second listener would count
        // the later end twice.
        if (ends == 0) Popup().OnReachedPlayEnd.Add([&ends] { ++ends; });
        Run(9);
        EXPECT_TRUE(Popup().IsCurrentRenderPlaying());
        // The video lasts 8 seconds; after 9 it has started again and is 1 second in.
        EXPECT_NEAR(static_cast<double>(sound.Position()) / AudioClip::framesPerSecond, 1, 0.1);
        Popup().TryPauseRenderer();
        Run(9);
        EXPECT_FALSE(sound.IsPlaying());
        Popup().TryPlayRenderer();
        // The 9 seconds of the pause must not count, so playing continues from the same position.
        EXPECT_NEAR(static_cast<double>(sound.Position()) / AudioClip::framesPerSecond, 1, 0.1);
        Popup().OnCloseButtonClicked();
        EXPECT_FALSE(sound.IsPlaying());
    }
    EXPECT_EQ(ends, 2);

    Popup().videoRenderer->autoPlay = false;
    manager.OpenPopup(video, {});
    Run(2);
    // Getting the focus back may resume a video but must not start one that waits for the player.
    World::SendFocused(true);
    EXPECT_FALSE(Popup().IsCurrentRenderPlaying());
    Popup().TryPlayRenderer();
    EXPECT_TRUE(Popup().IsCurrentRenderPlaying());
    Popup().OnCloseButtonClicked();
}

// Simulates the server with which the game checks its connection.
struct ConnectionCheckServer : IHttpRequester {
    int status = 200;
    Task<HttpResponse> Request(HttpRequest, std::stop_token) override {
        return FinishedTask(HttpResponse{.Status = status});
    }
};

// Requests ads from the provider that fills them with campaigns. The popup and the recorded events
// come from the base class.
class BackfillTest : public CampaignPopupTest {
protected:
    // Requests an ad and returns the id in the reply, which must arrive immediately. `std::nullopt` if there is no
    // campaign.
    std::optional<int> Find(AdUnitTypes unit) {
        std::optional<AdResponse> answer;
        AdRequest request;
        request.ResponseCallback = [&answer](const AdResponse& response) { answer = response; };
        provider.RequestAd(unit, request);
        // If the callback has not run by now, value throws and the test fails instead of mistaking
        // silence for a refusal.
        return answer.value().Status == ResponseStatus::Success ? std::optional(answer->Id) : std::nullopt;
    }

    // Declared before the provider that receives its address, so it is destroyed after it.
    AdEvents events;
    BackfillAdManagerProvider provider{Log(), &events};
};

TEST_F(BackfillTest, CampaignReplacesAnAd) {
    const auto checkServer = std::make_shared<ConnectionCheckServer>();
    NetworkConnectionListener& listener = NetworkConnectionListener::Instance();
    listener.Start(checkServer, std::make_shared<NCListenerSettings>());
    Fetch({Describe("a", "backfill_int"), Describe("12", "backfill_rv"), Describe("c", "SessionStart")});
    // An ad's id is a number. The campaign a has none and gives -1, while 12 is used as it is.
    for (const auto& [unit, placement, id] : {std::tuple(AdUnitTypes::interstitial, "backfill_int.Place", -1),
                                              std::tuple(AdUnitTypes::rewarded_video, "backfill_rv.Place", 12)}) {
        std::string reported;
        manager.OnXPImpression.Add([&](const Impression& impression) { reported = impression.Placement; });
        EXPECT_EQ(Find(unit), id);
        const std::unique_ptr<AbstractAd> ad = provider.CreateAd(unit, "Place");
        const Task<AdResult> showing = ad->Play();
        // The hub's own campaign must not replace this one.
        EXPECT_TRUE(Campaigns::Get().Find("SessionStart"));
        // The ad is already on the screen. If this call replaced it, the placement reported below
        // would be that of the hub.
        Campaigns::Get().Open("SessionStart");
        EXPECT_EQ(reported, placement);
        // The listener refers to a variable of this round, so it has to go before the round ends.
        manager.OnXPImpression.Clear();
        EXPECT_FALSE(showing.IsDone());
        Popup().OnCloseButtonClicked();
        EXPECT_EQ(Finish(showing), AdResult::Watched);
    }
    // The first pair belongs to the interstitial; only the rewarded ad reports success, and does
    // so before it closes.
    EXPECT_THAT(received, ElementsAre("open", "closed", "open", "success", "closed"));
    // The image should be built in, but is missing.
    Fetch({R"({"id":"1","placement":"backfill_rv","endDate":"2026-04-01T00:00:00Z",)"
           R"("creative":{"source":"lost.png","sourceEmbedded":true}})"});
    EXPECT_EQ(Find(AdUnitTypes::rewarded_video), std::nullopt);
    checkServer->status = 503;
    Finish(listener.ScheduleInternetConnectionCheck());
    EXPECT_EQ(Find(AdUnitTypes::interstitial), std::nullopt);
}

TEST_F(BackfillTest, AdEndsIfItsImageIsMissing) {
    for (const AdUnitTypes unit : {AdUnitTypes::interstitial, AdUnitTypes::rewarded_video}) {
        std::string campaign = Describe("a", unit == AdUnitTypes::interstitial ? "backfill_int" : "backfill_rv");
        // The handler answers this address with the campaign list, which can't be loaded as an
        // image.
        campaign.replace(campaign.find(".png"), 4, ".jpg");  // the server has no such file
        Fetch({campaign});
        const std::unique_ptr<AbstractAd> ad = provider.CreateAd(unit, "Place");
        // Play must finish although nobody can close the popup, or the game would wait for the ad
        // forever.
        EXPECT_EQ(Finish(ad->Play()), AdResult::Failed);
        EXPECT_FALSE(manager.IsXPromoVisible);
    }
}

TEST_F(BackfillTest, VideoPaysOnlyIfItWasWatchedToTheEnd) {
    std::string video = Describe("a", "backfill_rv");
    video.replace(video.find(".png"), 4, ".ogv");
    Fetch({video});
    // Kept outside the function because the ad must live until its task has finished; the next
    // show replaces it.
    std::unique_ptr<AbstractAd> ad;
    const auto show = [&] {
        ad = provider.CreateAd(AdUnitTypes::rewarded_video, "Place");
        return ad->Play();
    };
    const auto pressBack = [this] {
        Input::PressKey(Key::Back);
        RunFrame();
        // The key has to be released, so that the next call counts as a new press.
        Input::ReleaseKey(Key::Back);
        RunFrame();
    };
    // The button and the back key must behave alike, both for closing and for leaving the warning.
    for (const bool byKey : {false, true}) {
        const auto close = [&] { byKey ? pressBack() : Popup().OnCloseButtonClicked(); };
        Task<AdResult> showing = show();
        // Closing too early opens a warning instead, since the player would lose the reward.
        close();
        EXPECT_TRUE(Popup().panelWarningPopup->IsActive());  // also while the video is loading
        byKey ? pressBack() : Popup().OnResumeVideoButtonClicked();
        EXPECT_FALSE(Popup().panelWarningPopup->IsActive());
        EXPECT_TRUE(Await([this] { return Popup().IsCurrentRenderPlaying(); }));
        Run(2);
        // 2 of the 8 seconds have been played, so 6 remain.
        EXPECT_EQ(Popup().durationText->text, "6");
        close();
        Run(10);
        // The video stands still behind the warning, so waiting there does not bring the reward
        // nearer.
        EXPECT_EQ(Popup().durationText->text, "6");
        Popup().OnCloseVideoButtonClicked();
        EXPECT_EQ(Finish(showing), AdResult::Closed);

        showing = show();
        EXPECT_TRUE(Await([this] { return Popup().IsCurrentRenderPlaying(); }));
        // Reaches the end of the video, after which closing needs no warning and pays.
        Run(8);
        close();
        EXPECT_EQ(Finish(showing), AdResult::Watched);
    }
}

}  // namespace
}  // namespace brisklane
