#pragma once

#include <functional>
#include <utility>

#include "engine/core/Log.h"

namespace engine {

// What is due on every way out of a scope: its end, an exception, a routine or task that never comes to its end.
class Finally {
public:
    explicit Finally(std::function<void()> call) : call(std::move(call)) {}
    ~Finally() { CatchAndLog("way out", call); }
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;

private:
    const std::function<void()> call;
};

}  // namespace engine
