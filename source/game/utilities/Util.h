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

// Plain calculations that several rooms share: random choices, curved paths, moments as numbers. What players read of
// times and numbers, and what asks the device or the profile, stands in Utility.
namespace brisklane::Util {

using namespace engine;

// The two largest units that are not zero ("1h 2m"), or all six in full denominations. A month has 30 days here.
std::string ConvertSecondsToReadableTime(std::int64_t totalSeconds, bool shortStrings, bool fullDenominations);

// Milliseconds since 1970 of a clock reading, whatever its zone, and back.
double ConvertToTimestamp(LocalMoment reading);
LocalMoment ConvertTimeStampToDateTime(double milliseconds);

template <class List>
void ShuffleList(List& list) {
    Shuffle(Random::Rules(), list);
}
inline float GetRandomFloat(Vec2 minmax) { return Random::Rules().Range(minmax.x, minmax.y); }
// A roll in percent: 0 never happens, 100 always.
bool IsEventProbable(float eventProbability);
// Indices drawn by weight; one may come several times.
std::vector<int> SelectItemsFromProbabilitiesList(std::span<const int> probabilities, int numOfItemsToSelect);

// Curves for flights, ready for Tween. Their controls stand aside of the straight line by twice the given percentage of
// its length; the places must differ. The first bends to the left, then to the right; the other to one side.
CubicPath GetBezierPath(Vec2 startPosition, Vec2 endPosition, float controlPointMagnitudeDistancePercentage);
CubicPath GetBezierPathOnesideCurve(Vec2 startPosition, Vec2 endPosition, float controlPointMagnitudeDistancePercentage,
                                    bool right);
// The place on a half circle around the middle of both points.
Vec2 SlerpC(Vec2 from, Vec2 to, float t);
// Through three values: the second at the middle.
float Lerp(float f1, float f2, float f3, float t);

// The first object of that name below `parent`: a child, then what is below it, before the next child.
SceneObject* FindInDecendents(std::string_view name, const SceneObject& parent);

// From a PNG or JPEG file; none when it is missing or neither.
Sprite GetSprFromPath(const std::filesystem::path& path);

bool IsAndroidAppInstalled(std::string_view packageName);

// Throws FormatException for a text that is no whole number.
std::vector<int> StringToIntArray(std::span<const std::string> texts);

// -1 when the first version is the smaller one, 1 when it is the larger, else 0. Parts that are no numbers don't count.
int IsVersionLater(std::string_view first, std::string_view second);

}  // namespace brisklane::Util
