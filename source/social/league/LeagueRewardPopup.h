#pragma once

#include "meta_shell/rewards/RewardPopup.h"
#include "social/RankBadge.h"

namespace brisklane {

class LeagueRewardPopup : public RewardPopup {
public:
    static void Open(const GrantedReward& reward, int rank);

    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnNext();

    WeakRef<Label> msgTxt;
    WeakRef<RankBadge> medal;
    WeakRef<SceneObject> laurel;
    WeakRef<Button> nextBtn;

private:
    Routine Build();
    void Collected() override { ClosePopup(true); }
    std::string_view BoosterCount() const override { return "x{0}"; }
};
BOOST_DESCRIBE_STRUCT(LeagueRewardPopup, (RewardPopup), (msgTxt, medal, laurel, nextBtn, OnNext))

// Returns "4th" in the player's language, or "" for ranks that no league rewards.
std::string Ordinal(int rank);

}  // namespace brisklane
