#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/motion/Ease.h"

namespace engine {

// A value over time, through keys. It meets every key's value exactly, never swings beyond its keys unless an ease
// says so, and holds the first and last value outside of them.
class Curve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        Ease ease = Ease::Smooth;  // on the way to this key
    };

    Curve() = default;
    Curve(std::initializer_list<Key> keys) {
        for (const Key& key : keys) Add(key.time, key.value, key.ease);
    }
    // In any order; one at the same time is replaced.
    void Add(float time, float value, Ease ease = Ease::Smooth);

    float At(float time) const;
    // The time of the last key.
    float Length() const { return keys.empty() ? 0 : keys.back().time; }
    const std::vector<Key>& Keys() const { return keys; }

private:
    float Slope(std::size_t key) const;
    std::vector<Key> keys;
};
// "0: 1, 0.3: 1.2 OutBack"
void ReadText(std::string_view text, Curve& value);

}  // namespace engine
