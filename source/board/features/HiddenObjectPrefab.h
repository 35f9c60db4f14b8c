#pragma once

namespace brisklane {

// An object that is hidden in the ground until all of its cells are clear.
struct HiddenObjectPrefab {
    // Its number in level texts.
    int prefabIndx;
    const char* sprite;
    int colSpan;
    int rowSpan;
};
inline constexpr HiddenObjectPrefab hiddenObjectPrefabs[] = {
    {0, "board/hidden_0", 1, 1},  // a snail
    {1, "board/hidden_1", 1, 2},  // a trowel
    {2, "board/hidden_2", 2, 2},  // a watering can
    {3, "board/hidden_3", 2, 2},  // a bird house
};

}  // namespace brisklane
