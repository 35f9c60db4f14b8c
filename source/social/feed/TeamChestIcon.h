#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// An icon at the hub that opens the team chest, with the time left and the team's progress. It first shows a full chest
// of last week that waits, or one that was missed.
class TeamChestIcon : public SceneInstance<TeamChestIcon, Duplicate::DestroyOldObject, HomeIcon> {
public:
    void Init() override;
    void ClanChestDelegate();
    // Call this when the chests have changed.
    void Show();

    WeakRef<CountDownTimer> timer;
    // Either the progress or a word is visible.
    WeakRef<SceneObject> bar;
    WeakRef<Slider> progress;
    WeakRef<Label> progressText, stateText;
    WeakRef<SceneObject> filling, full;  // the images of a chest that the team fills, and of one that can be opened

    void Enabled() override { ShowTime(); }

private:
    void Initialize() override;
    void ShowTime();
    void Timeup();
    Routine LoadNextWeek();
};
BOOST_DESCRIBE_STRUCT(TeamChestIcon, (HomeIcon),
                      (timer, bar, progress, progressText, stateText, filling, full, ClanChestDelegate))

}  // namespace brisklane
