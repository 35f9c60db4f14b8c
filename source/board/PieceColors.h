#pragma once

#include <array>

#include "board/BoardTypes.h"
#include "engine/core/Geometry.h"
#include "game/TargetType.h"

namespace brisklane {

// A colour of plain pieces. Level texts and rules refer to it by its index.
struct PieceColor {
    // The name of the piece's image in pieces/, and of everything else that is shown in this colour.
    const char* name;
    TargetType goal;
    engine::Color light;
    // The colour of score numbers that rise from such a piece.
    engine::Color points;
};
constexpr std::array<PieceColor, maxColors> pieceColors = {{
    {"red", TargetType::ITEM1, {1, 0.45f, 0.4f, 1}, {1, 0.55f, 0.5f, 1}},
    {"orange", TargetType::ITEM2, {1, 0.65f, 0.25f, 1}, {1, 0.75f, 0.35f, 1}},
    {"pink", TargetType::ITEM3, {1, 0.6f, 0.82f, 1}, {1, 0.7f, 0.88f, 1}},
    {"blue", TargetType::ITEM4, {0.42f, 0.7f, 1, 1}, {0.6f, 0.84f, 1, 1}},
    {"green", TargetType::ITEM5, {0.55f, 0.9f, 0.4f, 1}, {0.72f, 0.95f, 0.4f, 1}},
    {"yellow", TargetType::ITEM6, {1, 0.9f, 0.35f, 1}, {1, 0.93f, 0.4f, 1}},
}};

// `nullptr` if no plain piece has this colour number.
constexpr const PieceColor* FindColor(int color) {
    return color >= 0 && color < maxColors ? &pieceColors[static_cast<std::size_t>(color)] : nullptr;
}

}  // namespace brisklane
