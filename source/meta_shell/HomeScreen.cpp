/*
 * Runs the hub: it prepares the icons, schedules the arrival popups and keeps the Play button in
 * step with the levels and the league. CheckIsLeagueActive chooses between league, entrance and
 * normal view, and UpdatePlayButton fills the button. On the way it stores the next level's
 * difficulty, which Play later uses to decide what to open. After a change of the league,
 * UpdateLeagueUI makes the same choice again once the scenery is loaded.
 */
#include "meta_shell/HomeScreen.h"

#include "analytics/CustomAnalyticsEvent.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Label.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/LiveEvents.h"
#include "game/profile/LocalDataManager.h"
#include "game/sound/SoundBase.h"
#include "game/texts/LanguageManager.h"
#include "game/utilities/Utility.h"
#include "level_screens/LevelGoalsPopup.h"
#include "level_screens/LivesRefillPopup.h"
#include "level_screens/LoadingScreen.h"
#include "level_screens/NextLevel.h"
#include "meta_shell/HomeFeatures.h"
#include "meta_shell/home/LeagueArea.h"
#include "meta_shell/home/OnHomeArrival.h"

namespace brisklane {

DESCRIBE_COMPONENT(HomeScreen);

namespace {

// From this level on, the button only has room for the number.
constexpr int firstBareLevel = 100;
// Seconds in which the player can look around before the first popup opens.
constexpr double arrivalDelay = 1;
// Replaces `arrivalDelay` after a won level if there is no transition to wait for.
constexpr double reloadDelay = 0.5;

// The result is an index into `playBtns`. Every other difficulty, including NONE, gets the normal
// button.
std::size_t ButtonFor(LevelDifficulty difficulty) {
    return difficulty == LevelDifficulty::HARD ? 1 : difficulty == LevelDifficulty::VERYHARD ? 2 : 0;
}
constexpr std::size_t leagueButton = 3;

}  // namespace

void HomeScreen::Start() {
    // MainUI only makes this call when the tab changes, so the hub has to do it itself when it
    // starts.
    OnScreenSelected();
    CheckIsLeagueActive();
    std::vector<HomeIcon*> icons;
    Object().CollectInChildren(icons, true);
    for (HomeIcon* icon : icons) icon->Prepare();

    MetaIngameDataBridge& level = MetaIngameDataBridge::Instance();
    level.PowerRushTierBeforeLevel = 0;
    // After a won level, wait for the end of the transition, because the rewards fly in then. After a restart of the
    // game, there is no transition.
    LoadingScreen* loadingScreen = LoadingScreen::Instance().Get();
    // `CheatReload` is only read after a completed level. The exchange comes first in its
    // condition and clears the flag, so it affects a single arrival even if a transition is
    // running.
    if (!level.LevelCompleted)
        CallLater(arrivalDelay, OnHomeArrival);
    else if (std::exchange(level.CheatReload, false) || !loadingScreen || !loadingScreen->IsInTransition())
        CallLater(reloadDelay, OnHomeArrival);
    else
        loadingScreen->SetTransOutCompleteCb(OnHomeArrival);
}

void HomeScreen::OnScreenSelected() {
    SetHomeScreenModeActive(true);
    CustomAnalyticsEvent::SetCurrentScreen("screen_home", "HomeScreen");
    Utility::AddScreensInQueue("HomeScreen");
}

void HomeScreen::OnScreenLeft() { SetHomeScreenModeActive(false); }

// --- the Play button

void HomeScreen::CheckIsLeagueActive() {
    const bool isLeague = League::Get().IsActive();
    mainProgress->SetActive(!isLeague);
    if (isLeague) {
        UpdatePlayButton();
        league->ShowSeason();
    } else if (IsPastLastLevel()) {
        // UpdatePlayButton isn't called in this case, because it would show the button again.
        playBtn->SetActive(false);
        league->ShowEntrance();
    } else {
        league->Hide();
        UpdatePlayButton();
    }
}

void HomeScreen::UpdatePlayButton() {
    playBtn->SetActive(true);
    if (League::Get().IsActive()) return ShowButton(leagueButton, Player().CurrentLeagueStage, "strStageNumber");
    // If there is no next level to read, the last known difficulty stays. It is NONE until a level
    // has been read, and then Play doesn't open the goals of a normal level.
    if (const std::optional<LevelConfig> next = ReadNextLevel()) levelDifficulty = next->levelDifficulty;
    ShowButton(ButtonFor(levelDifficulty), NextLevelNumber(), "strLvl");
}

void HomeScreen::ShowButton(std::size_t shown, int level, std::string_view format) {
    // Exactly one button stays visible. Level 99 still gets the formatted text, level 100 just
    // "100".
    for (std::size_t button = 0; button < playBtns.size(); ++button) playBtns[button]->SetActive(button == shown);
    playBtns[shown]->Child(0).NeedInChildren<Label>().text =
        level >= firstBareLevel ? std::to_string(level) : LanguageManager::Instance().GetFormattedText(format, level);
}

// The order of the cases matters: missing lives come before everything else, and a playable normal
// level comes before the league. A league without a current season leads to its claim.
void HomeScreen::Play() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    if (!CanPlayLevel())
        LivesRefillPopup::Open();
    else if (levelDifficulty != LevelDifficulty::NONE && !IsPastLastLevel())
        LevelGoalsPopup::Open(levelDifficulty);
    else if (!League::Get().IsActive())
        ExplainMissingLevel();
    else if (LeagueSeasons::Get().Current())
        OpenLeagueStage();
    else
        league->OnLeagueClaimDelegate();
}

// Checks the lives again, because it is public and can be called without Play.
void HomeScreen::OpenLeagueStage() {
    if (CanPlayLevel())
        LevelGoalsPopup::OpenLeague();
    else
        LivesRefillPopup::Open();
}

void HomeScreen::UpdateLeagueUI() {
    // The hub may be gone when the mural has loaded, hence the weak reference.
    Murals::Get().LoadHomeMural([self = WeakRef(this)] {
        if (!self) return;
        self->CheckIsLeagueActive();
        // The icons may have been hidden when the player arrived.
        std::vector<HomeIcon*> icons;
        // CheckIsLeagueActive has to run first, since it decides whether `mainProgress` is active.
        // During a league, no icon is initialized here.
        if (self->mainProgress->IsActive()) self->mainProgress->CollectInChildren(icons);
        for (HomeIcon* icon : icons) icon->Init();
    });
}

// --- showing and hiding

bool HomeScreen::IsHomeScreenModeActive() const { return content->interactable; }
// This is a plain flag and not a counter: the last call wins, so selecting the tab also ends a
// block that was set elsewhere.
void HomeScreen::SetHomeScreenModeActive(bool active) { content->interactable = active; }

void HomeScreen::FadeoutCanvas(float seconds) { Fade(0, seconds); }
void HomeScreen::FadeinCanvas(float seconds) { Fade(1, seconds); }

void HomeScreen::ShowElements(bool on) {
    for (const WeakRef<SceneObject>& element : uiElements) element->SetActive(on);
}
void HomeScreen::ShowHomeUIElements(bool on) { panelToHide->SetEnabled(on); }

void HomeScreen::Fade(float alpha, float seconds) {
    // Stops a running fade so that two don't write the same alpha. The new one starts from the
    // current value, and `interactable` isn't touched.
    Tween::StopAll(*content);
    Tween::Value(*content, content->alpha, alpha, seconds, [this](float now) { content->alpha = now; });
}

}  // namespace brisklane
