#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class Value;

// Maps strings to values, in the order in which the keys were first set.
class ValueMap {
public:
    struct Entry;

    ValueMap();
    ValueMap(std::initializer_list<Entry> entries);
    ValueMap(const ValueMap&);
    ValueMap(ValueMap&&) noexcept;
    ValueMap& operator=(const ValueMap&);
    ValueMap& operator=(ValueMap&&) noexcept;
    ~ValueMap();

    // If the key exists already, it keeps its position.
    void Set(std::string_view key, Value value);
    const Value* Find(std::string_view key) const;
    Value* Find(std::string_view key);
    bool Erase(std::string_view key);

    std::size_t size() const;
    bool empty() const { return size() == 0; }
    const Entry* begin() const;
    const Entry* end() const;

    bool operator==(const ValueMap& other) const;

private:
    struct Indices;
    std::size_t IndexOf(std::string_view key) const;

    std::vector<Entry> entries;
    std::unique_ptr<Indices> indices;  // `nullptr` in small maps
};

// Any JSON value. Integers keep all 64 bits. 32-bit floats are stored as such, because their text is shorter.
class Value {
public:
    using List = std::vector<Value>;
    using Map = ValueMap;

    Value();
    Value(std::nullptr_t);
    Value(bool flag);
    Value(std::int64_t number);
    Value(std::uint64_t number);
    template <std::signed_integral T>
    Value(T number) : Value(std::int64_t{number}) {}
    template <std::unsigned_integral T>
    Value(T number) : Value(std::uint64_t{number}) {}
    Value(float number);
    Value(double number);
    Value(const char* text);
    Value(std::string_view text);
    Value(std::string text);
    Value(List list);
    Value(Map map);
    template <class T>
    Value(const T*) = delete;  // otherwise pointers would silently become booleans
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    bool IsNone() const { return data.index() == 0; }
    // Returns the value if it has exactly this type, otherwise `nullptr`. T is bool, int64_t, uint64_t (only for
    // numbers too large for int64_t), float, double, std::string, List or Map.
    template <class T>
    const T* As() const {
        return std::get_if<T>(&data);
    }
    template <class T>
    T* As() {
        return std::get_if<T>(&data);
    }

    bool operator==(const Value&) const;

private:
    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string, List, Map> data;
};

struct ValueMap::Entry {
    std::string key;
    Value value;

    bool operator==(const Entry&) const = default;
};

}  // namespace engine
