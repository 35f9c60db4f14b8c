/*
 * Reads typed values from a map and reports mismatches as a `JsonError` that names the member. The
 * readers look members up through `Get`, so a missing member is refused just like a null one.
 */
#include "server/framework/Fields.h"

#include <algorithm>
#include <cstdlib>
#include <fmt/core.h>

#include "engine/core/Json.h"
#include "engine/core/OneLine.h"

namespace server {
namespace {

[[noreturn]] void Refuse(std::string_view name, std::string_view expected) {
    throw JsonError(fmt::format("\"{}\": expected {}", name, expected));
}

}  // namespace

const Value& Fields::Get(std::string_view name) const {
    // `Get` returns a reference, so the value for missing members must outlive the call.
    static const Value none;
    const Value* found = map.Find(name);
    return found ? *found : none;
}

std::string Fields::Text(std::string_view name, std::size_t longest) const {
    const auto* text = Get(name).As<std::string>();
    if (!text) Refuse(name, "a text");
    if (text->size() > longest) Refuse(name, "a shorter text");
    if (longest != std::string::npos && OnOneLine(*text) != *text) Refuse(name, "a text without control characters");
    return *text;
}
std::int64_t Fields::Integer(std::string_view name, std::int64_t least, std::int64_t most) const {
    const auto* number = Get(name).As<std::int64_t>();
    if (!number) Refuse(name, "a whole number");
    if (*number < least || *number > most) Refuse(name, fmt::format("a number from {} to {}", least, most));
    return *number;
}
bool Fields::Flag(std::string_view name) const {
    if (const auto* flag = Get(name).As<bool>()) return *flag;
    // Numbers other than 0 and 1 are accepted too, and count as true.
    if (const auto* number = Get(name).As<std::int64_t>()) return *number != 0;
    Refuse(name, "true or false");
}
// The reference points into `map`. The overload for temporaries therefore returns a copy.
const Value::List& Fields::List(std::string_view name) const& {
    if (const auto* list = Get(name).As<Value::List>()) return *list;
    Refuse(name, "a list");
}
Fields Fields::Map(std::string_view name) const {
    if (const auto* map = Get(name).As<Value::Map>()) return Fields(*map);
    Refuse(name, "an object");
}

bool Fields::Has(std::string_view name) const { return !Get(name).IsNone(); }
// The fallback isn't checked against `longest`. A member that is present must still be a valid
// text.
std::string Fields::TextOr(std::string_view name, std::string fallback, std::size_t longest) const {
    return Has(name) ? Text(name, longest) : std::move(fallback);
}

// With `most` = 50, "70x" gives 50 and "-3" gives 0. Numbers too large for 64 bits end at `most`,
// because `strtoll` returns its largest value for them. `most` must not be negative.
std::int64_t ParseClamped(std::int64_t most, const std::string& text) {
    return std::clamp<std::int64_t>(std::strtoll(text.c_str(), nullptr, 10), 0, most);
}

}  // namespace server
