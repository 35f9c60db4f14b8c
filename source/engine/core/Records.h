// Converts structs to JSON and back. Json.h explains how to use it. Include this file only where you write RECORD_JSON,
// and in source files with small structs of their own. It also includes Boost.Describe.
//
// Members may be booleans, numbers, enumerations, strings, structs, Value, std::optional and smart pointers (null when
// empty), std::vector, std::array and maps (whose keys are strings, integers or enumerations).
#pragma once

#include <array>
#include <boost/describe.hpp>
#include <boost/mp11/algorithm.hpp>
#include <charconv>
#include <limits>
#include <memory>
#include <optional>

#include "engine/core/Json.h"
#include "engine/core/Suggest.h"

namespace engine {

namespace records {

// The path to the value that is being read, for error messages.
struct Place {
    // Points to the place of the surrounding value, which lives on the stack of the calling
    // function, so a Place must not outlive that call. Null marks the outermost value.
    const Place* outer = nullptr;
    // Empty for the items of a list, which are told apart by `index`.
    std::string_view member = {};
    std::size_t index = 0;
};

[[noreturn]] void Fail(const Place& place, std::string_view problem);
[[noreturn]] void FailType(const Place& place, std::string_view expected, const Value& found);

// The bounds differ in sign so that together they can span both signed and unsigned 64-bit types.
std::int64_t ReadInteger(const Value& value, std::int64_t lowest, std::uint64_t highest, const Place& place);
double ReadFloating(const Value& value, const Place& place);
// Warns that the enumeration has no name for this number, but only while a WarningCollector lives. A newer build may
// have written it.
void WarnUnknownValue(std::int64_t number, const Place& place);

// True if T is made from the template Form, as in isA<std::optional<int>, std::optional>.
template <class T, template <class...> class Form>
inline constexpr bool isA = false;
template <class... Arguments, template <class...> class Form>
inline constexpr bool isA<Form<Arguments...>, Form> = true;

// JsonConverter is only declared in general, so this is false unless a specialisation is visible
// where T is converted.
template <class T>
concept HasJsonConverter = requires(const T& value) {
    JsonConverter<T>::Write(value);
};
template <class T>
concept Nullable = isA<T, std::optional> || isA<T, std::unique_ptr> || isA<T, std::shared_ptr>;
template <class T>
concept MapLike = requires {
    typename T::key_type;
    typename T::mapped_type;
};
template <class T>
concept Record = boost::describe::has_describe_members<T>::value;

// Includes inherited public members, so a struct and its described bases share one flat JSON
// object.
template <class T>
using Members = boost::describe::describe_members<T, boost::describe::mod_public | boost::describe::mod_inherited>;

// Returns the member's own name if the struct has no jsonKeys or doesn't list the member there.
template <class T>
constexpr std::string_view KeyOf(std::string_view member) {
    if constexpr (requires { T::jsonKeys; }) {
        for (const JsonKey& renamed : T::jsonKeys) {
            if (renamed.member == member) return renamed.key;
        }
    }
    return member;
}

// Writes an enumeration key by name, or as a number if it has none. KeyFromText accepts both
// forms.
template <class T>
std::string KeyText(const T& key) {
    if constexpr (std::is_enum_v<T>) {
        if constexpr (boost::describe::has_describe_enumerators<T>::value) {
            if (const char* name = boost::describe::enum_to_string(key, nullptr)) return name;
        }
        return std::to_string(static_cast<std::underlying_type_t<T>>(key));
    } else if constexpr (std::integral<T>) {
        return std::to_string(key);
    } else {
        return std::string(key);
    }
}

template <class T>
T IntegerFromText(std::string_view text, const Place& place, const std::vector<std::string_view>& names = {}) {
    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be the number: "12a" stops at "a" and fails, as does a number too large
    // for T.
    if (error != std::errc() || end != text.data() + text.size())
        Fail(place, names.empty() ? "expected a whole number" : "unknown name; " + Suggest(text, names));
    return number;
}

// Tries the names first and then a number. The names are collected only once no name has matched,
// for the suggestion in the error message.
template <class T>
T EnumFromText(std::string_view text, const Place& place) {
    std::vector<std::string_view> names;
    if constexpr (boost::describe::has_describe_enumerators<T>::value) {
        T named{};
        // Copied into a string because a string_view need not end with a null character, which
        // this function relies on.
        if (boost::describe::enum_from_string(std::string(text).c_str(), named)) return named;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
            [&names](auto known) { names.emplace_back(known.name); });
    }
    return static_cast<T>(IntegerFromText<std::underlying_type_t<T>>(text, place, names));
}

template <class T>
T KeyFromText(const std::string& text, const Place& place) {
    if constexpr (std::is_enum_v<T>) {
        return EnumFromText<T>(text, place);
    } else if constexpr (std::integral<T>) {
        return IntegerFromText<T>(text, place);
    } else {
        return T(text);
    }
}

// The first matching branch decides, so the order matters: a JsonConverter overrides the other
// forms, and whatever matches none of them is written as a list.
template <class T>
Value Write(const T& value) {
    if constexpr (HasJsonConverter<T>) {
        return JsonConverter<T>::Write(value);
    } else if constexpr (std::is_enum_v<T>) {
        // Enumerations are written as numbers here, although as map keys they are written by name.
        return static_cast<std::underlying_type_t<T>>(value);
    } else if constexpr (Nullable<T>) {
        return value ? Write(*value) : Value();
    } else if constexpr (std::constructible_from<Value, const T&>) {
        return Value(value);
    } else if constexpr (MapLike<T>) {
        Value::Map map;
        for (const auto& [key, item] : value) map.Set(KeyText(key), Write(item));
        return map;
    } else if constexpr (Record<T>) {
        Value::Map map;
        boost::mp11::mp_for_each<Members<T>>(
            [&](auto member) { map.Set(KeyOf<T>(member.name), Write(value.*member.pointer)); });
        return map;
    } else {
        Value::List list;
        // Naming the item type converts the proxy that an iterator may yield, as with
        // std::vector<bool>.
        for (const auto& item : value) list.push_back(Write<typename T::value_type>(item));
        return list;
    }
}

template <class T>
void Read(const Value& value, T& target, JsonRules rules, const Place& place);

// Walks through the members of the struct, not the keys of the map, so each member is settled even
// if its key is missing.
template <class T>
void ReadRecord(const Value::Map& map, T& target, JsonRules rules, const Place& place) {
    static const Value none;
    boost::mp11::mp_for_each<Members<T>>([&](auto member) {
        auto& field = target.*member.pointer;
        using Field = std::remove_reference_t<decltype(field)>;
        const Value* found = map.Find(KeyOf<T>(member.name));
        // Whether a missing member is reset instead of keeping its value.
        bool zeroed = rules == JsonRules::Overlay ? std::is_arithmetic_v<Field> || std::is_enum_v<Field>
                                                  : rules != JsonRules::General;
        // Overlay treats null like a missing key: for {"Cost": null} a number becomes 0, while a
        // string keeps its value.
        bool given = found && !(rules == JsonRules::Overlay && found->IsNone());
        if (!given && !zeroed) return;
        // A missing member is read as null, so Read resets it by its type, and a nested struct
        // applies the same rules to its own members. Error messages show the member's name, not
        // its renamed key.
        Read(found ? *found : none, field, rules, Place{&place, member.name});
    });
}

// Reads by type, with null standing for both an explicit null and a missing member that must be
// reset. The branches mirror those of Write, but null is handled separately in each, because it
// empties some types and is an error for others.
template <class T>
void Read(const Value& value, T& target, JsonRules rules, const Place& place) {
    const bool absent = value.IsNone();
    if constexpr (std::same_as<T, Value>) {
        target = value;
    } else if constexpr (Nullable<T>) {
        if (absent) {
            target.reset();
        } else if constexpr (isA<T, std::optional>) {
            // Starts from a new value, so nothing of the old one remains, even for members that
            // the JSON leaves out.
            Read(value, target.emplace(), rules, place);
        } else {
            using Item = std::remove_const_t<typename T::element_type>;
            // Read completely before it replaces the old item, so an error leaves the pointer as
            // it was.
            auto item = std::make_unique<Item>();
            Read(value, *item, rules, place);
            target = std::move(item);
        }
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || HasJsonConverter<T>) {
        // Under General, null goes on to the branches below, where a boolean or a number refuses
        // it and a JsonConverter decides for itself.
        if (absent && rules != JsonRules::General) {
            target = T{};
        } else if constexpr (HasJsonConverter<T>) {
            target = JsonConverter<T>::Read(value);
        } else if constexpr (std::same_as<T, bool>) {
            auto* flag = value.As<bool>();
            if (!flag) FailType(place, "true or false", value);
            target = *flag;
        } else if constexpr (std::integral<T>) {
            using Limits = std::numeric_limits<T>;
            // ReadInteger has checked the range of T, so the cast loses nothing.
            target = static_cast<T>(ReadInteger(value, Limits::min(), Limits::max(), place));
        } else if constexpr (std::floating_point<T>) {
            target = static_cast<T>(ReadFloating(value, place));
        } else if (auto* name = value.As<std::string>(); name && rules != JsonRules::FieldNames) {
            target = EnumFromText<T>(*name, place);
        } else {
            // Also reached by a text under FieldNames, which reading as a number then refuses. A
            // number without a name is kept and only warned about.
            std::underlying_type_t<T> number{};
            Read(value, number, rules, place);
            target = static_cast<T>(number);
            if constexpr (boost::describe::has_describe_enumerators<T>::value)
                if (!boost::describe::enum_to_string(target, nullptr)) WarnUnknownValue(number, place);
        }
    } else if constexpr (std::same_as<T, std::string>) {
        auto* text = value.As<std::string>();
        // Null becomes an empty text under all rules, even General.
        if (!text && !absent) FailType(place, "a text", value);
        target = text ? *text : std::string();
    } else if constexpr (std::same_as<T, Value::Map> || MapLike<T> || Record<T>) {
        static const Value::Map empty;
        // For a struct, null acts like {}: General keeps the members as they are, and the other
        // rules reset them as if their keys were missing.
        auto* map = absent ? &empty : value.As<Value::Map>();
        if (!map) FailType(place, "an object", value);
        if constexpr (std::same_as<T, Value::Map>) {
            target = *map;
        } else if constexpr (Record<T>) {
            ReadRecord(*map, target, rules, place);
        } else {
            // Replaces the old entries instead of merging with them, under Overlay too.
            target.clear();
            for (const auto& [key, item] : *map) {
                Place inside{&place, key};
                // Keys that convert to the same value share an entry: with integer keys, "1" and
                // "01" are read into one item, one after the other.
                Read(item, target[KeyFromText<typename T::key_type>(key, inside)], rules, inside);
            }
        }
    } else {
        static const Value::List empty;
        auto* list = absent ? &empty : value.As<Value::List>();
        if (!list) FailType(place, "a list", value);
        // Tells lists that can grow from std::array, whose length is fixed.
        if constexpr (requires { target.resize(0); }) {
            target.clear();
            target.resize(list->size());
        } else {
            target = T{};
            // A std::array of three numbers accepts [1,2,3], refuses [1,2] and becomes all zeros
            // on null.
            if (!absent && list->size() != target.size()) Fail(place, "the list has the wrong length");
        }
        for (std::size_t i = 0; i < list->size(); ++i) {
            // Read into a separate item because std::vector<bool> can't give a reference to a
            // bool.
            typename T::value_type item{};
            Read((*list)[i], item, rules, Place{&place, {}, i});
            target[i] = std::move(item);
        }
    }
}

}  // namespace records

// Json.h only declares this template and ReadInto. A source file that doesn't include this header
// links to the code that RECORD_JSON generates elsewhere, and fails to link without it.
template <class T>
Value ToValue(const T& record) {
    return records::Write(record);
}

template <class T>
void ReadInto(T& target, const Value& value, JsonRules rules) {
    // The empty Place is the root of the paths, so an error in the outermost value itself is
    // reported without a path.
    records::Read(value, target, rules, records::Place());
}

}  // namespace engine

// Generates the JSON code of a struct for all source files. Use it at global scope.
#define RECORD_JSON(...)                                        \
    template engine::Value engine::ToValue(const __VA_ARGS__&); \
    template void engine::ReadInto(__VA_ARGS__&, const engine::Value&, engine::JsonRules);
