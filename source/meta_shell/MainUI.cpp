/*
 * Holds the home screens together: it sets up the tabs, music and lives, starts the work due on
 * arrival, and folds the bars away. Tab changes go through the toggles: RiderctToScreen switches
 * one on, and its handler calls SelectScreen, which informs both screens and slides them.
 * `elsewhere` and `covered` exist only while their state lasts, and Update needs one of them to
 * claim the back key. `screens` and `bottomBtns` are indexed by eGameScreens, so both must keep
 * its order.
 */
#include "meta_shell/MainUI.h"

#include <boost/describe/enum_to_string.hpp>

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/data/Preferences.h"
#include "engine/device/MemoryWarning.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Toggle.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/TeamsUnlocked.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/interfaces/ProfileBackend.h"
#include "game/lives/LivesManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/PendingAmount.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "level_screens/LivesRefillPopup.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/SignInRewards.h"
#include "meta_shell/home/UpdateCheck.h"

namespace brisklane {

DESCRIBE_COMPONENT(MainUI);

// Raised by Arrive, one frame after Start, and only at a launch, not on the return from a level.
Event<> MainUI::OnStartUpOver;

namespace {

constexpr float foldSeconds = 0.1f;
constexpr float slideSeconds = 0.22f;
constexpr float parallax = 0.15f;     // fraction of the distance between two tabs
constexpr float outOfSight = 100000;  // outside of any window
// Seconds until the home screen has settled.
constexpr double memoryDelay = 1;
constexpr double signInDelay = 0.5;  // seconds after `memoryDelay`

// Only the height changes, and the bar stays active. A running fold is stopped first, so that
// hiding and showing in quick succession don't work against each other.
void Fold(SceneObject& bar, bool away, bool immediate) {
    const float height = away ? 0.0f : 1.0f;
    Tween::StopAll(bar);
    if (immediate)
        bar.SetScale(Vec2{1, height});
    else
        Tween::Scale(bar, {1, height}, foldSeconds, {.unscaled = true});
}

// Sends the player's name to the server once. To make all players send it again, increase `nameVersion`.
void SendPlayerName() {
    constexpr const char* key = "ForceNameUpdate";
    constexpr int nameVersion = 2;
    // Compares for equality, so any other stored number, even a higher one, sends the name again.
    if (Preferences::GetInt(key) == nameVersion) return;
    const UserData& player = Player();
    ProfileBackend::Get().UpdatePlayerName(player.PlayerName, player.PlayerCountry);
    Preferences::SetInt(key, nameVersion);
}

// The values are taken once, when the home scene starts, so they don't follow later changes of the
// profile.
void SetPlayerCrashKeys() {
    const UserData& player = Player();
    CustomAnalyticsEvent::SetCrashKey("current_level", std::to_string(player.CurrentMatchThreeLevel));
    CustomAnalyticsEvent::SetCrashKey("user_segment", boost::describe::enum_to_string(player.UserSegment.Get(), ""));
    CustomAnalyticsEvent::SetCrashKey("user_id", player.QuvoUserID);
}

void PostPendingScores() {
    Leaderboard::Get().PostScore();
    StarTournament::Get().PostScore(0);
    League::Get().PostScore(0);
}

}  // namespace

void MainUI::Initialize() {
    // Looks up the instance when it runs, because there is none yet if `Init` has to call it.
    const auto playMusic = [] { MusicBase::Instance()->Play(MusicBase::Instance()->ExternalBg, true); };
    if (MusicBase::Instance())
        playMusic();
    else
        MusicBase::Init(playMusic);
    if (!LivesManager::Instance()) SceneObject::Create("LivesManager").Add<LivesManager>();
    LoadingPanel->SetActive(false);
    ActivateFadeLayer();

    for (std::size_t i = 0; i < bottomBtns.size(); ++i) {
        const auto screen = static_cast<eGameScreens>(i);
        // Set silently, so that the setup doesn't run SelectScreen.
        bottomBtns[i]->SetOnSilently(screen == selectedScreen);
        // A change of tabs also switches a toggle off. Only the one that is switched on may select
        // its screen.
        bottomBtns[i]->changed.Add(WeakRef<WeakRefTarget>(this), [this, screen](bool on) {
            if (on) SelectScreen(screen);
        });
        if (screen != selectedScreen) screens[i]->SetActive(false);
    }
}

void MainUI::Start() {
    const bool isLaunch = !MetaIngameDataBridge::Instance().LoadingMetaFromGame;
    CheckForUpdate(isLaunch);
    if (!Scenes::IsLoaded("Loading")) Scenes::LoadInBackground("Loading");
    FetchTeam();
    SetPlayerCrashKeys();
    if (isLaunch) PostPendingScores();
    ShowConnectRewardsInTurn();
    StartRoutine(Arrive(isLaunch));
}

Routine MainUI::Arrive(bool isLaunch) {
    co_await NextFrame();
    if (isLaunch) OnStartUpOver();
    SendPlayerName();
    // The waits add up: the sign-ins are linked 1.5 seconds after the name was sent.
    co_await Seconds(memoryDelay);
    FreeUnused();  // the level's memory
    co_await Seconds(signInDelay);
    SignIns::Get().LinkAgain();
}

void MainUI::FetchTeam() {
    // Shows the count that is already known, and again the new one when the fetch is done. Without
    // unlocked teams, nothing is fetched.
    UpdateClanNotificationIndicator();
    if (!AreTeamsUnlocked()) return;
    TeamNews::Get().Fetch().WhenDone([self = WeakRef(this)] {
        if (self) self->UpdateClanNotificationIndicator();
    });
}

void MainUI::AppPaused(bool paused) {
    // Coming back to the app refreshes the news; going to the background does nothing.
    if (!paused) FetchTeam();
}

void MainUI::UpdateClanNotificationIndicator() {
    // Players without a team count as 0, which hides the indicator.
    const int count = Team::Get().IsMember() ? TeamNews::Get().NotificationCount() : 0;
    clanCountIndicator->SetActive(count > 0);
    clanCountIndicator->NeedInChildren<Label>(true).text = std::to_string(count);
}

void MainUI::ShowSocialConnectReward() {
    ShowFacebookConnectRewardPopup();
    ShowGoogleConnectRewardPopup();
    ShowAppleConnectRewardPopup();
}

// --- the tabs

BaseScreen* MainUI::ScreenOf(eGameScreens screen) const {
    // The result can be null for a tab whose screen has no BaseScreen, so SelectScreen tests it.
    return screens[static_cast<std::size_t>(screen)]->GetInChildren<BaseScreen>(true);
}

float MainUI::TabPosition(eGameScreens screen) const {
    return bottomBtns[static_cast<std::size_t>(screen)]->Object().Position().x;
}

void MainUI::RiderctToScreen(eGameScreens screen, const std::function<void()>& onRidrectAction) {
    bottomBtns[static_cast<std::size_t>(screen)]->SetOn(true);
    // Doesn't wait for the slide, so the new screen can still be moving when this runs.
    if (onRidrectAction) onRidrectAction();
}

void MainUI::Update() {
    // The key is only claimed if there is a use for it here. Being on another tab comes first: the
    // key leads home, and only at home does it ask about quitting.
    if ((!elsewhere && !covered) || !PopupManager::ClaimBackKey()) return;
    if (elsewhere)
        RiderctToScreen(eGameScreens::HOME);
    else
        PopupManager::Open(eGamePopups::QUIT_CONFIRMATION, {}, {.onTopFtue = true});
}

void MainUI::SelectScreen(eGameScreens screen) {
    elsewhere.reset();
    if (screen != eGameScreens::HOME) elsewhere.emplace();
    // `selectedScreen` already has its new value when the screens are told about the change.
    const eGameScreens left = std::exchange(selectedScreen, screen);
    // With tabs at 100 and 300, going from the first to the second gives side 1: the old screen
    // leaves to the left, the new one enters from the right, and `camXValue` becomes -45. On the
    // way back, the directions are reversed.
    const float side = TabPosition(screen) > TabPosition(left) ? 1 : -1;
    camXValue = -TabPosition(screen) * parallax;
    if (BaseScreen* old = ScreenOf(left)) old->OnScreenLeft();
    SlideOut(left, -side);
    SlideIn(screen, side);
    if (BaseScreen* now = ScreenOf(screen)) now->OnScreenSelected();
    // Count rewards that are still waiting for their popups, because the player can spend them on the other screens.
    if (left == eGameScreens::HOME) PendingAmount::LandAll();
}

// The screens are side by side, like their tabs. The hub stays active outside the view, because its timers must not
// stop.
void MainUI::SlideOut(eGameScreens screen, float side) {
    SceneObject& object = *screens[static_cast<std::size_t>(screen)];
    Tween::StopAll(object);
    Tween::Move(object, {side * object.LocalRect().size.x, 0}, slideSeconds,
                {.ease = Ease::InOutQuad, .unscaled = true, .end = [object = WeakRef(&object), side, screen] {
                     // Moves the hub far out, because it stays active and one width may not be
                     // enough to hide it in a wide window. The other screens are switched off.
                     object->SetPosition({side * outOfSight, 0});
                     object->SetActive(screen == eGameScreens::HOME);
                 }});
}

void MainUI::SlideIn(eGameScreens screen, float side) {
    SceneObject& object = *screens[static_cast<std::size_t>(screen)];
    // Without this, a slide out that is still running would pull the screen away again and switch
    // it off at its end, if the player returns quickly.
    Tween::StopAll(object);
    object.SetActive(true);
    // Starts one width away. If both screens are equally wide, they move like one strip, since the
    // distance, time and easing are the same.
    object.SetPosition({side * object.LocalRect().size.x, 0});
    Tween::Move(object, {}, slideSeconds, {.ease = Ease::InOutQuad, .unscaled = true});
}

void MainUI::OnAddLivesBtn() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    LivesRefillPopup::Open();
}

void MainUI::OnAddCoinsBtn() { RiderctToScreen(eGameScreens::SHOP); }

// --- a free view

void MainUI::ActivateFadeLayer() {
    // Both belong together: the layer catches the touches, and `covered` lets Update react to the
    // back key.
    fadeLayer->catchesTouches = true;
    covered.emplace();
}
void MainUI::DeactivateFadeLayer() {
    fadeLayer->catchesTouches = false;
    covered.reset();
}

void MainUI::HideTopPanel(bool immediate) {
    // The top bar is a separate object that may not exist, and then nothing happens. The bottom
    // bar belongs to this component and needs no test.
    if (TopHudManager::Instance()) Fold(TopHudManager::Instance()->Object(), true, immediate);
}
void MainUI::ShowTopPanel(bool immediate) {
    if (TopHudManager::Instance()) Fold(TopHudManager::Instance()->Object(), false, immediate);
}
void MainUI::HideBottomPanel(bool immediate) { Fold(*bottomPanel, true, immediate); }
void MainUI::ShowBottomPanel(bool immediate) { Fold(*bottomPanel, false, immediate); }

}  // namespace brisklane
