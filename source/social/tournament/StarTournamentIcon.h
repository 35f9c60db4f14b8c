#pragma once

#include "engine/scene/SceneSingleton.h"
#include "meta_shell/HomeFeatures.h"

namespace brisklane {

class CountDownTimer;

// The icon of the star tournament at the hub. Shows the player's rank and the time left. After the end, it leads to the
// reward, or starts the next tournament if there is none.
class StarTournamentIcon : public SceneInstance<StarTournamentIcon, Duplicate::DestroyOldObject, HomeIcon>,
                           public HomePopups<HomeTurn::StarTournament> {
public:
    void Init() override;
    // Once per launch, invites the player to a tournament that they haven't entered.
    bool OpenPending(const HomeArrival& arrival) override;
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
    void End();

    bool isInviting = false;
    // True if the time is up but the tournament is unknown. The backend must still be told to end it.
    bool endStarTournament = false;
    std::optional<std::string> ending;  // the last tournament that `Timeup` has ended, or is ending
};
BOOST_DESCRIBE_STRUCT(StarTournamentIcon, (HomeIcon), (RankText, timer, OnTapped))

}  // namespace brisklane
