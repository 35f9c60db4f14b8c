/*
 * Picks the few numbers that sum up a saved game out of its key-value items, replacing each
 * missing or unreadable one on its own, so that one damaged value doesn't hide the others.
 */
#include "game/profile/PlayerProgress.h"

#include <climits>
#include <fmt/core.h>

#include "engine/core/Log.h"
#include "engine/scene/ReadText.h"

namespace brisklane {

using namespace engine;

int NumberIn(const DataContainer& profile, const std::string& key, int fallback) {
    const std::optional<std::string> text = profile.GetValue(key);
    // A missing or empty value is normal and isn't logged, unlike a text that can't be parsed.
    if (!text || text->empty()) return fallback;
    try {
        // The parser gets the limits of int, so that the cast doesn't cut off a larger number.
        return static_cast<int>(ReadWholeNumber(*text, INT_MIN, INT_MAX));
    } catch (const FormatException&) {
        LogWarning("Can't read {} in a profile: expected a number, not {}", key, *text);
        return fallback;
    }
}

PlayerProgress PlayerProgress::Of(const DataContainer& profile) {
    const PlayerProgress atFirst;
    return {NumberIn(profile, "CurrentMatchThreeLevel", atFirst.Level), NumberIn(profile, "CoinsCount", atFirst.Coins),
            NumberIn(profile, "SuppliesCount", atFirst.Supplies)};
}

std::string PlayerProgress::ToString() const { return fmt::format("{} {} {}", Level, Coins, Supplies); }

std::string LastUploadKey(const std::string& deviceId) { return "LastUpload:" + deviceId; }

}  // namespace brisklane
