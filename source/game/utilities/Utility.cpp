#include "game/utilities/Utility.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <vector>

#include "engine/core/Format.h"
#include "engine/core/Singleton.h"
#include "engine/device/Device.h"
#include "game/config/records/MiscellaneousData.h"
#include "game/profile/Saved.h"

namespace brisklane::Utility {
namespace {

constexpr std::size_t maxQueuedScreens = 3;
std::vector<std::string> screens;
const OnProcessReset forget([] { screens.clear(); });

// Most other languages use a decimal comma.
std::string WithDecimalSign(std::string number) {
    const std::string language = Device::Facts().Culture.substr(0, 2);
    const bool hasPoint = language.empty() || language == "en" || language == "ja" || language == "ko";
    if (!hasPoint) std::ranges::replace(number, '.', ',');
    return number;
}

template <class Number>
std::string Shorten(Number number, int decimalPlace) {
    struct Size {
        float least;
        const char* patterns[3];
    };
    static constexpr Size sizes[] = {{1e9f, {"{0:0}B", "{0:0.0}B", "{0:0.00}B"}},
                                     {1e6f, {"{0:0}M", "{0:0.0}M", "{0:0.00}M"}},
                                     {1e3f, {"{0:0}K", "{0:0.0}K", "{0:0.00}K"}}};
    if (decimalPlace >= 0 && decimalPlace <= 2) {
        for (const Size& size : sizes)
            if (number >= static_cast<Number>(size.least))
                return WithDecimalSign(Format(size.patterns[decimalPlace], static_cast<float>(number) / size.least));
    }
    return WithDecimalSign(Format("{0}", number));
}

bool IsLetter(char sign) { return (sign >= 'a' && sign <= 'z') || (sign >= 'A' && sign <= 'Z'); }
bool IsLetterOrDigit(char sign) { return IsLetter(sign) || (sign >= '0' && sign <= '9'); }
// Names may contain letters of other alphabets, but must not start or end with one.
bool IsWordCharacter(char sign) {
    return IsLetterOrDigit(sign) || sign == '_' || static_cast<unsigned char>(sign) >= 0x80;
}

bool IsName(std::string_view name, std::string_view extraCharacters) {
    return !name.empty() && IsLetterOrDigit(name.front()) && IsLetterOrDigit(name.back()) &&
           std::ranges::all_of(name, [&](char sign) {
               return IsWordCharacter(sign) || extraCharacters.find(sign) != extraCharacters.npos;
           });
}

const PlayerSkillLevelConfig& SkillConfig() { return Miscellaneous().PlayerSkillLevelConfigData; }
Saved<int> SkillPoints() { return Saved<int>("SkillPoints", SkillConfig().InitSkillPoints); }

}  // namespace

std::string FormatTime(std::int64_t seconds, bool showSeconds) {
    if (seconds >= day) return Format("{0:0}d {1:00}h", seconds / day, seconds % day / hour);
    if (seconds >= hour) return Format("{0:0}h {1:00}m", seconds / hour, seconds % hour / 60);
    if (!showSeconds) return Format("{0:0}m", seconds / 60 + 1);
    if (seconds < 60) return Format("{0:0}s", seconds);
    return Format("{0:0}m {1:00}s", seconds / 60, seconds % 60);
}

std::string FormatTime(int seconds) {
    if (seconds >= day) return Format("{0:0}d {1:00}h", seconds / day, seconds % day / hour);
    if (seconds >= hour) return Format("{0:00}h {1:00}m", seconds / hour, seconds % hour / 60);
    if (seconds >= 60) return Format("{0:00}m {1:00}s", seconds / 60, seconds % 60);
    return Format("{0:00}s", seconds);
}

std::string FormatTimeToRound(int seconds) {
    if (seconds >= day) return Format("{0:0}d", seconds / day);
    if (seconds >= hour) return Format("{0:0}h", seconds / hour);
    if (seconds >= 60) return Format("{0:0}m", seconds / 60);
    return Format("{0:0}s", seconds);
}

std::string FormatNumber(std::int64_t number, int decimalPlace) { return Shorten(number, decimalPlace); }
std::string FormatNumber(int number, int decimalPlace) { return Shorten(std::int64_t{number}, decimalPlace); }
std::string FormatNumber(float number, int decimalPlace) { return Shorten(number, decimalPlace); }

LocalTime PstNow() { return LocalTime(Clock::UtcNow().time_since_epoch() - std::chrono::hours(8)); }

int GetCurrentWeekOfYear() {
    using namespace std::chrono;
    const auto today = floor<days>(Clock::UtcNow());
    const sys_days firstDay = year_month_day(today).year() / January / 1;
    const int intoWeek = static_cast<int>(weekday(firstDay).iso_encoding()) - 1;
    return static_cast<int>((today - firstDay).count() + intoWeek) / 7 + 1;
}

bool CheckInternet() { return Device::InternetReachability() != Reachability::None; }

std::string GetCountryCode() {
    const std::string& region = Device::Facts().Region;
    return region.empty() ? "ZZ" : region;
}

int GetSkillPoints() { return SkillPoints(); }
void SetSkillPoints(int sp) { SkillPoints() = sp; }

PlayerSkillLevel GetSkillLevel() {
    const std::vector<int>& bands = SkillConfig().SkillPointBands;
    const auto band = std::ranges::find_if(bands, [sp = GetSkillPoints()](int limit) { return sp < limit; });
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
    if (screens.size() > maxQueuedScreens) screens.erase(screens.begin());
}

std::string GetQueuedScreens() { return fmt::format("{}", fmt::join(screens, ",")); }

std::string GetPreviousScreen() { return screens.size() < 2 ? std::string() : screens[1]; }

}  // namespace brisklane::Utility
