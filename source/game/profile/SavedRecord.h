#pragma once

#include <optional>
#include <string>

#include "engine/core/Exception.h"
#include "engine/core/Json.h"
#include "game/profile/Saved.h"

namespace brisklane {

// Reads the JSON `text` that is saved under `key`. Returns no value if the text is empty or can't be read. The latter
// is logged. T needs a RECORD_JSON.
template <class T>
std::optional<T> ReadSavedRecord(const char* key, const std::string& text) {
    if (text.empty()) return {};
    try {
        return engine::FromJson<T>(text);
    } catch (const engine::JsonError&) {
        saved::LogUnreadable(key, text);
        return {};
    }
}

}  // namespace brisklane
