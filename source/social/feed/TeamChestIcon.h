#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// Leads from the hub to the chest of the player's team while it fills, and as long as it waits to be opened.
class TeamChestIcon : public SceneInstance<TeamChestIcon, Duplicate::Replaces, HomeIcon> {
public:
    void Init() override;
    void ClanChestDelegate();
    // The chest as it is known now.
    void Show();

    WeakRef<CountDownTimer> timer;
    WeakRef<SceneObject> badge;  // it can be opened

    void Enabled() override { ShowTime(); }

private:
    void Initialize() override;
    void ShowTime();
};
BOOST_DESCRIBE_STRUCT(TeamChestIcon, (HomeIcon), (timer, badge, ClanChestDelegate))

}  // namespace brisklane
