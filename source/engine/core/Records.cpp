/*
 * Supports the templates in Records.h with the parts that don't depend on the type of the struct:
 * error messages with a path, and the reading of numbers. The two read functions either return a
 * number or throw through FailType, which ends in Fail.
 */
#include "engine/core/Records.h"

#include <fmt/core.h>

#include "engine/core/WarningCollector.h"

namespace engine::records {
namespace {

// Builds the path from the outermost place inwards. The member "BoosterList", index 0 and the
// member "Cost" give "BoosterList[0].Cost". The outermost place adds nothing.
std::string PathTo(const Place& place) {
    if (!place.outer) return {};
    std::string path = PathTo(*place.outer);
    if (place.member.empty()) return path + fmt::format("[{}]", place.index);
    return path.empty() ? std::string(place.member) : path + '.' + std::string(place.member);
}

}  // namespace

void Fail(const Place& place, std::string_view problem) {
    std::string path = PathTo(place);
    throw JsonError(path.empty() ? std::string(problem) : fmt::format("{}: {}", path, problem));
}

// Names only the type of texts, lists and objects, because messages are logged and the contents may be secret.
void FailType(const Place& place, std::string_view expected, const Value& found) {
    std::string text = WriteJson(found);
    if (text.starts_with('"')) text = "a text";
    if (text.starts_with('{')) text = "an object";
    if (text.starts_with('[')) text = "a list";
    Fail(place, fmt::format("expected {}, not {}", expected, text));
}

std::int64_t ReadInteger(const Value& value, std::int64_t lowest, std::uint64_t highest, const Place& place) {
    if (auto* number = value.As<std::int64_t>()) {
        // Negative numbers skip the second comparison, because its cast would turn -1 into a huge
        // number.
        if (*number >= lowest && (*number < 0 || static_cast<std::uint64_t>(*number) <= highest)) return *number;
    } else if (auto* large = value.As<std::uint64_t>(); large && *large <= highest) {
        // Above the signed maximum this wraps: 2^64 - 1 returns as -1, and the caller's cast to
        // the unsigned type restores it.
        return static_cast<std::int64_t>(*large);
    }
    FailType(place, fmt::format("a whole number from {} to {}", lowest, highest), value);
}

double ReadFloating(const Value& value, const Place& place) {
    if (auto* real = value.As<double>()) return *real;
    if (auto* single = value.As<float>()) return *single;
    if (auto* number = value.As<std::int64_t>()) return static_cast<double>(*number);
    if (auto* large = value.As<std::uint64_t>()) return static_cast<double>(*large);
    FailType(place, "a number", value);
}

void WarnUnknownValue(std::int64_t number, const Place& place) {
    if (WarningCollector::IsActive()) LogWarning("{}: the game doesn't know the value {}", PathTo(place), number);
}

}  // namespace engine::records
