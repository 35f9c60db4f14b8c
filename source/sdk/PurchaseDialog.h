#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Label.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// The dialog of the simulated app store.
class PurchaseDialog : public Component {
public:
    // Returns the player's choice as a simulated reply, such as "bought". Returns "cancelled" if another system dialog
    // is open.
    static Task<std::string> Show(PurchaseService::Product product);

    WeakRef<Label> product, price;

    void Answer(std::string choice);

private:
    TaskSource<std::string> result;
};
BOOST_DESCRIBE_STRUCT(PurchaseDialog, (Component), (product, price, Answer))

}  // namespace brisklane
