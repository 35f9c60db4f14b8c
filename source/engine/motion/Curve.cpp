/*
 * Keeps keys sorted by time and computes the values between them. At finds the two keys around a
 * time and blends them with the ease of the later one, or, for Smooth, with a cubic whose slopes
 * come from Slope. ReadText builds a curve from text with the helpers of Keys.h.
 */
#include "engine/motion/Curve.h"

#include <algorithm>

#include "engine/core/Exception.h"
#include "engine/motion/Keys.h"

namespace engine {

void Curve::Add(float time, float value, Ease ease) {
    const auto place =
        std::lower_bound(keys.begin(), keys.end(), time, [](const Key& key, float at) { return key.time < at; });
    // No two keys may share a time, or Slope would divide by zero.
    if (place != keys.end() && place->time == time)
        *place = {time, value, ease};
    else
        keys.insert(place, {time, value, ease});
}

// Returns 0 at peaks. Elsewhere, returns a slope between those of both sides that doesn't carry the curve beyond a key.
float Curve::Slope(std::size_t key, bool repeats) const {
    const std::size_t last = keys.size() - 1;
    const auto rise = [this](std::size_t from) {
        return (keys[from + 1].value - keys[from].value) / (keys[from + 1].time - keys[from].time);
    };
    if (!repeats && key == 0) return rise(0);
    if (!repeats && key == last) return rise(last - 1);
    // When repeating, the first and the last key count as the same point: both use the last
    // section as `before` and the first as `after`, so their slopes match.
    const float before = rise(key == 0 ? last - 1 : key - 1), after = rise(key == last ? 0 : key);
    // The harmonic mean stays near the flatter side: 1 and 3 give 1.5, not 2.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
}

float Curve::At(float time, bool repeats) const {
    if (keys.empty()) return 0;
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float at, const Key& key) { return at < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;

    const Key& from = next[-1];
    const float span = next->time - from.time;
    const float fraction = (time - from.time) / span;
    if (next->ease != Ease::Smooth) return from.value + (next->value - from.value) * Eased(next->ease, fraction);

    const auto index = static_cast<std::size_t>(next - keys.begin());
    const float square = fraction * fraction, cube = square * fraction;
    const float progress = 3 * square - 2 * cube;
    // The slopes are per second but `fraction` runs from 0 to 1, hence the factor `span`. Halfway,
    // `progress` is 0.5 and equal slopes cancel out.
    return from.value + (next->value - from.value) * progress +
           (cube - 2 * square + fraction) * span * Slope(index - 1, repeats) +
           (cube - square) * span * Slope(index, repeats);
}

void ReadText(std::string_view text, Curve& value) {
    value = {};
    for (const auto& [time, written] : SplitKeys(text)) {
        const auto key = ReadNumberKey(written);
        if (!key || key->numbers.size() != 1) throw FormatException("\"" + written + "\" is not a number");
        value.Add(time, key->numbers[0], key->ease);
    }
}

}  // namespace engine
