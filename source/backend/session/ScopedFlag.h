#pragma once

namespace brisklane {

// Sets a flag while it exists. Use it in a coroutine to reset the flag even if the coroutine is destroyed early.
class ScopedFlag {
public:
    explicit ScopedFlag(bool& flag) : flag(flag) { flag = true; }
    ~ScopedFlag() { flag = false; }
    ScopedFlag(const ScopedFlag&) = delete;
    ScopedFlag& operator=(const ScopedFlag&) = delete;

private:
    bool& flag;
};

}  // namespace brisklane
