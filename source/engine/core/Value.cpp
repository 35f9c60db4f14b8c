#include "engine/core/Value.h"

#include <algorithm>

namespace engine {

ValueMap::ValueMap() = default;
ValueMap::ValueMap(const ValueMap&) = default;
ValueMap::ValueMap(ValueMap&&) noexcept = default;
ValueMap& ValueMap::operator=(const ValueMap&) = default;
ValueMap& ValueMap::operator=(ValueMap&&) noexcept = default;
ValueMap::~ValueMap() = default;

ValueMap::ValueMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) Set(entry.key, entry.value);
}

void ValueMap::Set(std::string_view key, Value value) {
    if (Value* present = Find(key)) {
        *present = std::move(value);
    } else {
        entries.push_back({std::string(key), std::move(value)});
    }
}

const Value* ValueMap::Find(std::string_view key) const {
    auto entry = std::ranges::find(entries, key, &Entry::key);
    return entry == entries.end() ? nullptr : &entry->value;
}

Value* ValueMap::Find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }

bool ValueMap::Erase(std::string_view key) {
    return std::erase_if(entries, [key](const Entry& entry) { return entry.key == key; }) > 0;
}

std::size_t ValueMap::size() const { return entries.size(); }
const ValueMap::Entry* ValueMap::begin() const { return entries.data(); }
const ValueMap::Entry* ValueMap::end() const { return entries.data() + entries.size(); }

bool ValueMap::operator==(const ValueMap& other) const { return entries == other.entries; }

}  // namespace engine
