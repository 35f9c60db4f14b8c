#pragma once

#include "board/BoardData.h"

namespace brisklane {

// The result of dragging a piece onto its neighbour. The test runs before the pieces move.
struct SwapTest {
    bool accepted = false;
    // How many pieces match after the swap. `matchesHere` counts those around both cells, with extra counts for
    // power-ups. `matchesInNeighbour` only counts those around the cell that the dragged piece leaves.
    int matchesHere = 0;
    int matchesInNeighbour = 0;
};
SwapTest TestSwap(const BoardData& board, Cell from, Cell to, bool handBooster = false,
                  bool alwaysDetonateRainbowOnSwitch = true);

// The effects of swapping power-ups, in the order in which they are checked.
BOOST_DEFINE_ENUM_CLASS(SwapCombination, None, ChocoRainbow, FirecrackerAndFirecracker, FirecrackerSwitch, TNTSwitch,
                        TNTAndTNT, StrippedAndStripped, SwitchStripped, ExplosiveAndExplosive, SwitchExplosive)

struct SwapEffect {
    SwapCombination combination = SwapCombination::None;
    // True if the switched piece comes first, and the dragged one is its partner.
    bool switchedFirst = false;
    bool operator==(const SwapEffect&) const = default;
};
// `switched` is `nullopt` if the piece was dragged onto an empty cell.
SwapEffect ChooseCombination(ItemsTypes dragged, std::optional<ItemsTypes> switched);

}  // namespace brisklane
