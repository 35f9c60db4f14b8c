#include "engine/core/WeakRef.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
namespace {

struct Slots {
    std::vector<std::uint32_t> generations;
    std::vector<std::uint32_t> free;
};

Slots& AllSlots() {
    static Slots& slots = *new Slots;  // never destroyed: used until the process exits
    return slots;
}

}  // namespace

constinit const std::uint32_t* WeakRefTarget::generations = nullptr;

WeakRefTarget::WeakRefTarget() {
    Slots& slots = AllSlots();
    if (slots.free.empty()) {
        slots.free.push_back(static_cast<std::uint32_t>(slots.generations.size()));
        slots.generations.push_back(0);
        generations = slots.generations.data();
    }
    slot = slots.free.back();
    slots.free.pop_back();
    generation = slots.generations[slot];
}

WeakRefTarget::~WeakRefTarget() {
    Expire();
    AllSlots().free.push_back(slot);
}

void WeakRefTarget::Expire() {
    std::uint32_t& current = AllSlots().generations[slot];
    if (current == generation) ++current;
}

void ThrowMissingReference(const char* function) {
    // Extract the type from "… [with T = brisklane::Item]", because it helps to find the bug.
    const std::string_view text = function;
    const auto from = text.find("T = ");
    const auto to = text.find_first_of(";]", from);
    const std::string type(from == text.npos ? text : text.substr(from + 4, to - from - 4));
    throw MissingReference("a " + type + " was used that no longer exists or was never set");
}

}  // namespace engine
