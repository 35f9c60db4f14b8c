#pragma once

#include <vector>

#include "engine/core/Clock.h"
#include "engine/ui/RecyclingList.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardRow.h"
#include "game/timers/CountDownTimer.h"
#include "social/tournament/PlayerEntryData.h"

namespace brisklane {

// The players of a contest by rank. While it runs the popup counts down; when it is over it stays until the player has
// claimed the reward, or taken leave without one.
class StandingsPopup : public BasePopup {
public:
    void ClosePopup(bool playSound) override;
    void ClaimReward();
    void OnClose();

    WeakRef<Label> rankTxt;
    std::vector<WeakRef<SceneObject>> whileRunning, whenOver;
    WeakRef<CountDownTimer> timer;
    WeakRef<RecyclingList> list;
    Template leaguePlayerPanel;                     // a row
    WeakRef<RewardRow> reward;                      // what the player has won
    WeakRef<SceneObject> claimButton, closeButton;  // one of them, when it is over
    WeakRef<SceneObject> crossBtn;                  // until then
    WeakRef<SceneObject> loadingObj;
    std::string failMessage;  // for a reward that can't be fetched now

protected:
    struct Standings {
        bool isRunning = true;
        Moment end;
        std::vector<PlayerEntryData> players;
        std::vector<GenericRewardData> rewards;  // by rank
        int rank = 0;                            // the player's; 0 for who isn't among them
    };
    void ShowLoading();
    void Show(Standings standings);
    void Leave() { BasePopup::ClosePopup(true); }

    // Ends the contest and pays the player: `prize` is none without a reward. It goes on when the popup is gone.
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
