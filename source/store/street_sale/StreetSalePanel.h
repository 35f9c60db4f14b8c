#pragma once

#include "game/interfaces/Store.h"
#include "progression/RewardSlot.h"
#include "store/street_sale/StreetSaleConfigData.h"

namespace brisklane {

using namespace engine;

class StreetSalePopup;

// A tier of the street sale. Only the first one is unlocked.
class StreetSalePanel : public Component {
public:
    void Wake() override;
    void UpdatePanel(const StreetSaleData& tier, bool open);
    void ActionDelegate();
    // True from the tap until the tier leaves the row or the purchase fails.
    bool IsBeingTaken() const;
    void OnRewardTapped();
    void UnlockPanel();

    WeakRef<SceneObject> lockPanel, lockObj, tickObj;
    WeakRef<RewardSlot> reward;
    // Where the contents of a chest appear.
    WeakRef<GridLayout> collected;
    Template collectedRow;
    WeakRef<Label> actionBtnText;
    WeakRef<Button> action;

private:
    StreetSalePopup& Popup() const;
    bool IsOver() const;
    void OnDelivered(const PurchaseOutcome& order);
    void UpdatePrice();
    void TakeFree();
    void PurchaseIAP();
    void ShowTaken(const GrantedReward& goods);
    void FlyAway(const GrantedReward& goods);

    StreetSaleData tier;
    bool unlocked = false;
    bool taken = false;
    std::string saleId;  // updated when the tier is unlocked
};
BOOST_DESCRIBE_STRUCT(StreetSalePanel, (Component),
                      (lockPanel, lockObj, tickObj, reward, collected, collectedRow, actionBtnText, action,
                       ActionDelegate, OnRewardTapped))

}  // namespace brisklane
