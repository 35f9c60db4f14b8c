/*
 * Runs a scene change as a chain that the animator's clips drive. LoadingAction sets up the
 * picture and triggers "TransIn"; a clip then calls ActionOnLoad, which starts LoadGame or
 * LoadHome. Both routines unload the old scenes and hand over to Finish, which waits for the new
 * scene and triggers "TransOut". TrasnOutComplete clears the state and starts a request that came
 * in meanwhile. `awayFromHub` is set from the first step to the last and marks the transition as
 * running.
 */
#include "level_screens/LoadingScreen.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "engine/core/Clock.h"
#include "engine/data/Preferences.h"
#include "engine/device/Input.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/MetaIngameDataBridge.h"
#include "game/sound/SoundBase.h"

namespace brisklane {

DESCRIBE_COMPONENT(LoadingScreen);

constexpr const char* hintKey = "HintIndex";
constexpr float secondsForStars = 0.5f;  // time to see the stars appear

void LoadingScreen::Initialize() { hintIndex = Preferences::GetInt(hintKey); }

// The scene is held back until Finish allows its activation.
std::shared_ptr<SceneLoading> LoadingScreen::LoadGameScene() { return Scenes::LoadInBackground("game", false); }

void LoadingScreen::LoadingAction(bool loadMeta, bool loadTimer, std::shared_ptr<SceneLoading> level) {
    if (awayFromHub) {
        // TrasnOutComplete picks this up.
        nextTransition = {loadMeta, loadTimer, std::move(level)};
        return;
    }
    awayFromHub.emplace();
    asyncLoad = std::move(level);
    loadingMetaScreen = loadMeta;
    // On the way home there is no hint, even if `loadTimer` is true.
    showsHint = loadTimer && !loadMeta;
    basePanel->SetActive(true);
    // The way home shows the stars after a win and the logo otherwise. The way into a level shows
    // neither.
    const bool hasWon = loadMeta && MetaIngameDataBridge::Instance().LevelCompleted;
    gameLogo->SetActive(loadMeta && !hasWon);
    skeleton->Object().SetActive(hasWon);
    if (hasWon) {
        // Keeps the name within the skins for 1 to 3 stars: 0 becomes "1 stars", and 5 becomes "3
        // stars".
        skeleton->SetSkin(fmt::format("{} stars", std::clamp(MetaIngameDataBridge::Instance().StarsEarned, 1, 3)));
        skeleton->Play("entry");
    }
    if (showsHint) LoadHint();
    Object().Need<Animator>().SetTrigger("TransIn");
}

void LoadingScreen::LoadingEditor() {
    LoadingAction(false, false);
    // Must follow LoadingAction, which hides the logo on the way into a level.
    gameLogo->SetActive(true);
}

void LoadingScreen::LoadHint() {
    if (hintPrefab) hintPrefab->Destroy();
    if (hintsList.empty()) return;
    const int count = static_cast<int>(hintsList.size());
    // The saved index may not fit the list. With 5 hints, a saved 7 shows hint 0 and stores 1,
    // while a saved 4 shows hint 4 and stores 0.
    const int shown = hintIndex >= 0 && hintIndex < count ? hintIndex : 0;
    hintIndex = (shown + 1) % count;
    Preferences::SetInt(hintKey, hintIndex);
    hintPrefab = hintsList[static_cast<std::size_t>(shown)].Create(hintPanel.Get());
}

void LoadingScreen::ActionOnLoad() {
    // Finish counts the shortest display time from here.
    loadBegan = Clock::RealTime();
    Preferences::Save();  // nobody notices a slow disk during the transition
    StartRoutine(loadingMetaScreen ? LoadHome() : LoadGame());
}

// The player comes from a running level, from the home scenes or from the splash scene. Just the
// first case waits for the unloading, because the scene to load has the same name.
Routine LoadingScreen::LoadGame() {
    if (LevelManager::Instance()) {  // restart the level
        // Taken before the wait, so that a stop requested during it is noticed.
        const std::stop_token wanted = Scenes::StopToken();
        const auto unloading = Scenes::Unload("game");
        AWAIT(Until([unloading] { return unloading->done; }));
        if (wanted.stop_requested()) co_return;  // the game has restarted, and loads other scenes
    } else if (Scenes::IsLoaded("mainui")) {
        Scenes::Unload("mainui");
        Scenes::Unload("mural");
    } else {
        Scenes::Unload("splash");
    }
    // A level loaded in advance is used as it is.
    if (!asyncLoad) asyncLoad = LoadGameScene();
    co_await Finish();
}

Routine LoadingScreen::LoadHome() {
    const std::stop_token wanted = Scenes::StopToken();
    const auto unloading = Scenes::Unload("game");
    AWAIT(Until([unloading] { return unloading->done; }));
    if (wanted.stop_requested()) co_return;  // the game has restarted, and loads other scenes
    Scenes::LoadInBackground("mural");
    // Finish tracks this scene alone; "mural" loads beside it.
    asyncLoad = Scenes::LoadInBackground("mainui", false);
    co_await Finish();
}

// Ends the transition when the scene is loaded, and the player has had time to see the hint or the stars. A tap skips
// that time.
Routine LoadingScreen::Finish() {
    // Empties the member, so the next transition can't pick up this load again.
    const auto load = std::exchange(asyncLoad, {});
    const float minTime = showsHint ? loadingTime : skeleton->Object().IsActive() ? secondsForStars : 0;
    // A tap is remembered, so one made while the scene is still loading counts later. The scene
    // must have reached 0.9 in either case. With a hint and the default time, an untouched screen
    // stays for at least 1.5 seconds.
    AWAIT(Until([load, enough = loadBegan + minTime, isSkipped = false]() mutable {
        isSkipped = isSkipped || Input::PointerPressed();
        return load->progress >= 0.9f && (isSkipped || Clock::RealTime() >= enough);
    }));
    load->allowActivation = true;
    AWAIT(Until([load] { return load->done; }));
    Object().Need<Animator>().SetTrigger("TransOut");
    if (skeleton->Object().IsActive()) skeleton->Play("outro");
}

// --- called by the clips

void LoadingScreen::EnableTouchReciever() { touchReciever->SetActive(true); }

void LoadingScreen::TrasnOutComplete() {
    touchReciever->SetActive(false);
    basePanel->SetActive(false);
    gameLogo->SetActive(false);
    // Must come before the callback and the waiting request, or LoadingAction would just queue
    // them again. If the callback starts a transition itself, the waiting one is queued behind it.
    awayFromHub.reset();
    if (const auto callback = std::exchange(transOutCompleteCb, {})) callback();
    if (const auto next = std::exchange(nextTransition, std::nullopt))
        LoadingAction(next->loadMeta, next->loadTimer, next->level);
}

void LoadingScreen::PlaySFxSound() { SoundBase::PlayOneShot(&SoundBase::loadingStrip, 1); }

void LoadingScreen::ShowHint() { hintPanel->SetActive(showsHint); }

// Only set the trigger if the panel is visible. A hidden panel would keep the trigger, and the next hint would
// disappear at once.
void LoadingScreen::HideHint() {
    if (showsHint) hintPanel->Need<Animator>().SetTrigger("Exit");
}

void LoadingScreen::DeleteHintPrefab() {
    hintPanel->SetActive(false);
    if (hintPrefab) hintPrefab->Destroy();
}

}  // namespace brisklane
