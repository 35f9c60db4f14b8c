#pragma once

#include "store/shop/PackContents.h"
#include "store/street_sale/StreetSaleConfigData.h"

namespace engine {
class Button;
}

namespace brisklane {

// One tier of the street sale. Only the first one is open.
class StreetSalePanel : public Component {
public:
    void UpdatePanel(const StreetSaleData& tier, bool open);
    void ActionDelegate();
    // The lock falls off.
    void UnlockPanel();

    Ref<SceneObject> lockPanel, lockObj, tickObj;
    Ref<PackContents> contents;
    Ref<Label> actionBtnText;
    Ref<Button> action;

private:
    void TakeFree();
    void PurchaseIAP();
    void ShowTaken();

    StreetSaleData tier;
    bool unlocked = false;
};
BOOST_DESCRIBE_STRUCT(StreetSalePanel, (Component),
                      (lockPanel, lockObj, tickObj, contents, actionBtnText, action, ActionDelegate))

}  // namespace brisklane
