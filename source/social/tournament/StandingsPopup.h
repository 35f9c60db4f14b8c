#pragma once

#include <vector>

#include "engine/core/Clock.h"
#include "engine/ui/RecyclingList.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardRow.h"
#include "game/timers/CountDownTimer.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

// Shows the players of a contest by rank. While the contest is running, the popup counts down the time. When it is
// over, the popup stays open until the player claims the reward, or closes it if there is none.
class StandingsPopup : public BasePopup {
public:
    void ClosePopup(bool playSound) override;
    void ClaimReward();
    void OnClose();

    WeakRef<Label> rankTxt;
    std::vector<WeakRef<SceneObject>> whileRunning, whenOver;
    WeakRef<CountDownTimer> timer;
    WeakRef<RecyclingList> list;
    Template leaguePlayerPanel;
    WeakRef<RewardRow> reward;
    WeakRef<SceneObject> claimButton, closeButton;
    WeakRef<SceneObject> crossBtn;
    WeakRef<SceneObject> loadingObj;
    std::string failMessage;  // shown if the reward can't be claimed now

protected:
    struct Standings {
        bool isRunning = true;
        UtcTime end;
        std::vector<PlayerEntryData> players;
        std::vector<GenericRewardData> rewards;  // by rank
        int rank = 0;                            // the player's; 0 if the player isn't in the list
    };
    void ShowLoading();
    void Show(Standings standings);
    void Leave() { BasePopup::ClosePopup(true); }

    // Ends the contest and pays `prize`, which is `nullptr` if there is no reward. Shows it above this popup. Must also
    // work after the popup has been destroyed.
    virtual void Finish(const GenericRewardData* prize, int rank, std::function<void(bool ended)> answered) = 0;

private:
    const GenericRewardData* RewardOf(int rank) const;
    void ShowEnd();

    Standings shown;
    bool isFinishing = false;
};
BOOST_DESCRIBE_STRUCT(StandingsPopup, (BasePopup),
                      (rankTxt, whileRunning, whenOver, timer, list, leaguePlayerPanel, reward, claimButton,
                       closeButton, crossBtn, loadingObj, failMessage, ClaimReward, OnClose))

}  // namespace brisklane
