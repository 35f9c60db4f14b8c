#include "engine/core/WeakRef.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>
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

// Off for the address sanitizer, so that it finds accesses to freed objects.
#if defined(__SANITIZE_ADDRESS__)
constexpr bool isPooled = false;
#elif defined(__clang__)  // older versions don't define that
constexpr bool isPooled = !__has_feature(address_sanitizer);
#else
constexpr bool isPooled = true;
#endif
constexpr std::size_t grain = 64;
constexpr std::size_t largestPooled = isPooled ? 1024 : 0;
// For each size, a linked list of freed memory. Each block starts with the address of the next one.
std::array<void*, largestPooled / grain + 1> freed{};

std::size_t ListFor(std::size_t size) { return (size + grain - 1) / grain; }

}  // namespace

void* Pooled::operator new(std::size_t size) {
    const std::size_t list = ListFor(size);
    if (list >= freed.size()) return ::operator new(size);
    if (!freed[list]) return ::operator new(list* grain);
    return std::exchange(freed[list], *static_cast<void**>(freed[list]));
}

void Pooled::operator delete(void* memory, std::size_t size) {
    const std::size_t list = ListFor(size);
    if (list >= freed.size()) return ::operator delete(memory);
    *static_cast<void**>(memory) = std::exchange(freed[list], memory);
}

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
