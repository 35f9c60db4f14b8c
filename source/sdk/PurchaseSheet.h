#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Label.h"
#include "sdk/PurchaseService.h"

namespace brisklane {

// What the player sees of the simulated store.
class PurchaseSheet : public Component {
public:
    // What the player chooses, in the words of the simulation; "cancelled" while another sheet is open.
    static Task<std::string> Ask(PurchaseService::Product product);

    WeakRef<Label> product, price;

    void Answer(std::string choice);

private:
    TaskSource<std::string> answer;
};
BOOST_DESCRIBE_STRUCT(PurchaseSheet, (Component), (product, price, Answer))

}  // namespace brisklane
