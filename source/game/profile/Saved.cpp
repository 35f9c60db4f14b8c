/*
 * Reads and writes single values of the player's profile, with one overload per type for the Saved
 * template. Numbers, flags and times share one way of handling unreadable text, while strings are
 * returned as they are. The store is looked up on every call, so nothing here holds on to it.
 */
#include "game/profile/Saved.h"

#include "engine/core/Exception.h"
#include "engine/core/Log.h"
#include "engine/core/WrongClock.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"

namespace brisklane::saved {
namespace {

// Only a FormatException leads to the fallback; others reach the caller. The value is then fetched
// again as plain text for the log.
template <class T, class Reading>
T OrFallback(const char* key, const T& fallback, Reading reading) {
    try {
        return reading(*CustomDataManager::Instance());
    } catch (const FormatException&) {
        LogUnreadable(key, CustomDataManager::Instance()->GetString(key, ""));
        return fallback;
    }
}

}  // namespace

int Read(const char* key, int fallback) {
    // The fallback serves twice: the store gets it for a missing key, and OrFallback returns it
    // for unreadable text.
    return OrFallback(key, fallback, [&](const CustomDataManager& store) { return store.GetInt(key, fallback); });
}
std::int64_t Read(const char* key, std::int64_t fallback) {
    return OrFallback(key, fallback, [&](const CustomDataManager& store) { return store.GetLong(key, fallback); });
}
float Read(const char* key, float fallback) {
    return OrFallback(key, fallback, [&](const CustomDataManager& store) { return store.GetFloat(key, fallback); });
}
// The conversion to int selects the int overload; with a bool, this function would call itself
// forever. Any number except 0 counts as true.
bool Read(const char* key, bool fallback) { return Read(key, int{fallback}) != 0; }
std::string Read(const char* key, const std::string& fallback) {
    return CustomDataManager::Instance()->GetString(key, fallback);
}
std::optional<UtcTime> Read(const char* key, const std::optional<UtcTime>& fallback) {
    return OrFallback(key, fallback,
                      [&](const CustomDataManager& store) { return FromFileTime(store.GetString(key, "")); });
}
PastTime Read(const char* key, const PastTime& fallback) {
    // The cast selects the overload for plain times, since a PastTime would lead back to this
    // function.
    std::optional<UtcTime> moment = Read(key, static_cast<const std::optional<UtcTime>&>(fallback));
    if (moment && IsInFuture(*moment)) {
        LogWarning("The profile's {} is in the future, using the current time instead", key);
        moment = Clock::UtcNow();
        CustomDataManager::Instance()->AddString(key, ToFileTime(*moment));
    }
    PastTime past;
    if (moment) past.emplace(*moment);
    return past;
}

void Write(const char* key, int value) { CustomDataManager::Instance()->SetInt(key, value); }
void Write(const char* key, std::int64_t value) { CustomDataManager::Instance()->SetLong(key, value); }
void Write(const char* key, float value) { CustomDataManager::Instance()->SetFloat(key, value); }
// The flag converts to 1 or 0.
void Write(const char* key, bool value) { CustomDataManager::Instance()->SetInt(key, value); }
void Write(const char* key, const std::string& value) { CustomDataManager::Instance()->SetString(key, value); }
void Write(const char* key, const std::optional<UtcTime>& value) {
    // A missing time is written as an empty text, which replaces an earlier time.
    CustomDataManager::Instance()->SetString(key, value ? ToFileTime(*value) : "");
}

void LogUnreadable(const char* key, std::string_view text) {
    LogWarning("The saved {} can't be read: \"{}\"", key, text);
}

}  // namespace brisklane::saved
