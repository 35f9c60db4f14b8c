#pragma once

#include <mutex>
#include <utility>

namespace kit {

// What a test changes while its server may read it, on threads of its own.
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
