#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/motion/Ease.h"

namespace engine {

// A value over time that passes exactly through its keys. Between two keys, it doesn't go beyond their values, unless
// the ease does. Before the first key and after the last one, it is constant.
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
    // Keys can be added in any order. An existing key at the same time is replaced.
    void Add(float time, float value, Ease ease = Ease::Smooth);

    // If `repeats` is true, the curve also has no kink between its end and its beginning.
    float At(float time, bool repeats = false) const;
    float Length() const { return keys.empty() ? 0 : keys.back().time; }

private:
    float Slope(std::size_t key, bool repeats) const;
    std::vector<Key> keys;
};
// Reads keys such as "0: 1, 0.3: 1.2 OutBack".
void ReadText(std::string_view text, Curve& value);

}  // namespace engine
