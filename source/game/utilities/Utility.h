#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"

// Formats times and numbers for players. Also provides the event clock, facts about the device, and the player's skill
// and latest screens. Util has functions that only calculate.
namespace brisklane {

enum class PlayerSkillLevel;
}

namespace brisklane::Utility {

using namespace engine;

inline constexpr int day = 86400;
inline constexpr int hour = 3600;

// "1d 01h", "1h 01m", "1m 01s" or "59s". Without seconds, one minute is added below an hour: "1m" for 59 s, "3m" for
// 120 s.
std::string FormatTime(std::int64_t seconds, bool showSeconds);
// Always shows two digits below a day: "01h 01m", "01m 01s", "59s".
std::string FormatTime(int seconds);
// Shows only the largest unit, rounded down: "1h" for 7199 s.
std::string FormatTimeToRound(int seconds);

// "1.5K", "2.50M" or "3B", with 0 to 2 decimals and the decimal separator of the device. If `decimalPlace` is out of
// this range, the number isn't shortened.
std::string FormatNumber(std::int64_t number, int decimalPlace);
std::string FormatNumber(int number, int decimalPlace);
std::string FormatNumber(float number, int decimalPlace);

// The event clock, which controls offers, sales and live events. It's eight hours behind UTC all year.
LocalTime PstNow();
// Weeks start on Monday. The first week contains 1 January.
int GetCurrentWeekOfYear();

bool CheckInternet();
std::string GetCountryCode();  // "ZZ" if unknown

int GetSkillPoints();
void SetSkillPoints(int sp);
PlayerSkillLevel GetSkillLevel();

bool IsValidEmail(std::string_view emailaddress);

// Each screen passes its name here when it opens. Only the last three are kept. If there are only two,
// `GetPreviousScreen` returns the current one.
void AddScreensInQueue(std::string_view screenName);
std::string GetQueuedScreens();
std::string GetPreviousScreen();

}  // namespace brisklane::Utility
