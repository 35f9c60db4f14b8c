#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Ease.h"

namespace engine {

// The keys of clips and curves as they are written: "0: 1, 0.3: 1.2 0.8 OutBack".
struct WrittenKey {
    float time;
    std::string value;
};
// A FormatException when they are none or stand in the wrong order.
std::vector<WrittenKey> SplitKeys(std::string_view text);

struct NumberKey {
    std::vector<float> numbers;
    Ease ease = Ease::Smooth;
};
// Numbers, a colour or a switch, and perhaps an ease; none when the value is another text.
std::optional<NumberKey> ReadNumberKey(std::string_view value);

}  // namespace engine
