#pragma once

#include "meta_shell/rewards/RewardPopup.h"
#include "social/RankBadge.h"

namespace brisklane {

// What the player's rank in a finished league has won.
class LeagueRewardPopup : public RewardPopup {
public:
    static void Open(const GrantedReward& reward, int rank);

    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnNext();

    WeakRef<Label> msgTxt;
    WeakRef<RankBadge> medal;     // of the first three ranks
    WeakRef<SceneObject> laurel;  // of all others
    WeakRef<Button> nextBtn;

private:
    Routine Build();
    void Collected() override { ClosePopup(true); }
    std::string_view BoosterCount() const override { return "x{0}"; }
};
BOOST_DESCRIBE_STRUCT(LeagueRewardPopup, (RewardPopup), (msgTxt, medal, laurel, nextBtn, OnNext))

// "4th" in the player's language; empty past the last rank that a league may reward.
std::string Ordinal(int rank);

}  // namespace brisklane
