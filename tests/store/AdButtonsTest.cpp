/*
 * Checks that buttons offering an ad recover from trouble and pay out. Each entry of the button
 * table is combined with each Trouble: the fixture prepares the player and the ads, Enter opens
 * the button's screen, the test ends or plays through the trouble, and then the button must be
 * offered, pressed and rewarded. The table's functions hide the differences between home and level
 * screens, so one test body serves them all.
 */
#include "board/LevelManager.h"
#include "board/level_flow/Continues.h"
#include "engine/data/Files.h"
#include "engine/draw/Display.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "foundation/network/NetworkConnectionListener.h"
#include "game/MetaIngameDataBridge.h"
#include "game/dialogs/TextFeedbackManager.h"
#include "game/lives/LivesManager.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/level_complete/LevelRewardPopup.h"
#include "meta_shell/rewards/GenericRewardPopup.h"
#include "privacy_growth/campaigns/CrossPromoManager.h"
#include "progression/LiveEvents.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/BattlePassPopup.h"
#include "sdk/AdView.h"
#include "sdk/Simulation.h"
#include "sdk/SystemDialog.h"
#include "store/ads/AdsManager.h"
#include "store/ads/test_suite/AdStartOptions.h"
#include "tests/board/LevelTest.h"
#include "tests/kit/LocalServer.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

int Coins() { return Player().CoinsCount; }
// Returns null if no popup is open or the path is not found, so it can be asked repeatedly while a
// popup is still appearing.
SceneObject* OnPopup(std::string_view path) {
    const BasePopup* top = PopupManager::Instance()->TopPopup();
    return top ? top->Object().Find(path) : nullptr;
}

struct Tested {
    const char* name;
    std::function<void()> open;  // opens the button's screen
    std::function<SceneObject*()> find;
    std::function<int()> owned;  // the amount that the ad's reward increases
    bool isInLevel = false;
    // True if the button only appears if an ad is ready when the screen opens.
    bool isOfferedAtOnce = false;
};

// The table is built before any test runs, so it holds functions that look up objects later
// instead of the objects themselves. Where a reward is no number, a flag serves as the amount: for
// Tickets it goes from 0 to 1.
const Tested buttons[] = {
    {"FreeCoins", [] {}, [] { return HomeScreen::Instance()->content->Object().Find("RightIcons/Steady/FreeCoins"); },
     Coins},
    {"DoubledGift",
     [] {
         // The gift of 50 is granted while the popup opens, before the test reads the balance, to
         // keep it apart from the bonus of 20 for the ad.
         GenericRewardPopup::Open({.reward = GrantReward({.CoinReward = 50}),
                                   .title = "Yes!",
                                   .bonus = {{.CoinReward = 20}, AdPlacement::RewardDoubler1}});
     },
     [] { return OnPopup("WatchAd"); }, Coins, false, true},
    {"Life", [] { LivesRefillPopup::Open(); }, [] { return OnPopup("Frame/Buttons/Watch"); },
     [] { return Lives().LivesCount(); }},
    {"FreeBooster", [] { LevelGoalsPopup::Open(LevelDifficulty::EASY); }, [] { return OnPopup("Frame/FreeBooster"); },
     [] { return Player().FreeAdRewards.Boosters.Today(); }},
    {"Tickets", [] { BattlePassPopup::Open(); }, [] { return OnPopup("Frame/Choice/WatchAd"); },
     [] { return int(BattlePassManager::Instance().IsTicketDoublerActivated()); }},
    {"MoreMoves",
     [] {
         // Brings about the end of the moves directly instead of playing. As Limit is 0 from here
         // on, any moves gained from the ad show up as an increase.
         Level().continues->ShouldShowExtraMovesAds = true;
         Level().Limit = 0;
         Level().SetGameStatus(GameState::PreFailed);
     },
     [] { return OnPopup("Frame/Ways/Advert/Watch/One"); }, [] { return Level().Limit; }, true},
    {"LevelCoins",
     [] {
         // The reward is set first so that InitRewards can use it. The popup is in the level's
         // scene but inactive, hence the search with true and the activation by hand.
         MetaIngameDataBridge::Instance().LevelReward = GrantReward({.CoinReward = 10});
         auto& screen = *Scenes::FindFirst<LevelRewardPopup>(true);
         screen.Object().SetActive(true);
         screen.InitRewards();
     },
     [] { return Scenes::FindFirst<LevelRewardPopup>(true)->adBtnObj.Get(); }, Coins, true},
};

// Problems before and during an ad.
enum class Trouble { Offline, Late, Refused, FailsToShow, BackKey, ScreenCloses };
// Must keep the order of Trouble, because the test names use the enum value as an index: Late is 1
// and gives "Late".
constexpr const char* troubles[] = {"Offline", "Late", "Refused", "FailsToShow", "BackKey", "ScreenCloses"};

// Simulates the server with which the game checks its connection.
struct ConnectionCheckServer : IHttpRequester {
    Task<HttpResponse> Request(HttpRequest, std::stop_token) override {
        return FinishedTask(HttpResponse{.Status = 200});
    }
};

class AdButtons : public HomeTest, public testing::WithParamInterface<std::tuple<Tested, Trouble>> {
protected:
    AdButtons() {
        player.CurrentMatchThreeLevel = 30;
        player.Lives.LivesCount = 2;
        player.Lives.LivesTimeStamp = Clock::UtcNow();
        // Marks these introductions as seen. If one opened over the popup under test, OnPopup
        // would look for the button in the wrong place.
        for (const auto tutorial : {eUnforcedFtueEvent::OnBattlePassIntro1, eUnforcedFtueEvent::OnBattlePassIntro2,
                                    eUnforcedFtueEvent::OnPreBoosterIntro})
            player.UnforcedFtueEventComplete(tutorial);
        SceneObject::Create("Lives").Add<LivesManager>();
        SceneObject::Create("LiveEvents").Add<LiveEvents>();
        Finish(BattlePassManager::Instance().LoadBundle());
        AdsManager::CreateObject();
    }
    // Enter opens a display for the buttons in a level, which must not stay open for the next
    // test.
    ~AdButtons() override { Display::Close(); }

    static void Answer(const char* answer) { Simulation::SetReply("ads", answer); }
    void StartAds() { Finish(AdsManager::Instance()->StartAds()); }
    // Uses campaigns instead of ads, because campaigns need the connection.
    void UseCampaigns() {
        // The option is saved before the test calls StartAds, so that the ads start with campaigns
        // as their backfill.
        AdStartOptions{.hasBackfill = true}.Save();
        WritePng(Pixels(8, 4), data.folder / "picture.png");
        const auto requester = std::make_shared<HttpRequester>(Log());
        // The campaign is handed over ready-made, so only its picture has to be downloaded. The
        // address is that of the local server below, which returns the same picture for any path.
        const auto given = FromJson<GetCampaignsResponse>(
            R"({"campaigns":[{"id":"1","placement":"backfill_rv","endDate":"2026-04-01T00:00:00Z","creative":{"source":")" +
            server.Address() + R"(/picture.png"}}]})");
        CrossPromoManager::Instance().Init(
            {}, requester, DefaultCampaignService::WithCampaigns({}, requester, MediaCachingPolicy::None, given));
    }
    void Enter(const Tested& button) {
        if (button.isInLevel) {
            Display::Open(Screen::Headless(720, 1280));
            // Must be set before the scene loads, so that the level is built from this small
            // board.
            LevelManager::GivenText = LevelText({"BCDEF", "CDEFB", "AACDE", "BEAEF"});
            Scenes::Load("game");
            // MoreMoves changes the limit and the status of the level, so the level has to be
            // running before open is called.
            Await([] { return LevelManager::Instance() && Level().gameStatus() == GameState::Playing; });
        } else {
            LoadHome();
            // The home screen may open popups by itself, and these would lie above or below the
            // one with the button.
            CloseAllPopups();
        }
        button.open();
        Run(3);
    }
    // A button that does not exist and one that is hidden both count as not offered.
    static bool IsOffered(const Tested& button) {
        const SceneObject* found = button.find();
        return found && found->IsActive();
    }
    // Needs a button that exists, so IsOffered should hold before. It triggers the click directly,
    // without a position on the screen.
    static void Press(const Tested& button) { button.find()->Get<Button>()->Clicked(); }
    // Null if no system dialog is open or the open one is not an ad, which is how Watch recognises
    // a campaign.
    static AdView* ShownAd() {
        const WeakRef<SystemDialog> dialog = SystemDialog::Instance();
        return dialog ? dialog->Object().Get<AdView>() : nullptr;
    }
    // Watches an ad or a campaign to its end.
    void Watch() {
        Run(6);
        if (ShownAd())
            ShownAd()->Close();
        else
            CrossPromoManager::Instance().GetPopupInstance().OnCloseButtonClicked();
        Run(1);
    }
    // Compares the text's ID and not its words, so the language does not matter.
    static bool IsErrorShown() { return TextFeedbackManager::Instance()->text->stringID == "strAdsLoadFailed"; }

    // Reads the file at each request, so UseCampaigns must have written it before the first
    // download.
    kit::LocalServer server{
        [this](const auto&) { return kit::LocalServer::Response{.Body = *ReadFile(data.folder / "picture.png")}; }};
};

}  // namespace

TEST_P(AdButtons, ButtonWorksAgainOrAMessageExplainsTheProblem) {
    const Tested& button = std::get<0>(GetParam());
    const Trouble trouble = std::get<1>(GetParam());
    // In these three cases no ad is ready when the screen opens, so the button must be missing at
    // first. In the others it must be there at once.
    const bool comesLater = trouble == Trouble::Offline || trouble == Trouble::Late || trouble == Trouble::Refused;
    if (trouble == Trouble::Offline) UseCampaigns();
    // Offline needs this too: without ads, only the campaigns can bring the button back.
    if (trouble == Trouble::Offline || trouble == Trouble::Refused) Answer("empty");
    if (trouble != Trouble::Late) {
        StartAds();
        Run(10);
    }
    Enter(button);
    // Both sides are bools, so "not equal" means offered exactly when the ad does not come later.
    EXPECT_NE(IsOffered(button), comesLater);

    // The first three cases remove the cause while the screen is open. The next two spoil an ad
    // and expect the message, after which the button has to work again. ScreenCloses does its part
    // further below, during the ad.
    switch (trouble) {
        case Trouble::Offline:
            NetworkConnectionListener::Instance().Start(std::make_shared<ConnectionCheckServer>(),
                                                        std::make_shared<NCListenerSettings>());
            break;
        case Trouble::Late:
            StartAds();
            break;
        case Trouble::Refused:
            Answer("");
            break;
        case Trouble::FailsToShow:
        case Trouble::BackKey:
            if (trouble == Trouble::FailsToShow) Answer("failed");
            Press(button);
            Run(1);
            // Leaves the ad before its end, which must count as a failure and not as a reward.
            if (trouble == Trouble::BackKey) PressBack();
            Run(3);
            EXPECT_TRUE(IsErrorShown());
            Answer("");
            break;
        case Trouble::ScreenCloses:
            break;
    }
    // Such a button does not turn up on a screen that is already open, so the screen is closed
    // and, after time for an ad to load, opened again.
    if (comesLater && button.isOfferedAtOnce) {
        PopupManager::Instance()->PopAllFromStack();
        Run(40);
        button.open();
        Run(3);
    }
    // Stops the test here if the button is missing, because Press would use a null object.
    ASSERT_TRUE(Await([&] { return IsOffered(button); }));

    // Read only now, after any reopening, so that a gift granted by open is not taken for the ad's
    // reward.
    const int before = button.owned();
    Press(button);
    Run(1);
    // Closes the button's popup while the ad is showing; the reward must arrive all the same. In a
    // level nothing is closed, so this case is an undisturbed ad there.
    if (trouble == Trouble::ScreenCloses && !button.isInLevel) PopupManager::Instance()->PopAllFromStack();
    Watch();
    Run(3);
    EXPECT_GT(button.owned(), before);
    // The game must not stay paused or slowed down once the ad is over.
    EXPECT_EQ(Clock::TimeScale(), 1);
}

// Seven buttons and six troubles make 42 tests.
INSTANTIATE_TEST_SUITE_P(All, AdButtons,
                         testing::Combine(testing::ValuesIn(buttons),
                                          testing::Values(Trouble::Offline, Trouble::Late, Trouble::Refused,
                                                          Trouble::FailsToShow, Trouble::BackKey,
                                                          Trouble::ScreenCloses)),
                         [](const auto& test) {
                             // Joins both names, as in "LifeOffline". GoogleTest accepts only
                             // letters, digits and underscores here and needs each name to be
                             // unique, which also binds the names in the table.
                             return std::string(std::get<0>(test.param).name) +
                                    troubles[static_cast<int>(std::get<1>(test.param))];
                         });

}  // namespace brisklane
