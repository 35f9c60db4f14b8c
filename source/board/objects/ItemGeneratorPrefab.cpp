/*
 * Builds the table of generator kinds on the first call and returns a reference to that same table
 * each time. An `ItemGenerator` refers to its entry for as long as it lives, so the entries must
 * keep their addresses. It copies the list of items, because it marks them as reached, and
 * generators of one kind can therefore share an entry.
 */
#include "board/objects/ItemGeneratorPrefab.h"

namespace brisklane {

const std::vector<ItemGeneratorPrefab>& ItemGeneratorPrefabs() {
    using enum SquareTypes;
    // Leaves `itemType` at its default, `DIRECT_COLLECT`, so the item flies to its goal without
    // entering the board.
    const auto direct = [](TargetType goal, const char* sprite) {
        return std::vector<GeneratedItem>{{.targetType = goal, .sprite = sprite}};
    };
    // The settings work together. The night flower is closed in stage 0; a hit in stage 1 releases
    // dew and leaves it open, and a move without such a hit closes it. The carrot bed needs three
    // matches or one blast for each carrot, and leaves after the third carrot at the latest.
    static const std::vector<ItemGeneratorPrefab> prefabs = {
        /* 0 */ {ItemGen_01, direct(TargetType::DC_01, "board/pear"), "board/tree_pear"},
        /* 1 */ {ItemGen_02, direct(TargetType::DC_02, "board/lemon"), "board/tree_lemon", 2},
        /* 2 */ {ItemGen_03, direct(TargetType::DC_03, "board/plum"), "board/tree_plum", 3},
        /* 3 */ {ItemGen_04, direct(TargetType::DC_04, "board/egg"), "board/hen", 2},
        /* 4 */
        {.type = ItemGen_05,
         .itemsGenerated = direct(TargetType::DC_05, "board/dew"),
         .sprite = "board/night_flower",
         .stages = 2,
         .autoTransitions = {{0, 1}, {1, 0}},
         .autoTransiOnlyIfNotHit = true,
         .stagesNoTrasitionOnHit = {0},
         .staysInLastStage = true},
        /* 5 */
        {ItemGen_06,
         {{ItemsTypes::INGREDIENT, TargetType::INGREDIENT1, "pieces/ingredient_0"}},
         "board/item_generator",
         2},
        /* 6 */
        {ItemGen_07,
         {{.itemType = ItemsTypes::SPECIAL,
           .targetType = TargetType::SI_MULTISTAGE_HIDDEN,
           .sprite = "board/special_2_2",
           .itemSpecialPrefabIndx = 4,
           .itemLayer = 1}},
         "board/butterfly_bush",
         2},
        /* 7 */
        {ItemGen_08,
         {{.itemType = ItemsTypes::SPECIAL,
           .targetType = TargetType::SI_SINGLESTAGE_V2,
           .sprite = "board/special_0_2",
           .itemSpecialPrefabIndx = 6,
           .itemLayer = 1}},
         "board/hen",
         2},
        /* 8 */
        {.type = ItemGen_09,
         .itemsGenerated = direct(TargetType::DC_09, "board/carrot"),
         .sprite = "board/carrot_bed",
         .stages = 3,
         .Capacity = 3,
         .destructible = true,
         .bDispenseOnPwup = true},
        /* 9 */
        {.type = ItemGen_10,
         .itemsGenerated = direct(TargetType::DC_10, "board/gem"),
         .sprite = "board/rock",
         .Capacity = 1,
         .destructible = true,
         .hitByPowerupOnly = true},
        /* 10 */
        {ItemGen_11,
         {{.targetType = TargetType::DC_01, .sprite = "board/pear"},
          {.targetType = TargetType::DC_02, .sprite = "board/lemon"},
          {.targetType = TargetType::DC_03, .sprite = "board/plum"}},
         "board/tree_grafted",
         3},
    };
    return prefabs;
}

}  // namespace brisklane
