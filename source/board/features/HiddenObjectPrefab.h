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
    {0, "board/snail", 1, 1},
    {1, "board/trowel", 1, 2},
    {2, "board/watering_can", 2, 2},
    {3, "board/bird_house", 2, 2},
};

}  // namespace brisklane
