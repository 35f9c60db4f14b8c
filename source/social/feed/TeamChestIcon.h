#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// An icon at the hub that opens the team chest. Visible while the event is running, and until the player has opened a
// full chest.
class TeamChestIcon : public SceneInstance<TeamChestIcon, Duplicate::DestroyOldObject, HomeIcon> {
public:
    void Init() override;
    void ClanChestDelegate();
    // Call this when the chest has changed.
    void Show();

    WeakRef<CountDownTimer> timer;
    WeakRef<SceneObject> badge;

    void Enabled() override { ShowTime(); }

private:
    void Initialize() override;
    void ShowTime();
};
BOOST_DESCRIBE_STRUCT(TeamChestIcon, (HomeIcon), (timer, badge, ClanChestDelegate))

}  // namespace brisklane
