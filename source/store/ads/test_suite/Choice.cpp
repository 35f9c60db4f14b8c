/*
 * Cycles through a list of words by index, redrawing the label after each change; only a step
 * raises Changed, filling the list does not.
 */
#include "store/ads/test_suite/Choice.h"

#include <algorithm>

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(Choice);

void Choice::SetOptions(std::vector<std::string> offered, const std::string& chosen) {
    options = std::move(offered);
    const auto found = std::ranges::find(options, chosen);
    index = found == options.end() ? 0 : static_cast<std::size_t>(found - options.begin());
    ShowChosen();
}

void Choice::Step(std::size_t steps) {
    // Wraps round both ends: with three words at index 0, OnMinus adds 2 and lands on the last.
    index = (index + steps) % options.size();
    ShowChosen();
    Changed(Chosen());
}

void Choice::ShowChosen() { value->text = Chosen().empty() ? "usual" : Chosen(); }

}  // namespace brisklane
