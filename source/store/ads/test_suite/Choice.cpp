#include "store/ads/test_suite/Choice.h"

#include <algorithm>

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(Choice);

void Choice::Offer(std::vector<std::string> offered, const std::string& chosen) {
    words = std::move(offered);
    const auto found = std::ranges::find(words, chosen);
    index = found == words.end() ? 0 : static_cast<std::size_t>(found - words.begin());
    ShowChosen();
}

void Choice::Turn(std::size_t steps) {
    index = (index + steps) % words.size();
    ShowChosen();
    Changed(Chosen());
}

void Choice::ShowChosen() { value->text = Chosen().empty() ? "usual" : Chosen(); }

}  // namespace brisklane
