/*
 * Compares the top-level keys of two objects and logs each one that the known object lacks,
 * together with the valid keys.
 */
#include "engine/data/UnknownKeys.h"

#include <fmt/ranges.h>

#include "engine/core/Log.h"

namespace engine {

void WarnAboutUnknownKeys(std::string_view file, const Value& given, const Value& known) {
    const auto *members = given.As<Value::Map>(), *valid = known.As<Value::Map>();
    // Values that are not objects have no keys to compare.
    if (!members || !valid) return;
    std::vector<std::string> names;
    for (const auto& entry : *valid) names.push_back(entry.key);
    for (const auto& entry : *members)
        if (!valid->Find(entry.key))
            LogWarning("settings/{}: the game doesn't know \"{}\"; there are {}", file, entry.key,
                       fmt::join(names, ", "));
}

}  // namespace engine
