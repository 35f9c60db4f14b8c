/*
 * Prepares the hub when the player arrives and opens the popups that are due. The icons and the
 * update every second start at once. After a won level, the popups wait until the star collection
 * calls back; otherwise they follow directly. OpenAll and OpenNews define their order, and the
 * level's results are cleared after both.
 */
#include "meta_shell/home/OnHomeArrival.h"

#include "engine/core/Log.h"
#include "engine/core/WrongClock.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/TeamsUnlocked.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/timers/RecurringEvent.h"
#include "game/timers/SecondsTimer.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/dialogs/RateAppPopup.h"
#include "meta_shell/dialogs/StorePage.h"
#include "meta_shell/home/CampaignIcon.h"
#include "meta_shell/home/EveryLevelWonPopup.h"
#include "meta_shell/home/HomeGifts.h"
#include "meta_shell/home/StarCollectionNew.h"
#include "meta_shell/news/AppAnnouncementPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"

namespace brisklane {
namespace {

template <HomeTurn turn>
bool OpenPopupsOf(const HomeArrival& arrival) {
    return HomePopups<turn>::Get().OpenPending(arrival);
}

// The flag in the profile limits this to one invitation. Team::Exists() is tested before
// Team::Get() is used.
void InviteToTeams() {
    UserData& player = Player();
    if (!Team::Exists() || Team::Get().IsMember() || player.UserDataBooleans.JoinClanPopupShown || !AreTeamsUnlocked())
        return;
    PopupManager::Open(eGamePopups::JOIN_CLAN_POPUP);
    player.JoinClanPopupShown();
}

void ShowSessionStartCrossPromo() {
    PopupManager::WhenFree(*HomeScreen::Instance(), [] {
        constexpr const char* placement = "SessionStart";
        // The campaign is looked up when the screen is free, not when the wait begins.
        if (Campaigns::Get().Find(placement)) Campaigns::Get().Open(placement);
    });
}

void OpenNews(const HomeArrival& arrival) {
    OpenPopupsOf<HomeTurn::StarTournament>(arrival);
    // Reading the flag also clears it, so the popup opens for one arrival only.
    if (std::exchange(MetaIngameDataBridge::Instance().PowerRushOpenPopup, false))
        PopupManager::Open(eGamePopups::POWER_RUSH_EVENT);
    if (!Player().IsFtueRunning()) {
        if (Player().DailyBonusData.StreakDay <= 0) Player().ResetDailyBonusStreak();
        if (DailyLoginPopup::IsDue()) DailyLoginPopup::Open();
    }
    AppAnnouncementPopup::OpenIfNew();
    OpenPopupsOf<HomeTurn::Quests>(arrival);
    // Only a won level prevents this, so it isn't limited to the start of the game.
    if (!arrival.levelWon && AreCampaignsUnlocked()) ShowSessionStartCrossPromo();
    OpenPopupsOf<HomeTurn::Offers>(arrival);
}

void OpenAll(const HomeArrival& arrival) {
    // A popup of the season pass ends the whole sequence for this arrival. The caller still clears
    // the level's results.
    if (OpenPopupsOf<HomeTurn::SeasonPass>(arrival)) return;
    if (EveryLevelWonPopup::IsDue()) EveryLevelWonPopup::Open();
    InfiniteLivesRewardOnReturning();
    if (arrival.levelWon) {
        if (CanShowRateApp()) RateAppPopup::Offer();
        InviteToTeams();
    }
    OpenNews(arrival);
}

void InitIcons() {
    for (HomeIcon* icon : Scenes::FindAll<HomeIcon>(true)) icon->Init();
}

// Starts and ends events while the player watches. If the clock was changed, updates everything that has an end.
void UpdateEverySecond() {
    SecondsTimer::Init();
    // The mark is shared so that the callback can replace it, although its captures are constant.
    SecondsTimer::Instance()->SecondUpdate.Add(
        WeakRef<WeakRefTarget>(HomeScreen::Instance().Get()), [clock = std::make_shared<std::string>(ClockMark())] {
            NamedEvent::UpdateAll();
            // While the screen is hidden, the old mark is kept, so a change of the clock is still
            // noticed when the screen is active again.
            if (ClockChangeSince(*clock) == Ticks(0) || !HomeScreen::Instance()->IsActive()) return;
            *clock = ClockMark();
            InitIcons();
            HomeScreen::Instance()->CheckIsLeagueActive();
        });
}

}  // namespace

// With a StartLevel of 10 and a LevelInterval of 5, this is true at levels 10, 15, 20 and so on,
// until the player has rated or was asked MaxCap times. An interval of 0 leaves only level 10, and
// is tested before the division.
bool CanShowRateApp() {
    if (!HasStorePage()) return false;
    const RateAppConfig& config = Miscellaneous().RateAppConfigData;
    if (Preferences::GetInt("AppRated") != 0 || Preferences::GetInt("AppRatedShown") >= config.MaxCap) return false;
    const int levels = Player().CurrentMatchThreeLevel - config.StartLevel;
    return levels == 0 || (levels > 0 && config.LevelInterval != 0 && levels % config.LevelInterval == 0);
}

void OnHomeArrival() {
    if (!MainUI::Instance() || !HomeScreen::Instance()) return;  // the player has already left again
    const HomeArrival arrival{!MetaIngameDataBridge::Instance().LoadingMetaFromGame,
                              MetaIngameDataBridge::Instance().LevelCompleted};
    MainUI::Instance()->DeactivateFadeLayer();
    InitIcons();
    UpdateEverySecond();
    // `arrival` is captured by value, because after a won level this runs long after OnHomeArrival
    // has returned.
    const auto onDone = [arrival] {
        if (arrival.levelWon) LogInfo("StarsCollectionCompleteCallback");
        OpenAll(arrival);
        MetaIngameDataBridge::Instance().EndLevel();
    };
    if (arrival.levelWon)
        StarCollectionNew::Open(onDone);
    else
        onDone();
}

}  // namespace brisklane
