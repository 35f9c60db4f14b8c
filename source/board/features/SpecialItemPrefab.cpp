/*
 * Holds the fixed data of special pieces: a table with the rules of each type, and the list of
 * pieces that levels refer to by number. Pieces copy an entry of the list and lose layers from the
 * copy. LayerHitByMatch combines both sources: the type decides whether a match counts at all, and
 * the layers that are left decide which one it removes.
 */
#include "board/features/SpecialItemPrefab.h"

#include "engine/core/EnumTable.h"

namespace brisklane {

using namespace engine;

namespace {

constexpr SpecialItemKind specialItemKinds[] = {
    {.type = SpecialItemType::SingleStage, .goal = TargetType::SI_SINGLESTAGE},
    {.type = SpecialItemType::SingleStagePwup, .goal = TargetType::SI_SINGLESTAGE_PWUP, .byPowerupOnly = true},
    {.type = SpecialItemType::MultiStage, .goal = TargetType::SI_MULTISTAGE},
    {.type = SpecialItemType::MultiStagePwup, .goal = TargetType::SI_MULTISTAGE_PWUP, .byPowerupOnly = true},
    {.type = SpecialItemType::MultiStageHidden, .goal = TargetType::SI_MULTISTAGE_HIDDEN},
    {.type = SpecialItemType::MultiStageHiddenPwup,
     .goal = TargetType::SI_MULTISTAGE_HIDDEN_PWUP,
     .byPowerupOnly = true},
    {.type = SpecialItemType::SingleStageColored, .goal = TargetType::SI_SINGLESTAGE_COLORED, .isColored = true},
    {.type = SpecialItemType::SingleStageColorChanging,
     .goal = TargetType::SI_SINGLESTAGE_COLOR_CHANGING,
     .isColored = true},
    {.type = SpecialItemType::MultiStageColored, .goal = TargetType::SI_MULTISTAGE_COLORED, .isColored = true},
    {.type = SpecialItemType::SingleStageV2, .goal = TargetType::SI_SINGLESTAGE_V2},
};
// KindOf uses the enum value as an index, so a new type needs a row at the same position as in the
// enum.
static_assert(HasRowForEach<SpecialItemType>(specialItemKinds));

}  // namespace

const SpecialItemKind& KindOf(SpecialItemType type) { return specialItemKinds[static_cast<std::size_t>(type)]; }

const std::vector<SpecialItemPrefab>& SpecialItemPrefabs() {
    using enum SpecialItemType;
    constexpr SpecialLayer chick{"board/chick", "shell", "wood_crack", "hop"},
        egg{"board/chick_egg", "shell", "wood_crack", "rock"};
    constexpr SpecialLayer tulip{"board/tulip", "clay", "stone_chip", "hop"},
        bud{"board/tulip_bud", "clay", "stone_chip", "rock"};
    constexpr SpecialLayer butterfly{"board/butterfly", "silk", "vine_tear", "flutter"},
        cocoon{"board/cocoon", "silk", "vine_tear", "rock"};
    const auto jar = [](int color) { return SpecialLayer{"board/jar", "glass", "ice_crack", "rattle", color}; };
    const auto tiedJar = [](int color) {
        return SpecialLayer{"board/jar_tied", "glass", "ice_crack", "rattle", color};
    };

    // Layers go from the lowest to the highest, so piece 2 shows the egg first and the chick after
    // one hit. The list is built on the first call and lives until the program ends, so references
    // to it stay valid. Pieces 8 and 9 have the same top layer as 4 and 5 and look the same until
    // they are opened. The colour 0 of piece 7 is replaced when a piece is created.
    static const std::vector<SpecialItemPrefab> prefabs = {
        {0, SingleStage, {chick}},
        {1, SingleStagePwup, {tulip}},
        {2, MultiStage, {chick, egg}},
        {3, MultiStagePwup, {tulip, bud}},
        {4, MultiStageHidden, {butterfly, cocoon}},
        {5, MultiStageHiddenPwup, {butterfly, cocoon}},
        {.prefabIndx = 6, .type = SingleStageV2, .layers = {chick, egg}, .collectOnReveal = true},
        {7, SingleStageColorChanging, {{"board/jar_rainbow", "glass", "ice_crack", "rattle", 0}}},
        {.prefabIndx = 8, .type = MultiStageHidden, .layers = {cocoon}, .hasCollectable = false},
        {.prefabIndx = 9, .type = MultiStageHiddenPwup, .layers = {cocoon}, .hasCollectable = false},
        {10, SingleStageColored, {jar(0)}},
        {11, SingleStageColored, {jar(1)}},
        {12, SingleStageColored, {jar(2)}},
        {13, SingleStageColored, {jar(3)}},
        {14, SingleStageColored, {jar(4)}},
        {15, SingleStageColored, {jar(5)}},
        {16, MultiStageColored, {jar(0), tiedJar(1)}},
        {17, MultiStageColored, {jar(2), tiedJar(3)}},
        {18, MultiStageColored, {jar(1), tiedJar(3), tiedJar(1)}},
    };
    return prefabs;
}

int SpecialItemPrefab::GetLayerIndxWithColor(int color) const {
    // The search also reaches layers under the top one. In piece 18, with colours 1, 3, 1 from
    // below, a match of colour 3 gives layer 1, and one of colour 1 gives layer 2. Once layer 2 is
    // gone, colour 1 gives layer 0.
    int layer = TopLayer();
    while (layer >= 0 && layers[layer].matchColor != color) --layer;
    return layer;
}

int SpecialItemPrefab::LayerHitByMatch(int color) const {
    const SpecialItemKind& kind = KindOf(type);
    // Checked before the colour, so no match can hurt such a piece.
    if (kind.byPowerupOnly) return -1;
    return kind.isColored ? GetLayerIndxWithColor(color) : TopLayer();
}

}  // namespace brisklane
