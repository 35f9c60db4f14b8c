#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"

// Times and numbers as players read them, the clock of events, the device's connection and country, the player's skill
// and last screens. Plain calculations stand in Util.
namespace brisklane {

enum class PlayerSkillLevel;
}

namespace brisklane::Utility {

using namespace engine;

inline constexpr int day = 86400;
inline constexpr int hour = 3600;

// "1d 01h", "1h 01m", "1m 01s", "59s". Without seconds the minutes are rounded up: "1m" for 59 s.
std::string FormatTime(std::int64_t seconds, bool showSeconds);
// The same with two digits below a day: "01h 01m", "01m 01s", "59s".
std::string FormatTime(int seconds);
// The largest unit alone: "1h" for 7199 s.
std::string FormatTimeToRound(int seconds);

// "1.5K", "2.50M", "3B" with 0 to 2 decimals and the device's decimal sign; any other `decimalPlace` keeps the plain
// number.
std::string FormatNumber(std::int64_t number, int decimalPlace);
std::string FormatNumber(int number, int decimalPlace);
std::string FormatNumber(float number, int decimalPlace);

// The clock of offers, sales and event windows: eight hours behind universal time all year.
LocalMoment PstNow();
// Weeks begin on Monday; the first holds 1 January.
int GetCurrentWeekOfYear();

bool CheckInternet();
std::string GetCountryCode();  // "ZZ" when the device does not say

// How well the player plays, kept in the profile.
int GetSkillPoints();
void SetSkillPoints(int sp);
PlayerSkillLevel GetSkillLevel();

bool IsValidEmail(std::string_view emailaddress);

// Screens name themselves when they open; the last three are kept.
void AddScreensInQueue(std::string_view screenName);
std::string GetQueuedScreens();
std::string GetPreviousScreen();

}  // namespace brisklane::Utility
