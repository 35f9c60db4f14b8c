/*
 * Formats numbers and durations for players, reads numbers from texts, and provides calculations
 * and device checks for other modules. The helpers at the top do the shared work: `ReadInt` serves
 * number lists and version comparisons, `ControlsOf` serves both curves, and `Shorten` serves the
 * overloads of `FormatNumber`. Two things are remembered between calls: the skill points, which
 * are a saved value, and the queue of screens, which is only kept in memory.
 */
#include "game/utilities/Utility.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fmt/ranges.h>
#include <numbers>
#include <numeric>
#include <optional>

#include "engine/core/Exception.h"
#include "engine/core/Format.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/Saved.h"

namespace brisklane::Utility {
namespace {

struct TimeUnit {
    std::int64_t seconds;
    std::int64_t wrap;  // how many make the next larger unit
    const char* letter;
    const char* one;
    const char* many;
};
// Must be sorted from the largest unit to the smallest, as the formatting loop stops early. A year
// has 12 months of 30 days, so 360 days. Years have no larger unit, so their `wrap` is too large
// to matter.
constexpr TimeUnit timeUnits[] = {
    {31'104'000, INT64_MAX, "y ", " year ", " years "},
    {2'592'000, 12, "m ", " month ", " months "},
    {86'400, 30, "d ", " day ", " days "},
    {3'600, 24, "h ", " hour ", " hours "},
    {60, 60, "m ", " min ", " mins "},
    {1, 60, "s ", " sec ", " secs "},
};

// Most other languages use a decimal comma.
std::string WithDecimalSign(std::string number) {
    const std::string language = Device::Facts().Culture.substr(0, 2);
    // An unknown language keeps the point. With "de-DE", "1.5K" becomes "1,5K".
    const bool hasPoint = language.empty() || language == "en" || language == "ja" || language == "ko";
    if (!hasPoint) std::ranges::replace(number, '.', ',');
    return number;
}

// Divides by the largest size that the number reaches: 1,500,000 with two decimal places becomes
// "1.50M". Numbers below 1,000, including all negative ones, are written in full.
template <class Number>
std::string Shorten(Number number, int decimalPlace) {
    struct Size {
        float least;
        const char* patterns[3];
    };
    static constexpr Size sizes[] = {{1e9f, {"{0:0}B", "{0:0.0}B", "{0:0.00}B"}},
                                     {1e6f, {"{0:0}M", "{0:0.0}M", "{0:0.00}M"}},
                                     {1e3f, {"{0:0}K", "{0:0.0}K", "{0:0.00}K"}}};
    // `decimalPlace` is also the index into `patterns`. Any other value turns the abbreviation
    // off.
    if (decimalPlace >= 0 && decimalPlace <= 2) {
        for (const Size& size : sizes)
            if (number >= static_cast<Number>(size.least))
                return WithDecimalSign(Format(size.patterns[decimalPlace], static_cast<float>(number) / size.least));
    }
    return WithDecimalSign(Format("{0}", number));
}

std::optional<int> ReadInt(std::string_view text) {
    const auto begin = text.find_first_not_of(' ');
    if (begin == text.npos) return std::nullopt;
    text = text.substr(begin, text.find_last_not_of(' ') - begin + 1);
    // `from_chars` doesn't accept a plus sign, so it's removed here. In "+-5" it stays, so that
    // the text is rejected instead of being read as -5.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Also rejects numbers that don't fit into an int, and texts with a valid beginning, such as
    // "12b".
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// Returns the part up to the next dot and removes it from `version`. Returns "0" at the end.
std::string_view NextPart(std::optional<std::string_view>& version) {
    if (!version) return "0";
    const auto dot = version->find('.');
    const std::string_view part = version->substr(0, dot);
    // The end is marked by no value instead of an empty text, because a last part can be empty:
    // "1." consists of "1" and "".
    if (dot == version->npos)
        version.reset();
    else
        version->remove_prefix(dot + 1);
    return part;
}

struct ControlPoints {
    Vec2 firstQuarter;
    Vec2 lastQuarter;
    Vec2 offset;  // offset of the control points, to the left
};
// For a line from (0, 0) to (10, 0) and 25 percent, the quarter points are (2.5, 0) and (7.5, 0),
// and the offset is (0, 5), half the length of the line.
ControlPoints ControlsOf(Vec2 start, Vec2 end, float percentage) {
    const Vec2 direction = end - start;
    // The offset is proportional to the length of the line, so `direction` doesn't need to be normalised.
    const Vec2 offset = Vec2{-direction.y, direction.x} * (2 * percentage / 100);
    return {start + direction * 0.25f, start + direction * 0.75f, offset};
}

bool IsLetter(char sign) { return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z'); }
bool IsLetterOrDigit(char sign) { return IsLetter(sign) || (sign >= '0' && sign <= '9'); }
// Names may contain letters of other alphabets, but must not start or end with one.
bool IsWordCharacter(char sign) {
    // Bytes from 0x80 belong to UTF-8 characters outside ASCII. Without the cast, they would be
    // negative where char is signed, and the comparison would fail.
    return IsLetterOrDigit(sign) || sign == '_' || static_cast<unsigned char>(sign) >= 0x80;
}

bool IsName(std::string_view name, std::string_view extraCharacters) {
    // The check for an empty name must come first, since `front` and `back` need at least one
    // character.
    return !name.empty() && IsLetterOrDigit(name.front()) && IsLetterOrDigit(name.back()) &&
           std::ranges::all_of(name, [&](char sign) {
               return IsWordCharacter(sign) || extraCharacters.find(sign) != extraCharacters.npos;
           });
}

const PlayerSkillLevelConfig& SkillConfig() { return Miscellaneous().PlayerSkillLevelConfigData; }
// Created for each call, so the initial value is taken from the current configuration.
Saved<int> SkillPoints() { return Saved<int>("SkillPoints", SkillConfig().InitSkillPoints); }

constexpr std::size_t maxQueuedScreens = 3;
std::vector<std::string> screens;
const OnProcessReset forget([] { screens.clear(); });

}  // namespace

std::string FormatTime(std::int64_t seconds, bool showSeconds) {
    if (seconds >= day) return Format("{0:0}d {1:00}h", seconds / day, seconds % day / hour);
    if (seconds >= hour) return Format("{0:0}h {1:00}m", seconds / hour, seconds % hour / 60);
    // Counts the minute that has begun, so that a running countdown doesn't show "0m": 59 seconds
    // give "1m", and 60 give "2m".
    if (!showSeconds) return Format("{0:0}m", seconds / 60 + 1);
    if (seconds < 60) return Format("{0:0}s", seconds);
    return Format("{0:0}m {1:00}s", seconds / 60, seconds % 60);
}

// Unlike the overload above, this one pads hours, minutes and seconds to two digits even in first
// place: 3,660 seconds give "01h 01m" instead of "1h 01m".
std::string FormatTime(int seconds) {
    if (seconds >= day) return Format("{0:0}d {1:00}h", seconds / day, seconds % day / hour);
    if (seconds >= hour) return Format("{0:00}h {1:00}m", seconds / hour, seconds % hour / 60);
    if (seconds >= 60) return Format("{0:00}m {1:00}s", seconds / 60, seconds % 60);
    return Format("{0:00}s", seconds);
}

// Rounds down to a single unit, so 7,199 seconds are still "1h".
std::string FormatTimeToRound(int seconds) {
    if (seconds >= day) return Format("{0:0}d", seconds / day);
    if (seconds >= hour) return Format("{0:0}h", seconds / hour);
    if (seconds >= 60) return Format("{0:0}m", seconds / 60);
    return Format("{0:0}s", seconds);
}

std::string ConvertSecondsToReadableTime(std::int64_t totalSeconds, bool shortStrings, bool fullDenominations) {
    std::string text;
    // Counts units from the largest one shown, even if the second is zero and left out. 86,460
    // seconds are a day, no hours and a minute: the loop ends after the hours, and the result is
    // "1d".
    int shown = 0;
    for (const TimeUnit& unit : timeUnits) {
        // The division counts whole units, and the remainder takes away those that the next larger
        // unit already covers. For 90,000 seconds, that's 25 hours in total, but 1 after the day.
        const std::int64_t count = totalSeconds / unit.seconds % unit.wrap;
        const bool lastResort = text.empty() && unit.seconds == 1;
        if (fullDenominations || count > 0 || lastResort) {
            text += std::to_string(count) + (shortStrings ? unit.letter : count < 2 ? unit.one : unit.many);
        }
        // Only show a second unit if it's directly below the largest one.
        if (!text.empty() && ++shown == 2 && !fullDenominations) break;
    }
    // Removes the space that ends each unit's text. There is always one, because seconds are
    // written if nothing else was, even for 0.
    if (!fullDenominations) text.pop_back();
    return text;
}

std::string FormatNumber(std::int64_t number, int decimalPlace) { return Shorten(number, decimalPlace); }
std::string FormatNumber(int number, int decimalPlace) { return Shorten(std::int64_t{number}, decimalPlace); }
std::string FormatNumber(float number, int decimalPlace) { return Shorten(number, decimalPlace); }

std::vector<int> StringToIntArray(std::span<const std::string> texts) {
    std::vector<int> numbers;
    for (const std::string& text : texts) {
        const auto number = ReadInt(text);
        if (!number) throw FormatException("\"" + text + "\" isn't a whole number");
        numbers.push_back(*number);
    }
    return numbers;
}

int IsVersionLater(std::string_view first, std::string_view second) {
    std::optional<std::string_view> left = first, right = second;
    while (left || right) {
        const auto a = ReadInt(NextPart(left));
        const auto b = ReadInt(NextPart(right));
        // Compares parts as numbers, so "1.10" is larger than "1.9". A version that has ended
        // continues with zeros, which makes "1.2" equal to "1.2.0".
        if (a && b && *a != *b) return *a < *b ? -1 : 1;
    }
    return 0;
}

// Always 8 hours behind UTC, without daylight saving time, so days on this clock always have 24
// hours.
LocalTime PstNow() { return LocalTime(Clock::UtcNow().time_since_epoch() - std::chrono::hours(8)); }

int GetCurrentWeekOfYear() {
    using namespace std::chrono;
    const auto today = floor<days>(Clock::UtcNow());
    const sys_days firstDay = year_month_day(today).year() / January / 1;
    // Days from Monday to January 1. Weeks start on Monday, and week 1 is the one with January 1,
    // even if it's short. If that day is a Thursday, this is 3: January 4 gives (3 + 3) / 7 + 1 =
    // 1, and January 5 gives (4 + 3) / 7 + 1 = 2.
    const int intoWeek = static_cast<int>(weekday(firstDay).iso_encoding()) - 1;
    return static_cast<int>((today - firstDay).count() + intoWeek) / 7 + 1;
}

double ConvertToTimestamp(LocalTime reading) {
    return std::chrono::duration<double, std::milli>(reading.time_since_epoch()).count();
}

LocalTime ConvertTimeStampToDateTime(double milliseconds) {
    return LocalTime(ToTicks(std::chrono::duration<double, std::milli>(milliseconds)));
}

bool IsEventProbable(float eventProbability) { return IsProbable(Random::Rules(), eventProbability); }

std::vector<int> SelectItemsFromProbabilitiesList(std::span<const int> probabilities, int numOfItemsToSelect) {
    std::vector<int> selected;
    const int total = std::accumulate(probabilities.begin(), probabilities.end(), 0);
    for (int draw = 0; draw < numOfItemsToSelect; ++draw) {
        const int drawn = Random::Rules().Range(0, total);
        int sum = 0;
        for (std::size_t index = 0; index < probabilities.size(); ++index) {
            sum += probabilities[index];
            // Selects the first index at which the running sum reaches the drawn number. With
            // weights 2 and 3, a draw of 3 passes index 0 (sum 2) and stops at index 1 (sum 5).
            if (sum < drawn) continue;
            selected.push_back(static_cast<int>(index));
            break;
        }
    }
    return selected;
}

CubicPath GetBezierPath(Vec2 startPosition, Vec2 endPosition, float controlPointMagnitudeDistancePercentage) {
    const ControlPoints controls = ControlsOf(startPosition, endPosition, controlPointMagnitudeDistancePercentage);
    return {startPosition, controls.firstQuarter + controls.offset, controls.lastQuarter - controls.offset,
            endPosition};
}

CubicPath GetBezierPathOnesideCurve(Vec2 startPosition, Vec2 endPosition, float controlPointMagnitudeDistancePercentage,
                                    bool right) {
    const ControlPoints controls = ControlsOf(startPosition, endPosition, controlPointMagnitudeDistancePercentage);
    const Vec2 offset = right ? -controls.offset : controls.offset;
    return {startPosition, controls.firstQuarter + offset, controls.lastQuarter + offset, endPosition};
}

// Turns the arm from the centre to `from` by up to 180 degrees. From (0, 0) to (2, 0), the centre
// is (1, 0), and `t` = 0.5 gives (1, -1).
Vec2 SlerpC(Vec2 from, Vec2 to, float t) {
    const Vec2 middle = (from + to) * 0.5f;
    const Vec2 arm = from - middle;
    const float angle = std::clamp(t, 0.0f, 1.0f) * std::numbers::pi_v<float>;
    const float sine = std::sin(angle), cosine = std::cos(angle);
    return middle + Vec2{arm.x * cosine - arm.y * sine, arm.x * sine + arm.y * cosine};
}

float Lerp(float f1, float f2, float f3, float t) {
    // Each half of `t` is stretched to the range from 0 to 1. For the values 0, 10 and 20, `t` =
    // 0.75 is halfway through the second half and gives 15.
    if (t <= 0.5f) return std::lerp(f1, f2, std::clamp(2 * t, 0.0f, 1.0f));
    return std::lerp(f2, f3, std::clamp(2 * (t - 0.5f), 0.0f, 1.0f));
}

SceneObject* FindInDecendents(std::string_view name, const SceneObject& parent) { return parent.FindDescendant(name); }

Sprite GetSprFromPath(const std::filesystem::path& path) {
    const auto bytes = ReadFile(path);
    return bytes ? Sprite::FromImage(*bytes, path.stem().string()) : Sprite();
}

// Only asks the device whether it has a connection, not whether a server answers.
bool CheckInternet() { return Device::InternetReachability() != Reachability::None; }

std::string GetCountryCode() {
    const std::string& region = Device::Facts().Region;
    return region.empty() ? "ZZ" : region;
}

bool IsAndroidAppInstalled(std::string_view packageName) {
    const std::vector<std::string>& installed = Device::Facts().InstalledApps;
    return std::ranges::find(installed, packageName) != installed.end();
}

int GetSkillPoints() { return SkillPoints(); }
void SetSkillPoints(int sp) { SkillPoints() = sp; }

PlayerSkillLevel GetSkillLevel() {
    const std::vector<int>& bands = SkillConfig().SkillPointBands;
    const auto band = std::ranges::find_if(bands, [sp = GetSkillPoints()](int limit) { return sp < limit; });
    // Points at or above the last limit stay in the last band, and no more than five levels are
    // used. With limits 10, 20 and 30, 15 points give level 1, and 50 points give level 2 instead
    // of 3. Without bands, the level is 0.
    const std::ptrdiff_t last = std::clamp<std::ptrdiff_t>(std::ssize(bands) - 1, 0, 4);
    return static_cast<PlayerSkillLevel>(std::min(band - bands.begin(), last));
}

bool IsValidEmail(std::string_view emailaddress) {
    const auto at = emailaddress.find('@');
    const auto lastDot = emailaddress.rfind('.');
    if (at == emailaddress.npos || lastDot == emailaddress.npos || lastDot < at) return false;

    const std::string_view country = emailaddress.substr(lastDot + 1);
    if (country.size() < 2 || country.size() > 9 || !std::ranges::all_of(country, IsLetter)) return false;
    if (!IsName(emailaddress.substr(0, at), "-.")) return false;
    // Checks each name between the @ sign and the last dot. As `begin` isn't beyond that dot,
    // `find` always succeeds. A second @ sign fails here, because `IsName` doesn't allow it.
    for (std::size_t begin = at + 1; begin <= lastDot;) {
        const auto dot = emailaddress.find('.', begin);
        const std::string_view name = emailaddress.substr(begin, dot - begin);
        if (name.size() < 2 || !IsName(name, "-")) return false;
        begin = dot + 1;
    }
    return true;
}

void AddScreensInQueue(std::string_view screenName) {
    screens.emplace_back(screenName);
    // Drops the oldest screen, which is at the front, so the queue holds the last three in the
    // order they were added.
    if (screens.size() > maxQueuedScreens) screens.erase(screens.begin());
}

std::string GetQueuedScreens() { return fmt::format("{}", fmt::join(screens, ",")); }

std::string GetPreviousScreen() { return screens.size() < 2 ? std::string() : screens[1]; }

}  // namespace brisklane::Utility
