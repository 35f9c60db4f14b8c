#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace brisklane {

// A record that this device or the profile keeps as JSON. None when there is none, or when the text is damaged: the
// backend knows it, too.
template <class Record>
std::optional<Record> ReadKept(std::string_view name, const std::string& text) {
    if (text.empty()) return {};
    engine::LogInfo("{} {}", name, text);
    try {
        return engine::FromJson<std::optional<Record>>(text);
    } catch (const engine::JsonError& error) {
        engine::LogWarning("{} can't be read: {}", name, error.what());
        return {};
    }
}

}  // namespace brisklane
