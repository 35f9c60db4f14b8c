#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/RewardedAdOffer.h"

namespace brisklane {

// A bonus that the player gets for watching an advert.
struct RewardBonus {
    GenericRewardData reward;
    std::string placement;  // of the ad
};

// What the popups have in common that show a reward: a row for each thing in it, a bonus beside it, and the flight of
// everything home. The reward itself is the player's before the popup is asked for.
class RewardPopup : public BasePopup {
public:
    void OnAdWatch() { ad.Watch(); }
    // One of everything that a reward can hold.
    static GrantedReward Sample();

    WeakRef<SceneObject> rewardParent;
    Template row;
    WeakRef<SceneObject> adBtn;
    float waitTime = 0.1f;              // seconds after each new row
    float waitTimeBetweenItems = 0.1f;  // seconds after each start of a flight

protected:
    // What the rows will show. The bonus is among it only when its advert is ready.
    void Take(const GrantedReward& reward, RewardBonus bonus);
    // One row after the other.
    Routine BuildRows();
    // Removes the rows of a bonus that was not earned.
    void DropBonus();
    // Calls Collected when everything has landed.
    Routine CollectRows();

    // How the number of boosters in the reward is written.
    virtual std::string_view BoosterCount() const { return "{0}"; }
    // Brings a new row to its place.
    virtual void Appear(SceneObject& row, Vec2 place);
    virtual void Collected() = 0;

private:
    void OfferBonus();
    void Unlock(const GrantedReward& earned);
    void AddRow(const RewardItem& item, bool isBonus);

    std::vector<RewardItem> items;
    std::vector<RewardItem> bonusItems;
    RewardBonus bonus;
    RewardedAdOffer ad{*this};
    std::vector<WeakRef<RewardRow>> rows;  // those of the bonus stand last
    bool bonusEarned = false;
};
BOOST_DESCRIBE_STRUCT(RewardPopup, (BasePopup), (rewardParent, row, adBtn, waitTime, waitTimeBetweenItems, OnAdWatch))

// The places of `count` rows around a middle, in lines of four at most.
std::vector<Vec2> RewardPlaces(int count);

}  // namespace brisklane
