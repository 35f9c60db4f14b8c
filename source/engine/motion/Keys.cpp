/*
 * Takes key texts apart in two steps: SplitKeys separates times from values, and ReadNumberKey
 * turns one value into numbers and an ease.
 */
#include "engine/motion/Keys.h"

#include <cctype>

#include "engine/scene/ReadText.h"

namespace engine {

std::vector<WrittenKey> SplitKeys(std::string_view text) {
    std::vector<WrittenKey> keys;
    for (const std::string& item : SplitList(text)) {
        const auto colon = item.find(':');
        if (colon == item.npos) throw FormatException("\"" + item + "\" is not a key like \"0.3: 1\"");
        const auto from = item.find_first_not_of(' ', colon + 1);
        keys.push_back({static_cast<float>(ReadNumber(std::string_view(item).substr(0, colon))),
                        from == item.npos ? std::string() : item.substr(from)});
        // Equal times are refused too, so the times rise strictly.
        if (keys.size() > 1 && keys.back().time <= keys[keys.size() - 2].time)
            throw FormatException("the key at " + item.substr(0, colon) + " comes after a later one");
    }
    return keys;
}

std::optional<NumberKey> ReadNumberKey(std::string_view value) {
    if (value == "true" || value == "false") return NumberKey{{value == "true" ? 1.0f : 0.0f}, Ease::Hold};
    // Checked before looking for an ease, so that the last word of a text such as "Well done" is
    // never read as one.
    if (value.empty() || value.find_first_of("#-.0123456789") != 0) return std::nullopt;
    NumberKey key;
    // Only a last word that begins with a letter is an ease: "1.2 0.8 OutBack" leaves "1.2 0.8"
    // for the numbers.
    if (const auto space = value.rfind(' ');
        space != value.npos && std::isalpha(static_cast<unsigned char>(value[space + 1]))) {
        ReadText(value.substr(space + 1), key.ease);
        value = value.substr(0, space);
    }
    if (value[0] == '#') {
        Color color;
        ReadText(value, color);
        key.numbers = {color.r, color.g, color.b, color.a};
    } else {
        key.numbers = ReadNumbers(value);
    }
    return key;
}

}  // namespace engine
