/*
 * Keeps the player's properties as texts in one map and saves the entire map whenever a value
 * changes. The constructor first loads the saved values and then sets the platform; all setters
 * end in `Set`, which updates the map and the file together.
 */
#include "privacy_growth/audience/AudienceManager.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/data/DataFolder.h"
#include "engine/data/Files.h"
#include "game/profile/CurrentPlayer.h"
#include "privacy_growth/consent/ConsentData.h"

namespace brisklane {

using namespace engine;

namespace {

std::filesystem::path CachePath() { return DataFolder::Root() / "audience" / "cache"; }

std::string ToText(bool flag) { return flag ? "true" : "false"; }

}  // namespace

// Errors in the cache are only logged, because all values are set again at each start.
AudienceManager::AudienceManager() {
    CatchAndLog("audience cache", [this] {
        const auto text = ReadFile(CachePath());
        if (!text) return;
        const Value cached = ParseJson(*text);
        // A cache that isn't a map is ignored, and so are single values that aren't texts.
        if (const auto* map = cached.As<Value::Map>())
            for (const auto& [key, value] : *map)
                if (const auto* known = value.As<std::string>()) parameters[key] = *known;
    });
    SetUserPlatform("android");
    CurrentPlayer::Instance().Left.Add([this] {
        // Clearing comes first, so that `Set` sees the platform as new and writes the file. This
        // replaces the last player's saved values too.
        parameters.clear();
        SetUserPlatform("android");
    });
}

void AudienceManager::SetUserAge(int age) {
    Set("age", std::to_string(age));
    SetUserIsCoppa(age < ConsentData::coppaAge);
}

void AudienceManager::SetUserIsCoppa(bool isCoppa) { Set("coppa", ToText(isCoppa)); }

void AudienceManager::SetUserIsPayer(bool isPayer) { Set("payer", ToText(isPayer)); }

void AudienceManager::Set(const char* key, const std::string& value) {
    // Avoids writing the file when a setter repeats a known value.
    if (const auto known = parameters.find(key); known != parameters.end() && known->second == value) return;
    parameters[key] = value;
    Value::Map cached;
    for (const auto& [name, text] : parameters) cached.Set(name, text);
    CatchAndLog("audience cache", [&cached] { ReplaceFileSoon(CachePath(), WriteJson(cached)); });
}

}  // namespace brisklane
