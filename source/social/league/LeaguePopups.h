/*
 * Declares the popups for entering the league and for viewing its standings. Open passes the
 * arguments, and InitData reads them when the popup is set up.
 */
#pragma once

#include "engine/core/Task.h"
#include "social/tournament/StandingsPopup.h"

namespace brisklane {

struct LeagueData;

class LeagueIntroPopup : public BasePopup {
public:
    static void Open(std::function<void()> entered);
    void InitData() override;
    void EnterDelegate();
    void Timeup() { ClosePopup(true); }

    WeakRef<Button> enterBtn;
    WeakRef<CountDownTimer> timer;

private:
    static Task<> Enter(WeakRef<LeagueIntroPopup> popup);
    // Called once the backend has accepted the entry, just before the popup closes. It may be
    // empty.
    std::function<void()> entered;
};
BOOST_DESCRIBE_STRUCT(LeagueIntroPopup, (BasePopup), (enterBtn, timer, EnterDelegate))

class LeaguePopup : public StandingsPopup {
public:
    // Loads the standings of the running league. If there is none, shows those of the finished league.
    static void Open();
    void InitData() override;
    void OnInfoDelegate();

private:
    Routine Load();
    void Show(const LeagueData& league, bool isRunning);
    // `prize` may be null; the league is then ended without a reward. `answered` is told whether
    // the backend has ended it.
    void Finish(const GenericRewardData* prize, int rank, std::function<void(bool ended)> answered) override;
};
BOOST_DESCRIBE_STRUCT(LeaguePopup, (StandingsPopup), (OnInfoDelegate))

}  // namespace brisklane
