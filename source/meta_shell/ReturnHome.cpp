/*
 * Opens what is due when the player arrives at home, in a fixed order that starts with the season
 * pass. The facts of the arrival are copied from the level's hand-over before anything opens, and
 * the hand-over is reset at the end, so the next arrival doesn't see the same win again.
 */
#include "meta_shell/ReturnHome.h"

#include "engine/scene/Scenes.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/PopupManager.h"
#include "game/profile/LocalDataManager.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/news/AppAnnouncementPopup.h"
#include "meta_shell/rewards/DailyLoginPopup.h"

namespace brisklane {
namespace {

template <HomeTurn turn>
bool GiveTurn(const HomeArrival& arrival) {
    return HomePopups<turn>::Get().OpenDue(arrival);
}

void OpenNews(const HomeArrival& arrival) {
    LevelHandOver& level = MetaIngameDataBridge;
    if (GiveTurn<HomeTurn::StarTournament>(arrival)) return;
    // The exchange clears the request as it is read, so it opens one popup. If an earlier turn
    // ended the chain, the request stays for the next arrival.
    if (std::exchange(level.PowerRushOpenPopup, false)) PopupManager::Open(eGamePopups::POWER_RUSH_EVENT);
    if (!LocalDataManager::Instance().UserData.IsFtueRunning() && DailyLoginPopup::IsDue()) DailyLoginPopup::Open();
    AppAnnouncementPopup::OpenIfNew();
    // The first of these that returns true ends the line, and the later ones wait for another
    // arrival.
    GiveTurn<HomeTurn::Quests>(arrival) || GiveTurn<HomeTurn::Campaign>(arrival) || GiveTurn<HomeTurn::Offers>(arrival);
}

}  // namespace

void ReturnHome() {
    LevelHandOver& level = MetaIngameDataBridge;
    const HomeArrival arrival{!level.LoadingMetaFromGame, level.LevelCompleted};
    MainUI::Instance()->DeactivateFadeLayer();
    for (HomeIcon* icon : Scenes::FindAll<HomeIcon>(true)) icon->Init();
    if (!GiveTurn<HomeTurn::SeasonPass>(arrival)) OpenNews(arrival);
    level.LevelCompleted = false;
    level.StarsEarned = 0;
    level.LevelRating = -1;
    level.LoadingMetaFromGame = false;
}

}  // namespace brisklane
