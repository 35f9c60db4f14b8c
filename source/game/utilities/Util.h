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

// Calculations that several modules use: random choices, curves, timestamps. Utility has functions that format texts
// for players, and those that need the device or the profile.
namespace brisklane::Util {

using namespace engine;

// Formats the largest unit and the next one below it, such as "1h 2m", or all six units if `fullDenominations` is set.
// A month has 30 days here.
std::string ConvertSecondsToReadableTime(std::int64_t totalSeconds, bool shortStrings, bool fullDenominations);

// These functions convert between a clock reading and milliseconds since 1970, and ignore time zones.
double ConvertToTimestamp(LocalTime reading);
LocalTime ConvertTimeStampToDateTime(double milliseconds);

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

// Returns the first object with this name below `parent`, or `nullptr`. Searches all descendants of a child before the
// next child.
SceneObject* FindInDecendents(std::string_view name, const SceneObject& parent);

// Loads a PNG or JPEG file. Returns an empty sprite if that fails.
Sprite GetSprFromPath(const std::filesystem::path& path);

bool IsAndroidAppInstalled(std::string_view packageName);

// Throws FormatException if a text isn't a whole number.
std::vector<int> StringToIntArray(std::span<const std::string> texts);

// Compares two version numbers. Returns -1 if the first one is smaller, 1 if it's larger, and 0 if they are equal.
// Ignores parts that aren't numbers.
int IsVersionLater(std::string_view first, std::string_view second);

}  // namespace brisklane::Util
