#pragma once

#include "board/BoardData.h"

namespace brisklane {

// What the drag of a piece onto its neighbour comes to. Both cells still hold what stood there before.
struct SwapTest {
    bool accepted = false;
    // Pieces in matches around the two cells after the swap, with what power-ups add.
    int matchesHere = 0;
    int matchesInNeighbour = 0;
};
SwapTest TestSwap(const BoardData& board, Cell from, Cell to, bool handBooster = false,
                  bool alwaysDetonateRainbowOnSwitch = true);

// The effects of swapped power-ups, in the order in which they are tried.
BOOST_DEFINE_ENUM_CLASS(SwapCombination, None, ChocoRainbow, FirecrackerAndFirecracker, FirecrackerSwitch, TNTSwitch,
                        TNTAndTNT, StrippedAndStripped, SwitchStripped, ExplosiveAndExplosive, SwitchExplosive)

struct SwapEffect {
    SwapCombination combination = SwapCombination::None;
    // The switched piece leads, the dragged one is its partner.
    bool switchedFirst = false;
    bool operator==(const SwapEffect&) const = default;
};
// `switched` is nothing when the piece was dragged onto an empty cell.
SwapEffect ChooseCombination(ItemsTypes dragged, std::optional<ItemsTypes> switched);

}  // namespace brisklane
