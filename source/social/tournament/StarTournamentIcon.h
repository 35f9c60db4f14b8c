#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// The star tournament on the home screen: the player's rank and the time left, then the way to the reward.
class StarTournamentIcon : public SceneInstance<StarTournamentIcon, Duplicate::Replaces, HomeIcon>,
                           public HomePopups<HomeTurn::StarTournament> {
public:
    void Init() override;
    // Invites to a tournament that the player has not entered, once a launch.
    bool OpenDue(const HomeArrival& arrival) override;
    void OnTapped();
    void Timeup();

    void AppPaused(bool) override { EndUnknown(); }
    void Destroyed() override { EndUnknown(); }

    WeakRef<Label> RankText;
    WeakRef<CountDownTimer> timer;

private:
    void Initialize() override;
    void Show();
    void Invite();
    void EndUnknown();

    bool isInviting = false;
    // The time was up, and nothing is known of the tournament any more: the backend is still to be told.
    bool endStarTournament = false;
};
BOOST_DESCRIBE_STRUCT(StarTournamentIcon, (HomeIcon), (RankText, timer, OnTapped))

}  // namespace brisklane
