#pragma once

#include <boost/describe/enum.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "board/BoardData.h"

namespace brisklane {

BOOST_DEFINE_ENUM_CLASS(MoveType, Swap, DoubleTap)

struct Move {
    MoveType type = MoveType::Swap;
    Coord from;
    Coord to{-1, -1};  // unused for a tap
    bool operator==(const Move&) const = default;

    // "[2,3]-[3,3]", or "[2,3]" for a tap.
    std::string ToText() const;
};

// The player's moves on one board. The same moves with the same seed always produce the same game.
struct MoveSequence {
    std::vector<Move> moves;

    // "([2,3]-[3,3]);([4,4])"
    std::string ToText() const;
    // Throws `FormatException` if the text doesn't have the format of `ToText`.
    static MoveSequence FromText(std::string_view text);
};

}  // namespace brisklane
