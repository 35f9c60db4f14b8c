#pragma once

#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11.hpp>
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/scene/Markup.h"

namespace engine {

class NamedCall;

// These functions read the values in scene files. If a text is invalid, they throw a FormatException that says what is
// valid. To support another type, define a ReadText for it next to that type.
void ReadText(std::string_view text, bool& value);
void ReadText(std::string_view text, std::string& value);
void ReadText(std::string_view text, Vec2& value);   // "1 2", or "3" for both
void ReadText(std::string_view text, Color& value);  // "#8040ff", "#8040ff80"
void ReadText(std::string_view text, NamedCall& value);
double ReadNumber(std::string_view text);
long long ReadWholeNumber(std::string_view text, long long least, long long most);

template <std::floating_point T>
void ReadText(std::string_view text, T& value) {
    value = static_cast<T>(ReadNumber(text));
}
template <std::integral T>
requires(!std::same_as<T, bool>) void ReadText(std::string_view text, T& value) {
    value = static_cast<T>(ReadWholeNumber(text, static_cast<long long>(std::numeric_limits<T>::min()),
                                           static_cast<long long>(std::min<unsigned long long>(
                                               std::numeric_limits<T>::max(), std::numeric_limits<long long>::max()))));
}
template <class T>
requires std::is_enum_v<T>
void ReadText(std::string_view text, T& value) {
    std::vector<std::string_view> names;
    bool found = false;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto member) {
        names.push_back(member.name);
        if (text != member.name) return;
        value = member.value;
        found = true;
    });
    if (!found) throw FormatException("no \"" + std::string(text) + "\"; " + Suggest(text, names));
}

// Reads a text such as "a, b, c".
std::vector<std::string> SplitList(std::string_view text);
// Reads a text such as "1 2.5 3".
std::vector<float> ReadNumbers(std::string_view text);

}  // namespace engine
