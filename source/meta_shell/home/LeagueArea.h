#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

class CountDownTimer;
class TextBrisklane;

// Shows the league around the Play button: its entrance after the last level, the time left, the player's rank, and the
// reward when a season is over.
class LeagueArea : public Component {
public:
    // Show what is known about the seasons now, and update it when the details arrive.
    void ShowEntrance();
    void ShowSeason();
    void Hide();
    void UpdateLeagueTimer();
    void UpdateLeagueRank();

    void OnEnterLeague();
    void ShowEnterLeaguePopup();
    void OnLeagueRankDelegate();
    void OnLeagueClaimDelegate();
    // Asks the player to connect, because the reward of a season can't be claimed offline.
    static void ShowOfflineMessage();

    WeakRef<SceneObject> enterLeagueBtn, leagueRankBtn, leagueBar;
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
