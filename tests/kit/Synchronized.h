#pragma once

#include <mutex>
#include <utility>

namespace kit {

// A value that a test can change while the threads of its server read it.
template <class Value>
class Synchronized {
public:
    explicit Synchronized(Value first = {}) : value(std::move(first)) {}

    void Set(Value now) {
        const std::lock_guard alone(lock);
        value = std::move(now);
    }
    Value Get() const {
        const std::lock_guard alone(lock);
        return value;
    }

private:
    mutable std::mutex lock;
    Value value;
};

}  // namespace kit
