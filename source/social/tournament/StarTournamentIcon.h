#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// The icon of the star tournament at the hub. Shows the player's rank and the time left. After the end, it leads to the
// final standings and the reward.
class StarTournamentIcon : public SceneInstance<StarTournamentIcon, Duplicate::DestroyOldObject, HomeIcon>,
                           public HomePopups<HomeTurn::StarTournament> {
public:
    void Init() override;
    // Once per launch, invites the player to a tournament that they haven't entered.
    bool OpenPending(const HomeArrival& arrival) override;
    void OnTapped();
    void Timeup();

    WeakRef<Label> RankText;
    WeakRef<CountDownTimer> timer;

private:
    void Initialize() override;
    void Show();
    void Invite();

    bool isInviting = false;
};
BOOST_DESCRIBE_STRUCT(StarTournamentIcon, (HomeIcon), (RankText, timer, OnTapped))

}  // namespace brisklane
