#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class CountDownTimer;
class TextBrisklane;

// What the hub shows of the league around the Play button: the way in past the last level, the time left, the player's
// rank, and the reward of a season that is over.
class LeagueArea : public Component {
public:
    // Both show what is known of the seasons now, and again what the details tell once they have come.
    void ShowEntrance();
    void ShowSeason();
    void Hide();
    void UpdateLeagueTimer();
    void UpdateLeagueRank();

    void OnEnterLeague();
    void ShowEnterLeaguePopup();
    void OnLeagueRankDelegate();
    void OnLeagueClaimDelegate();
    // Asks the player to connect, since the reward of a finished season can't be claimed without a line.
    static void TellToConnect();

    WeakRef<SceneObject> enterLeagueBtn, leagueRankBtn, leagueBar;
    // Seen after a finished season.
    WeakRef<SceneObject> leagueEndText, claimLeagueBtn;
    WeakRef<TextBrisklane> claimLeagueTxt;
    WeakRef<SceneObject> enterTimerPlate;
    WeakRef<CountDownTimer> enterTimer, leagueTimerText;
    WeakRef<Slider> leagueTimer;
    WeakRef<Label> rankText;

    void Start() override;
    void AppPaused(bool paused) override;

private:
    void ShowParts();
};
BOOST_DESCRIBE_STRUCT(LeagueArea, (Component),
                      (enterLeagueBtn, leagueRankBtn, leagueBar, leagueEndText, claimLeagueBtn, claimLeagueTxt,
                       enterTimerPlate, enterTimer, leagueTimerText, leagueTimer, rankText, OnEnterLeague,
                       OnLeagueRankDelegate, OnLeagueClaimDelegate))

}  // namespace brisklane
