#pragma once

#include <algorithm>
#include <boost/describe/enum_from_string.hpp>
#include <boost/describe/enum_to_string.hpp>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"

namespace brisklane {

// The time of a past event, or no value if it hasn't happened. A stored time in the future comes from a wrong clock.
// It's replaced by the current time, because the game would otherwise wait too long for everything that depends on it.
struct PastTime : std::optional<engine::UtcTime> {
    using optional::optional;
};

// Formats in the profile: flags are 1 or 0, times are file times, and enumerators are stored by name. If a text can't
// be parsed, these functions log a warning and return the fallback.
namespace saved {

int Read(const char* key, int fallback);
std::int64_t Read(const char* key, std::int64_t fallback);
float Read(const char* key, float fallback);
bool Read(const char* key, bool fallback);
std::string Read(const char* key, const std::string& fallback);
std::optional<engine::UtcTime> Read(const char* key, const std::optional<engine::UtcTime>& fallback);
PastTime Read(const char* key, const PastTime& fallback);

void Write(const char* key, int value);
void Write(const char* key, std::int64_t value);
void Write(const char* key, float value);
void Write(const char* key, bool value);
void Write(const char* key, const std::string& value);
void Write(const char* key, const std::optional<engine::UtcTime>& value);

void LogUnreadable(const char* key, std::string_view text);
}  // namespace saved

// The valid range of a whole number. Numbers outside come from a damaged or manipulated profile.
struct SavedRange {
    std::int64_t lowest = std::numeric_limits<std::int64_t>::min();
    std::int64_t highest = std::numeric_limits<std::int64_t>::max();
};

// A value in the player's profile. It has no copy of its own: reading and writing go directly to the profile. If the
// key doesn't exist, the fallback is returned, but never written. Numbers outside the range are clamped.
template <class T>
class Saved {
public:
    explicit constexpr Saved(const char* key, T fallback = T(), SavedRange range = {})
        : key(key), fallback(std::move(fallback)), range(range) {}
    Saved(const Saved&) = delete;

    T Get() const {
        if constexpr (std::is_enum_v<T>) {
            const std::string name = saved::Read(key, std::string());
            T value = fallback;
            if (!name.empty() && !boost::describe::enum_from_string(name.c_str(), value))
                saved::LogUnreadable(key, name);
            return value;
        } else if constexpr (std::same_as<T, int> || std::same_as<T, std::int64_t>) {
            return static_cast<T>(std::clamp<std::int64_t>(saved::Read(key, fallback), range.lowest, range.highest));
        } else {
            return saved::Read(key, fallback);
        }
    }
    operator T() const { return Get(); }

    void Set(const T& value) {
        if constexpr (std::is_enum_v<T>)
            saved::Write(key, std::string(boost::describe::enum_to_string(value, "")));
        else
            saved::Write(key, value);
    }
    Saved& operator=(const T& value) {
        Set(value);
        return *this;
    }
    Saved& operator=(const Saved& other) { return *this = other.Get(); }

    // Stops at the limits of the type instead of overflowing.
    void Add(T amount) requires std::same_as<T, int> || std::same_as<T, std::int64_t> {
        T sum;
        if (__builtin_add_overflow(Get(), amount, &sum))
            sum = amount > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
        Set(sum);
    }

private:
    const char* key;
    T fallback;
    SavedRange range;
};

}  // namespace brisklane
