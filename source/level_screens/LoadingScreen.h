#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneSingleton.h"
#include "game/popups/PopupManager.h"

namespace engine {

struct SceneLoading;
}  // namespace engine

namespace brisklane {

using namespace engine;

// Switches between the home scenes and the level, behind a transition. It belongs to the scene "Loading", which stays
// loaded. The animator's clips call its functions at each stage of the transition.
class LoadingScreen : public SceneInstance<LoadingScreen> {
public:
    // Goes home if `loadMeta` is true. Otherwise goes into the level, and restarts it if it is running. `loadTimer`
    // shows a hint on the way into a level, and `level` is a scene that is already loading. During a transition, the
    // latest call waits for its end, and replaces earlier ones that wait.
    void LoadingAction(bool loadMeta, bool loadTimer, std::shared_ptr<SceneLoading> level = {});
    // Starts the player's next level directly, for engineers who have edited it.
    void LoadingEditor();
    // Loads the level in advance. The scene only starts when the player enters it, so later choices still count. It is
    // unloaded when the last copy of the returned pointer is destroyed.
    static std::shared_ptr<SceneLoading> LoadGameScene();
    bool IsInTransition() const { return awayFromHub.has_value(); }
    // Called once, after the transition.
    void SetTransOutCompleteCb(std::function<void()> callback) { transOutCompleteCb = std::move(callback); }

    // --- called by the clips
    void ActionOnLoad();
    void EnableTouchReciever();
    void TrasnOutComplete();
    void PlaySFxSound();
    void ShowHint();
    void HideHint();
    void DeleteHintPrefab();

    WeakRef<SceneObject> touchReciever;  // catches all touches while it is visible
    WeakRef<SceneObject> basePanel;
    WeakRef<SceneObject> hintPanel;
    WeakRef<SceneObject> gameLogo;
    WeakRef<Skeleton> skeleton;  // replaces the logo after a won level
    float loadingTime = 1.5f;    // shortest time for a hint, in seconds
    std::vector<Template> hintsList;

private:
    void Initialize() override;
    void LoadHint();
    Routine LoadGame();
    Routine LoadHome();
    Routine Finish();

    struct Transition {
        bool loadMeta;
        bool loadTimer;
        std::shared_ptr<SceneLoading> level;
    };
    std::optional<Transition> nextTransition;
    std::optional<AwayFromHub> awayFromHub;  // set during a transition
    std::function<void()> transOutCompleteCb;
    bool loadingMetaScreen = false;
    bool showsHint = false;
    std::shared_ptr<SceneLoading> asyncLoad;
    double loadBegan = 0;
    WeakRef<SceneObject> hintPrefab;
    int hintIndex = 0;
};
BOOST_DESCRIBE_STRUCT(LoadingScreen, (Component),
                      (touchReciever, basePanel, hintPanel, gameLogo, skeleton, loadingTime, hintsList, ActionOnLoad,
                       EnableTouchReciever, TrasnOutComplete, PlaySFxSound, ShowHint, HideHint, DeleteHintPrefab))

}  // namespace brisklane
