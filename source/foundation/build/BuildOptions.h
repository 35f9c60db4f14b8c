// Options for a build. Files contain their ids: {"id": "gradle"}.
#pragma once

#include <array>
#include <boost/algorithm/string/predicate.hpp>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Records.h"

namespace brisklane {

using namespace engine;

// The numeric values of these enumerators serve as indexes into the `ids` below. Insert, remove or
// reorder enumerators and ids together, and give the enumerators no values of their own.
enum class AndroidSigning { Development, Upload };
enum class AndroidMinificationType { None, ProGuard, Gradle };
enum class CompressionType { Default, LZ4, LZ4HC };
enum class ScriptingImplementationType { Interpreted, Default, JustInTime };

// The ids in the order of the enumerators, and the default for unknown ids.
template <class Option>
struct OptionSet;
template <>
struct OptionSet<AndroidSigning> {
    static constexpr std::array<std::string_view, 2> ids{"development", "upload"};
    static constexpr auto fallback = AndroidSigning::Development;
};
template <>
struct OptionSet<AndroidMinificationType> {
    static constexpr std::array<std::string_view, 3> ids{"none", "proguard", "gradle"};
    static constexpr auto fallback = AndroidMinificationType::None;
};
template <>
struct OptionSet<CompressionType> {
    static constexpr std::array<std::string_view, 3> ids{"Default", "LZ4", "LZ4HC"};
    static constexpr auto fallback = CompressionType::Default;
};
// `Default` has index 1 here, so it's written as "ahead-of-time", and there is no id "default".
// Such an id in a file still gives `Default`, through the fallback.
template <>
struct OptionSet<ScriptingImplementationType> {
    static constexpr std::array<std::string_view, 3> ids{"interpreted", "ahead-of-time", "just-in-time"};
    static constexpr auto fallback = ScriptingImplementationType::Default;
};

// True for enums with an `OptionSet`. It keeps the JSON converter below from applying to other
// types.
template <class Option>
concept BuildOption = requires {
    OptionSet<Option>::ids;
};

template <BuildOption Option>
std::string_view ToId(Option option) {
    // `at` throws `std::out_of_range` for a number that has no enumerator, such as one made by a
    // cast.
    return OptionSet<Option>::ids.at(static_cast<std::size_t>(option));
}
// Ignores case.
template <BuildOption Option>
Option OptionFromId(std::string_view id) {
    const auto& ids = OptionSet<Option>::ids;
    // For `AndroidMinificationType`, "Gradle" matches "gradle" at index 2, which is cast to
    // `Gradle`. An id that matches nothing gives the fallback without an error or a log message.
    for (std::size_t index = 0; index < ids.size(); ++index)
        if (boost::iequals(ids[index], id)) return static_cast<Option>(index);
    return OptionSet<Option>::fallback;
}

}  // namespace brisklane

template <brisklane::BuildOption Option>
struct engine::JsonConverter<Option> {
    static Value Write(Option option) {
        Value::Map map;
        map.Set("id", std::string(brisklane::ToId(option)));
        return map;
    }
    static Option Read(const Value& value) {
        std::map<std::string, std::string> members;
        ReadInto(members, value);
        // If the object has no "id", `[]` adds an empty string, which matches no option, so the
        // result is the fallback.
        return brisklane::OptionFromId<Option>(members["id"]);
    }
};
