/*
 * Holds the points that the game awards: `Goals` pays `scoreForTarget` for a thing that reaches
 * its goal, and `scoreForIngredient` on top of it for an ingredient.
 */
#pragma once

namespace brisklane {

constexpr int scoreForItem = 10;
constexpr int scoreForStripped = 100;
constexpr int scoreForExplosive = 100;
constexpr int scoreForRainbow = 100;
constexpr int scoreForPropeller = 100;
constexpr int scoreForBlock = 100;
constexpr int scoreForWireBlock = 100;
constexpr int scoreForSolidBlock = 100;
constexpr int scoreForThrivingBlock = 100;
constexpr int scoreForHiddenObject = 100;
constexpr int scoreForIngredient = 100;
constexpr int scoreForTarget = 100;
constexpr int scoreForLeftoverLimit = 100;

}  // namespace brisklane
