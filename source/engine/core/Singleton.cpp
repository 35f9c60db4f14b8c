#include "engine/core/Singleton.h"

#include <utility>

namespace engine {
namespace {

auto& resets = *new std::vector<std::function<void()>>;

}  // namespace

void AtForgetting(std::function<void()> reset) { resets.push_back(std::move(reset)); }

void ForgetSingletons() {
    for (const auto& reset : std::exchange(resets, {})) reset();
}

}  // namespace engine
