#pragma once

#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

// Small settings of this device: one flat store of whole numbers, numbers and texts, usable at any time on the main
// thread. Reading never creates a key; a value of another kind counts as missing.
class Preferences {
public:
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetText(std::string_view key, std::string_view fallback = {});
    // Adds one, up to the largest number, and answers the new count.
    static int Increment(std::string_view key);
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // To the disk now. The world also does it when the app is paused or quits.
    static void Save();
    // Waits for the disk: a power cut can't take back what was saved. False when the disk has refused it.
    static bool FlushToDisk();
    // Forgets what was not saved, as a killed process does, and reads the data folder anew at the next use.
    static void Reload();
    // Everything, in the order in which the keys were first set.
    static const Value::Map& All();
};

}  // namespace engine
