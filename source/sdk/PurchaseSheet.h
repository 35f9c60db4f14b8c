#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Label.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// The dialog of the simulated app store.
class PurchaseSheet : public Component {
public:
    // Returns the player's choice as a simulated reply, such as "bought". Returns "cancelled" if another system dialog
    // is open.
    static Task<std::string> Ask(PurchaseService::Product product);

    WeakRef<Label> product, price;

    void Answer(std::string choice);

private:
    TaskSource<std::string> answer;
};
BOOST_DESCRIBE_STRUCT(PurchaseSheet, (Component), (product, price, Answer))

}  // namespace brisklane
