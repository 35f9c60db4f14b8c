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

// Changes between the home scenes and the level behind a curtain. It stands in the scene "Loading", which stays loaded.
// Its animator's clips lead it through a change by calling its operations.
class LoadingScreen : public SceneInstance<LoadingScreen> {
public:
    // Goes home or into the level; a running level begins anew. `loadTimer` asks for a hint, `level` is one that waits
    // already. During a change the next one waits for its end.
    void LoadingAction(bool loadMeta, bool loadTimer, std::shared_ptr<SceneLoading> level = {});
    // Straight into the player's level, for who has just edited it.
    void LoadingEditor();
    // Loads the level beforehand. It sleeps until it is entered: what was chosen or changed meanwhile counts, and it
    // is gone once nobody holds it.
    static std::shared_ptr<SceneLoading> LoadGameScene();
    bool IsChanging() const { return change.has_value(); }
    // Called once when the curtain has gone.
    void SetTransOutCompleteCb(std::function<void()> callback) { transOutCompleteCb = std::move(callback); }

    // --- called by the clips
    void ActionOnLoad();
    void EnableTouchReciever();
    void TrasnOutComplete();
    void PlaySFxSound();
    void ShowHint();
    void HideHint();
    void DeleteHintPrefab();

    WeakRef<SceneObject> touchReciever;  // keeps all touches while it is shown
    WeakRef<SceneObject> basePanel;
    WeakRef<SceneObject> hintPanel;
    WeakRef<SceneObject> gameLogo;
    WeakRef<Skeleton> skeleton;  // in the logo's place on the way home from a won level
    float loadingTime = 1.5f;    // seconds that the curtain stays at least with a hint on it
    std::vector<Template> hintsList;

private:
    void Initialize() override;
    void LoadHint();
    Routine LoadGame();
    Routine LoadHome();
    Routine Finish();

    struct Change {
        bool loadMeta;
        bool loadTimer;
        std::shared_ptr<SceneLoading> level;
    };
    std::optional<Change> waiting;
    std::optional<AwayFromHub> change;  // as long as one runs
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
