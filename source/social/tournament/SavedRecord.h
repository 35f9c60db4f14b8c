#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace brisklane {

// Parses a struct that is saved as JSON on this device or in the profile. Returns `std::nullopt` if the text is empty
// or damaged: the backend has the data, too.
template <class Record>
std::optional<Record> ReadSaved(std::string_view name, const std::string& text) {
    if (text.empty()) return {};
    engine::LogInfo("{} {}", name, text);
    try {
        return engine::FromJson<std::optional<Record>>(text);
    } catch (const engine::JsonError& error) {
        engine::LogWarning("Can't read {}: {}", name, error.what());
        return {};
    }
}

}  // namespace brisklane
