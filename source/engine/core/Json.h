#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Exception.h"
#include "engine/core/Value.h"

namespace engine {

struct JsonError : Exception {
    using Exception::Exception;
};

// Throws JsonError unless the text is exactly one JSON value. If a key is repeated, its last value counts.
Value ParseJson(std::string_view text);
// Like ParseJson, but also throws JsonError if the value is not an object.
Value::Map ParseObject(std::string_view text);

// A JSON file that people edit. Unlike `ParseJson`, it refuses repeated keys, because only one of their values would
// count. The running game has to accept them, because saved and published files may contain them.
class JsonSource {
public:
    // Throws a JsonError that names the file, the line and a remedy.
    JsonSource(std::string file, std::string text);

    Value value;

    // Adds the file and the line to an error message. Finds the line by the part with which the message begins, such as
    // "BoosterList[0].Cost: ", or else by the rarest name that the message contains.
    std::string Locate(const std::string& message) const;

private:
    std::string file, text;
    std::map<std::string, int> lines;  // of objects and members, by paths such as "BoosterList.0.Cost"
};

enum class JsonLayout { Compact, Indented };

// Writes strings in UTF-8. NaN and infinities become null, because JSON can't express them.
std::string WriteJson(const Value& value, JsonLayout layout = JsonLayout::Compact);
std::string WriteJson(const Value::Map& map, JsonLayout layout = JsonLayout::Compact);
// Returns a string as it is, without quotes. Returns other values as JSON.
std::string PlainText(const Value& value);

// --- Structs as JSON: list their members with BOOST_DESCRIBE_STRUCT
//
//     struct Reward { int Coins = 0; std::optional<std::string> Note; };
//     BOOST_DESCRIBE_STRUCT(Reward, (), (Coins, Note))
//
//     auto reward = FromJson<Reward>(text);
//     std::string text = ToJson(reward);      // {"Coins":5,"Note":null}
//
// The code that converts a struct takes seconds to compile. So generate it in only one source file, preferably the
// struct's own: include engine/core/Records.h and write RECORD_JSON(Reward).

// A member whose key in JSON differs from its name. List all of them in the struct as `static constexpr JsonKey
// jsonKeys[]`.
struct JsonKey {
    std::string_view member;
    std::string_view key;
};

enum class JsonRules {
    General,     // missing members keep their value; enumerations by name or number
    FieldNames,  // missing members become 0, false or empty; enumerations by number only
    Settings,    // missing members become 0, false or empty; enumerations by name or number
    Overlay,     // missing numbers, flags and enumerations become 0; other missing members keep their value
};

// Defines the JSON of a type that is neither a described struct nor a plain value. Specialise it with two static
// functions: `Value Write(const T&)` and `T Read(const Value&)`, which throws JsonError. Declare them in the type's own
// header. Otherwise, files that don't know them would convert the type differently.
template <class T>
struct JsonConverter;

template <class T>
Value ToValue(const T& record);

// Reads into an existing struct. It may be partly changed when JsonError is thrown.
template <class T>
void ReadInto(T& target, const Value& value, JsonRules rules = JsonRules::General);

template <class T>
std::string ToJson(const T& record, JsonLayout layout = JsonLayout::Compact) {
    return WriteJson(ToValue(record), layout);
}

// Throws JsonError if the text isn't valid JSON or doesn't fit T. Skips unknown members. If the text may be null, use a
// std::optional.
template <class T>
T FromJson(std::string_view text, JsonRules rules = JsonRules::General) {
    const Value value = ParseJson(text);
    if constexpr (!requires(T & record) { record.reset(); })
        if (value.IsNone()) throw JsonError("expected a value, not null");
    T record{};
    ReadInto(record, value, rules);
    return record;
}

}  // namespace engine
