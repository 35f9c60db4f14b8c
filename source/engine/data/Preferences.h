#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

// Small settings of this device: integers, floats and texts by key. Main thread only. Reading never creates a key. A
// value of another type counts as missing.
class Preferences {
public:
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetText(std::string_view key, std::string_view fallback = {});
    // Adds 1, up to the largest int, and returns the new value.
    static int Increment(std::string_view key);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // The World also does this when the app is paused or quits.
    static void Save();
    // Waits until the saved values are on the disk, so that a power cut can't undo them. Returns false if saving
    // failed, or if there are unsaved changes.
    static bool FlushToDisk();
    // Drops unsaved changes, as if the process was killed. The next use reads the data folder again.
    static void Reload();
    // In the order in which the keys were first set.
    static const Value::Map& All();
};

}  // namespace engine
