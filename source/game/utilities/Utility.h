#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Geometry.h"
#include "engine/core/Random.h"
#include "engine/motion/Tween.h"
#include "game/utilities/Chance.h"

namespace engine {

class SceneObject;
class Sprite;
}  // namespace engine

namespace brisklane {

enum class PlayerSkillLevel;
}

// Small functions for all modules: texts for players, time, chance, curves, and facts about the device and the player.
namespace brisklane::Utility {

using namespace engine;

inline constexpr int day = 86400;
inline constexpr int hour = 3600;

// --- durations, as texts for players

// "1d 01h", "1h 01m", "1m 01s" or "59s". Without seconds, one minute is added below an hour: "1m" for 59 s, "3m" for
// 120 s.
std::string FormatTime(std::int64_t seconds, bool showSeconds);
// Always shows two digits below a day: "01h 01m", "01m 01s", "59s".
std::string FormatTime(int seconds);
// Shows only the largest unit, rounded down: "1h" for 7199 s.
std::string FormatTimeToRound(int seconds);
// Shows the largest unit and the next one below it, such as "1h 2m" or "1 hour 2 mins", or all six units if
// `fullDenominations` is set. A month has 30 days here.
std::string ConvertSecondsToReadableTime(std::int64_t totalSeconds, bool shortStrings, bool fullDenominations);

// --- numbers

// "1.5K", "2.50M" or "3B", with 0 to 2 decimals and the decimal separator of the device. If `decimalPlace` is out of
// this range, the number isn't shortened.
std::string FormatNumber(std::int64_t number, int decimalPlace);
std::string FormatNumber(int number, int decimalPlace);
std::string FormatNumber(float number, int decimalPlace);

// Throws FormatException if a text isn't a whole number.
std::vector<int> StringToIntArray(std::span<const std::string> texts);
// Compares two version numbers. Returns -1 if the first one is smaller, 1 if it's larger, and 0 if they are equal.
// Ignores parts that aren't numbers.
int IsVersionLater(std::string_view first, std::string_view second);

// --- the time

// The event clock, which controls offers, sales and live events. It's eight hours behind UTC all year.
LocalTime PstNow();
// Weeks start on Monday. The first week contains 1 January.
int GetCurrentWeekOfYear();
// These functions convert between a clock reading and milliseconds since 1970, and ignore time zones.
double ConvertToTimestamp(LocalTime reading);
LocalTime ConvertTimeStampToDateTime(double milliseconds);

// --- chance

template <class List>
void ShuffleList(List& list) {
    Shuffle(Random::Rules(), list);
}
inline float GetRandomFloat(Vec2 minmax) { return Random::Rules().Range(minmax.x, minmax.y); }
// True with a chance of `eventProbability` percent: never at 0, always at 100.
bool IsEventProbable(float eventProbability);
// Returns random indices, which may repeat. `probabilities` are their weights, but the first index is drawn slightly
// too often, even with a weight of 0.
std::vector<int> SelectItemsFromProbabilitiesList(std::span<const int> probabilities, int numOfItemsToSelect);

// --- curves

// Curves for flying objects, for use with Tween. Their control points are offset from the straight line by twice the
// given percentage of its length. `GetBezierPath` bends to the left first, then to the right.
// `GetBezierPathOnesideCurve` bends to one side.
CubicPath GetBezierPath(Vec2 startPosition, Vec2 endPosition, float controlPointMagnitudeDistancePercentage);
CubicPath GetBezierPathOnesideCurve(Vec2 startPosition, Vec2 endPosition, float controlPointMagnitudeDistancePercentage,
                                    bool right);
// Returns a point on the half circle from one position to the other.
Vec2 SlerpC(Vec2 from, Vec2 to, float t);
// Interpolates through three values. The second one is reached at `t` = 0.5.
float Lerp(float f1, float f2, float f3, float t);

// --- objects and images

// Returns the first object with this name below `parent`, or `nullptr`. Searches all descendants of a child before the
// next child.
SceneObject* FindInDecendents(std::string_view name, const SceneObject& parent);
// Loads a PNG or JPEG file. Returns an empty sprite if that fails.
Sprite GetSprFromPath(const std::filesystem::path& path);

// --- the device

bool CheckInternet();
std::string GetCountryCode();  // "ZZ" if unknown
bool IsAndroidAppInstalled(std::string_view packageName);

// --- the player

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

namespace brisklane {

namespace Util = Utility;  // a shorter name for the same functions
}
