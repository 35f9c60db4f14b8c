/*
 * Parses texts from content files into typed values, and throws a FormatException that quotes a
 * text it can't use. The numeric readers trim the text and then insist that std::from_chars uses
 * all of it, so trailing characters are an error and not ignored. ReadNumbers applies ReadNumber
 * to each word, and the Vec2 overload builds on it.
 */
#include "engine/scene/ReadText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/core.h>
#include <system_error>

#include "engine/scene/ComponentType.h"

namespace engine {
namespace {

std::string_view Trim(std::string_view text) {
    const auto from = text.find_first_not_of(" \t\r\n");
    // Without this, a blank text would reach substr with npos, which throws std::out_of_range.
    if (from == text.npos) return {};
    return text.substr(from, text.find_last_not_of(" \t\r\n") - from + 1);
}

[[noreturn]] void Fail(std::string_view text, const char* wanted) {
    throw FormatException("\"" + std::string(text) + "\" is not " + wanted);
}

}  // namespace

void ReadText(std::string_view text, bool& value) {
    if (text != "true" && text != "false") Fail(text, "true or false");
    value = text == "true";
}

void ReadText(std::string_view text, std::string& value) { value = text; }

double ReadNumber(std::string_view text) {
    text = Trim(text);
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character it can't use, so "1.5x" leaves `end` short of the
    // text's end. It accepts "inf" and "nan", which isfinite rejects.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) Fail(text, "a number");
    return value;
}

long long ReadWholeNumber(std::string_view text, long long least, long long most) {
    text = Trim(text);
    long long value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // For a number too large for long long, from_chars still moves `end` past the digits. So it
    // gets through here, and the next check names the range.
    if (error == std::errc::invalid_argument || end != text.data() + text.size()) Fail(text, "a whole number");
    if (error != std::errc() || value < least || value > most)
        Fail(text, fmt::format("between {} and {}", least, most).c_str());
    return value;
}

std::vector<float> ReadNumbers(std::string_view text) {
    std::vector<float> numbers;
    text = Trim(text);
    while (!text.empty()) {
        const auto end = std::min(text.find_first_of(" \t\r\n"), text.size());
        numbers.push_back(static_cast<float>(ReadNumber(text.substr(0, end))));
        text = Trim(text.substr(end));
    }
    return numbers;
}

void ReadText(std::string_view text, Vec2& value) {
    const std::vector<float> numbers = ReadNumbers(text);
    if (numbers.size() == 1)
        value = {numbers[0], numbers[0]};
    else if (numbers.size() == 2)
        value = {numbers[0], numbers[1]};
    else
        Fail(text, "one number or two");
}

void ReadText(std::string_view text, Color& value) {
    unsigned bits = 0;
    const bool shaped = (text.size() == 7 || text.size() == 9) && text[0] == '#';
    const char* end = text.data() + text.size();
    if (!shaped || std::from_chars(text.data() + 1, end, bits, 16).ptr != end) Fail(text, "a colour like #ff8040");
    // Without alpha the colour is opaque: #ff8040 becomes 0xff8040ff, and the parts are 1,
    // 128/255, 64/255 and 1.
    if (text.size() == 7) bits = bits << 8 | 0xff;
    const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    value = {part(24), part(16), part(8), part(0)};
}

void ReadText(std::string_view text, NamedCall& value) { value = NamedCall(std::string(text)); }

std::vector<std::string> SplitList(std::string_view text) {
    std::vector<std::string> items;
    // A blank text gives no items, but empty items between commas stay: "a,,b" gives "a", "" and
    // "b".
    if (Trim(text).empty()) return items;
    for (;;) {
        const auto comma = text.find(',');
        items.emplace_back(Trim(text.substr(0, comma)));
        if (comma == text.npos) return items;
        text.remove_prefix(comma + 1);
    }
}

}  // namespace engine
