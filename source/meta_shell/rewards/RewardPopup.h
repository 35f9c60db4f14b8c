#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/RewardedAdOffer.h"

namespace brisklane {

// A bonus that the player gets for watching an ad.
struct RewardBonus {
    GenericRewardData reward;
    std::string placement;
};

// The base class of popups that show a reward. It has a row for each item, an optional bonus for an ad, and lets
// everything fly to its place. The player must own the reward before the popup opens.
class RewardPopup : public BasePopup {
public:
    void OnAdWatch() { ad.Watch(); }
    // Returns a reward with an item of each kind.
    static GrantedReward Sample();

    WeakRef<SceneObject> rewardParent;
    Template row;
    WeakRef<SceneObject> adBtn;
    float waitTime = 0.1f;              // seconds between new rows
    float waitTimeBetweenItems = 0.1f;  // seconds between flights

protected:
    // Sets the items for the rows. The bonus is left out if its ad isn't ready.
    void SetReward(const GrantedReward& reward, RewardBonus bonus);
    Routine BuildRows();
    // Removes the rows of the bonus if the player has not earned it.
    void RemoveUnearnedBonus();
    // Lets the rows fly away, and calls `Collected` when everything has landed.
    Routine CollectRows();

    // Returns the format for the number of boosters.
    virtual std::string_view BoosterCount() const { return "{0}"; }
    virtual void ShowRow(SceneObject& row, Vec2 place);
    virtual void Collected() = 0;

private:
    void OfferBonus();
    void Unlock(const GrantedReward& earned);
    void AddRow(const RewardItem& item, bool isBonus);

    std::vector<RewardItem> items;
    std::vector<RewardItem> bonusItems;
    RewardBonus bonus;
    RewardedAdOffer ad{*this};
    std::vector<WeakRef<RewardRow>> rows;  // those of the bonus come last
    bool bonusEarned = false;
};
BOOST_DESCRIBE_STRUCT(RewardPopup, (BasePopup), (rewardParent, row, adBtn, waitTime, waitTimeBetweenItems, OnAdWatch))

// Returns the positions of `count` rows around the centre, in lines of up to four.
std::vector<Vec2> RewardPositions(int count);

}  // namespace brisklane
