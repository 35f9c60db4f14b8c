#pragma once

#include "game/interfaces/Store.h"
#include "progression/RewardSlot.h"
#include "store/street_sale/StreetSaleConfigData.h"

namespace brisklane {

using namespace engine;

class StreetSalePopup;

// One tier of the street sale. Only the first one is open.
class StreetSalePanel : public Component {
public:
    void Wake() override;
    void UpdatePanel(const StreetSaleData& tier, bool open);
    void ActionDelegate();
    // From the tap on, until the tier leaves the row or isn't bought after all.
    bool IsBeingTaken() const;
    // Tells what is in the chest.
    void OnRewardTapped();
    void UnlockPanel();

    WeakRef<SceneObject> lockPanel, lockObj, tickObj;
    WeakRef<RewardSlot> reward;
    // Where the things of a chest come out.
    WeakRef<GridLayout> collected;
    Template collectedRow;
    WeakRef<Label> actionBtnText;
    WeakRef<Button> action;

private:
    StreetSalePopup& Popup() const;
    // Its tier was taken, or the sale has ended.
    bool IsOver() const;
    void NoteDelivery(const PurchaseOutcome& order);
    void UpdatePrice();
    void TakeFree();
    void PurchaseIAP();
    void ShowTaken(const GrantedReward& goods);
    void FlyAway(const GrantedReward& goods);

    StreetSaleData tier;
    bool unlocked = false;
    bool taken = false;
    std::string saleId;  // once it is unlocked
};
BOOST_DESCRIBE_STRUCT(StreetSalePanel, (Component),
                      (lockPanel, lockObj, tickObj, reward, collected, collectedRow, actionBtnText, action,
                       ActionDelegate, OnRewardTapped))

}  // namespace brisklane
