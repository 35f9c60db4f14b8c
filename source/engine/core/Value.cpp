/*
 * Keeps key-value pairs in a vector in insertion order. It finds them by linear search, or through
 * a sorted map from key to vector position once there have been more than 32. Lookups go through
 * IndexOf, which returns the number of entries if the key is absent. Set and Erase must change the
 * vector and the map together, or lookups return the wrong entry. The value type below wraps a
 * variant, and its constructors choose the alternative.
 */
#include "engine/core/Value.h"

#include <algorithm>
#include <map>

namespace engine {

// The index of each key. Sorted instead of hashed, because an attacker could choose keys that make a hash map slow.
struct ValueMap::Indices : std::map<std::string, std::size_t, std::less<>> {};

// Up to this size, a linear search is just as fast.
constexpr std::size_t maxWithoutIndices = 32;

ValueMap::ValueMap() = default;
// The map holds positions, not pointers, so a copy of it fits the copied vector.
ValueMap::ValueMap(const ValueMap& other)
    : entries(other.entries), indices(other.indices ? std::make_unique<Indices>(*other.indices) : nullptr) {}
ValueMap::ValueMap(ValueMap&&) noexcept = default;
ValueMap& ValueMap::operator=(const ValueMap& other) { return *this = ValueMap(other); }
ValueMap& ValueMap::operator=(ValueMap&&) noexcept = default;
ValueMap::~ValueMap() = default;

ValueMap::ValueMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) Set(entry.key, entry.value);
}

std::size_t ValueMap::IndexOf(std::string_view key) const {
    if (!indices) return static_cast<std::size_t>(std::ranges::find(entries, key, &Entry::key) - entries.begin());
    const auto known = indices->find(key);
    return known == indices->end() ? entries.size() : known->second;
}

void ValueMap::Set(std::string_view key, Value value) {
    if (Value* present = Find(key)) {
        *present = std::move(value);
        return;
    }
    entries.push_back({std::string(key), std::move(value)});
    if (indices) {
        indices->emplace(key, entries.size() - 1);
    } else if (entries.size() > maxWithoutIndices) {
        indices = std::make_unique<Indices>();
        // Runs when the 33rd entry is added, and indexes all of them, including the new one. Erase
        // doesn't drop the map again when entries become few.
        for (std::size_t place = 0; place < entries.size(); ++place) indices->emplace(entries[place].key, place);
    }
}

const Value* ValueMap::Find(std::string_view key) const {
    const std::size_t place = IndexOf(key);
    return place == entries.size() ? nullptr : &entries[place].value;
}

Value* ValueMap::Find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }

bool ValueMap::Erase(std::string_view key) {
    const std::size_t place = IndexOf(key);
    if (place == entries.size()) return false;
    if (indices) {
        indices->erase(indices->find(key));
        // Later entries move down by one: with a, b, c at 0, 1, 2, erasing b turns the 2 of c into
        // 1.
        for (auto& [other, its] : *indices)
            if (its > place) --its;
    }
    entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(place));
    return true;
}

std::size_t ValueMap::size() const { return entries.size(); }
const ValueMap::Entry* ValueMap::begin() const { return entries.data(); }
const ValueMap::Entry* ValueMap::end() const { return entries.data() + entries.size(); }

// Order counts: the same pairs set in another order are not equal.
bool ValueMap::operator==(const ValueMap& other) const { return entries == other.entries; }

// Everything that uses the variant is defined here, because it takes long to compile.
Value::Value() = default;
Value::Value(std::nullptr_t) {}
Value::Value(bool flag) : data(flag) {}
Value::Value(std::int64_t number) : data(number) {}
Value::Value(std::uint64_t number) : data(number) {
    // Stores 5 as int64_t whether it came in signed or unsigned, so that equal integers compare
    // equal. Only numbers from 2^63 on stay uint64_t.
    if (number <= INT64_MAX) data = static_cast<std::int64_t>(number);
}
Value::Value(float number) : data(number) {}
Value::Value(double number) : data(number) {}
Value::Value(const char* text) : data(std::string(text)) {}
Value::Value(std::string_view text) : data(std::string(text)) {}
Value::Value(std::string text) : data(std::move(text)) {}
Value::Value(List list) : data(std::move(list)) {}
Value::Value(Map map) : data(std::move(map)) {}
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

// The type counts, too: the integer 1 differs from the double 1.0.
bool Value::operator==(const Value& other) const { return data == other.data; }

}  // namespace engine
