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

// When something has happened, if it has. One that is stored and lies ahead comes from a clock that was wrong: it
// becomes now, or what waits for the time since then would never come.
struct PastMoment : std::optional<engine::Moment> {
    using optional::optional;
};

// How values stand in the profile: flags as 1 and 0, moments as file times, enumerations by name. A stored text that
// does not parse reads as the fallback, with a log line.
namespace saved {

int Read(const char* key, int fallback);
std::int64_t Read(const char* key, std::int64_t fallback);
float Read(const char* key, float fallback);
bool Read(const char* key, bool fallback);
std::string Read(const char* key, const std::string& fallback);
std::optional<engine::Moment> Read(const char* key, const std::optional<engine::Moment>& fallback);
PastMoment Read(const char* key, const PastMoment& fallback);

void Write(const char* key, int value);
void Write(const char* key, std::int64_t value);
void Write(const char* key, float value);
void Write(const char* key, bool value);
void Write(const char* key, const std::string& value);
void Write(const char* key, const std::optional<engine::Moment>& value);

void LogUnreadable(const char* key, std::string_view text);
}  // namespace saved

// What a whole number may be. Anything else comes from a damaged or foreign profile.
struct SavedRange {
    std::int64_t lowest = std::numeric_limits<std::int64_t>::min();
    std::int64_t highest = std::numeric_limits<std::int64_t>::max();
};

// One value of the player's profile. It lives in the profile store alone: reading looks there, setting writes there. A
// key that was never set reads as the fallback, which is never written; a number out of its range as the nearest in it.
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

    // Stops at the largest number instead of turning negative.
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
