#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Ease.h"

namespace engine {

// One of the keys in a text such as "0: 1, 0.3: 1.2 0.8 OutBack"
struct WrittenKey {
    float time;
    std::string value;
};
// Throws FormatException if the text is invalid, or if the keys are not sorted by time.
std::vector<WrittenKey> SplitKeys(std::string_view text);

struct NumberKey {
    std::vector<float> numbers;
    Ease ease = Ease::Smooth;
};
// Reads numbers, a colour or a boolean, and an optional ease. Returns std::nullopt for any other text.
std::optional<NumberKey> ReadNumberKey(std::string_view value);

}  // namespace engine
