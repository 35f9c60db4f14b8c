#pragma once

#include <functional>
#include <utility>

#include "engine/core/Log.h"

namespace engine {

// A scope guard: runs a function on every way out of a scope, even if an exception is thrown or a coroutine is
// destroyed. If the function itself throws, the exception is logged.
class Finally {
public:
    explicit Finally(std::function<void()> call) : call(std::move(call)) {}
    ~Finally() { CatchAndLog("end of a scope", call); }
    Finally(const Finally&) = delete;
    Finally& operator=(const Finally&) = delete;

private:
    const std::function<void()> call;
};

}  // namespace engine
