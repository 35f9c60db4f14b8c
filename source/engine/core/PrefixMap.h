#pragma once

#include <map>
#include <string>
#include <string_view>

namespace engine {

// Maps path prefixes to values. The longest matching prefix wins. Setting a prefix removes all longer ones below it.
template <class T>
class PrefixMap {
public:
    void Set(const std::string& prefix, T value) {
        std::erase_if(values, [&prefix](const auto& one) { return one.first.starts_with(prefix); });
        values[prefix] = std::move(value);
    }
    T Find(std::string_view path) const {
        T found{};
        for (const auto& [prefix, value] : values)
            if (path.starts_with(prefix)) found = value;
        return found;
    }
    bool IsEmpty() const { return values.empty(); }

private:
    std::map<std::string, T> values;
};

}  // namespace engine
