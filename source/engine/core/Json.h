#pragma once

#include <string>
#include <string_view>

#include "engine/core/Exception.h"
#include "engine/core/Value.h"

namespace engine {

// A text that is no JSON, or one that does not fit the record which it should fill.
struct JsonError : Exception {
    using Exception::Exception;
};

// Throws JsonError when the text is not exactly one JSON value. Of a repeated key the last value stays.
Value ParseJson(std::string_view text);
// The same for a text that has to be an object. null is none.
Value::Map ParseObject(std::string_view text);

enum class JsonLayout { Compact, Indented };

// Texts keep their UTF-8 bytes; numbers that JSON cannot hold (not-a-number, infinities) are written as null.
std::string WriteJson(const Value& value, JsonLayout layout = JsonLayout::Compact);
std::string WriteJson(const Value::Map& map, JsonLayout layout = JsonLayout::Compact);
// A text as it is, all else as JSON: for those who take texts only.
std::string PlainText(const Value& value);

// --- records: structs whose members stand in their BOOST_DESCRIBE_STRUCT
//
//     struct Reward { int Coins = 0; std::optional<std::string> Note; };
//     BOOST_DESCRIBE_STRUCT(Reward, (), (Coins, Note))
//
//     auto reward = FromJson<Reward>(text);
//     std::string text = ToJson(reward);      // {"Coins":5,"Note":null}
//
// What a record's JSON needs takes seconds to compile, so it is made in one source file, best the record's own, which
// includes engine/core/Records.h and says RECORD_JSON(Reward).

// A member whose key in JSON is not its name. A record lists them as `static constexpr JsonKey jsonKeys[]`.
struct JsonKey {
    std::string_view member;
    std::string_view key;
};

// What a reading makes of members that the text leaves out, and of enumerations.
enum class JsonRules {
    General,     // left as the record's constructor set them; enumerations by name or number
    FieldNames,  // zero, false, empty, whatever the constructor set; enumerations by number
    Settings,    // as FieldNames; enumerations by name or number
    Overlay,     // numbers and flags become zero; texts, lists, maps and records keep what the target holds
};

template <class T>
Value ToValue(const T& record);

// Fills a record that exists; it may be partly filled when the reading throws JsonError.
template <class T>
void ReadInto(T& target, const Value& value, JsonRules rules = JsonRules::General);

template <class T>
std::string ToJson(const T& record, JsonLayout layout = JsonLayout::Compact) {
    return WriteJson(ToValue(record), layout);
}

// Throws JsonError for a text that is no JSON or that does not fit; unknown members are skipped. Ask for a
// std::optional when the whole text may be null.
template <class T>
T FromJson(std::string_view text, JsonRules rules = JsonRules::General) {
    const Value value = ParseJson(text);
    if constexpr (!requires(T & record) { record.reset(); })
        if (value.IsNone()) throw JsonError("null is no record");
    T record{};
    ReadInto(record, value, rules);
    return record;
}

}  // namespace engine
