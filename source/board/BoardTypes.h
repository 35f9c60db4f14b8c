#pragma once

#include <boost/describe/enum.hpp>
#include <string_view>

// The board's vocabulary. Numbers and names are stored in level texts, settings and profiles: never reorder.
namespace brisklane {

constexpr int maxColors = 6;
constexpr int maxCells = 121;
constexpr int skillLevels = 5;

// Kinds of pieces. ANY and EMPTY only stand in level texts; `count` is no piece.
BOOST_DEFINE_ENUM_CLASS(ItemsTypes, NONE, VERTICAL_STRIPPED, HORIZONTAL_STRIPPED, EXPLOSIVE, RAINBOW, INGREDIENT,
                        PROPELLER, TNT, EMPTY, ANY, SPECIAL, DIRECT_COLLECT, count)

BOOST_DEFINE_ENUM_CLASS(SquareTypes, NONE, EMPTY, BLOCK, WIREBLOCK, SOLIDBLOCK, DOUBLEBLOCK, UNDESTROYABLE, THRIVING,
                        LO_MULTILAYER, LO_MULTISTAGE, LO_COLORCHANGER, LO_MULTILAYER_PWRUP, LO_MULTISTAGE_PINATA,
                        LO_MULTILAYER_COLORED, LO_MULTISTAGE_HIDDEN, LO_MULTILAYER_COLORED_v2, LO_MULTISTAGE_COLORED,
                        ItemGen_01, ItemGen_02, ItemGen_03, ItemGen_04, ItemGen_05, ItemGen_06, ItemGen_07, ItemGen_08,
                        ItemGen_09, ItemGen_10, ItemGen_11, ItemGen_12, ItemGen_13, ItemGen_14, ItemGen_15, ItemGen_16,
                        ItemGen_17, ItemGen_18, ItemGen_19, ItemGen_20, LO_SHRINKING_OBSTACLE,
                        LO_SHRINKING_OBSTACLE_PWRUP)

// One member more than the describing macro takes at once.
#define TARGET_TYPES_1                                                                                                 \
    NONE, SCORE, ITEM1, ITEM2, ITEM3, ITEM4, ITEM5, ITEM6, INGREDIENT1, INGREDIENT2, SOLID_BLOCK, WIRE_BLOCK,          \
        DOUBLE_BLOCK, THRIVING, PWR_PROPELLER, PWR_EXPLOSIVE, PWR_VERTICAL_STRIPPED, PWR_HORIZONTAL_STRIPPED, PWR_TNT, \
        PWR_RAINBOW, HIDDEN_OBJECT, LO_MULTILAYER, LO_MULTISTAGE, LO_COLORCHANGING, LO_MULTILAYER_PWRUP,               \
        LO_MULTISTAGE_PINATA, LO_MULTILAYER_COLORED, LO_MULTISTAGE_HIDDEN, LO_MULTILAYER_COLORED_V2,                   \
        LO_MULTISTAGE_COLORED
#define TARGET_TYPES_2                                                                                           \
    SI_SINGLESTAGE, SI_SINGLESTAGE_PWUP, SI_MULTISTAGE, SI_MULTISTAGE_PWUP, SI_MULTISTAGE_HIDDEN,                \
        SI_MULTISTAGE_HIDDEN_PWUP, SI_SINGLESTAGE_COLORED, SI_SINGLESTAGE_COLOR_CHANGING, SI_MULTISTAGE_COLORED, \
        DC_01, DC_02, DC_03, DC_04, DC_05, DC_06, DC_07, DC_08, DC_09, DC_10, PWR_VERT_HORI_STRIPPED,            \
        SI_SINGLESTAGE_V2, LO_SHRINKING_OBSTACLE, LO_SHRINKING_OBSTACLE_PWRUP
enum class TargetType { TARGET_TYPES_1, TARGET_TYPES_2 };
BOOST_DESCRIBE_ENUM_BEGIN(TargetType)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, TargetType, TARGET_TYPES_1)
BOOST_DESCRIBE_PP_FOR_EACH(BOOST_DESCRIBE_ENUM_ENTRY, TargetType, TARGET_TYPES_2)
BOOST_DESCRIBE_ENUM_END(TargetType)
#undef TARGET_TYPES_1
#undef TARGET_TYPES_2

BOOST_DEFINE_ENUM_CLASS(GameState, Map, PrepareGame, NPCPlaneAnim, Playing, Highscore, GameOver, Pause,
                        PreWinAnimations, Win, WaitForPopup, WaitAfterClose, BlockedGame, Tutorial, PreTutorial,
                        WaitForPotion, PreFailed, RegenLevel, PlayScreen)

BOOST_DEFINE_ENUM_CLASS(LIMIT, MOVES, TIME)
BOOST_DEFINE_ENUM_CLASS(LevelDifficulty, NONE, VERYEASY, EASY, MEDIUM, HARD, VERYHARD)
BOOST_DEFINE_ENUM_CLASS(PlayerSkillLevel, SL_1, SL_2, SL_3, SL_4, SL_5)

BOOST_DEFINE_ENUM_CLASS(eBlastType, Propeller, Explosive, VDestroyer, HDestroyer, TNT, FireCracker_FireCracker,
                        FireCracker_VDest, FireCracker_HDest, FireCracker_Explosive, Explosive_VDest, Explosive_HDest,
                        Explosive_Explosive, HDest_VDest, Rainbow_Rainbow, neighbour, none, Replace, Rainbow)

BOOST_DEFINE_ENUM_CLASS(SpecialItemType, SingleStage, SingleStagePwup, MultiStage, MultiStagePwup, MultiStageHidden,
                        MultiStageHiddenPwup, SingleStageColored, SingleStageColorChanging, MultiStageColored,
                        SingleStageV2)

// Which shapes a match search looks for.
BOOST_DEFINE_ENUM_CLASS(FindSeparating, NONE, HORIZONTAL, VERTICAL, BLOCK)
BOOST_DEFINE_ENUM_CLASS(eGratzWord, ScoreX, ScoreY, Cascade, PowerupBlast)
// Who chooses the colour of a new piece.
BOOST_DEFINE_ENUM_CLASS(GenFrom, LevelItems, MakeEasy, MakeHard, Specified, ItemGenConfig, AutoSpecified)
BOOST_DEFINE_ENUM_CLASS(eMakeEasyProbDropFunc, Exponential, Cos, Sync)

// Names from texts, with their older forms ("PACKAGE", "PWR_BOMB", ...). An unknown name is a FormatException.
ItemsTypes GetTypeFromStr(std::string_view name);
TargetType GetTargetTypeFromStr(std::string_view name);

// Everything that fires; also DIRECT_COLLECT.
bool IsTypePowerup(ItemsTypes type);
bool IsIngredientOrSpecial(ItemsTypes type);
bool IsTypeStrippedPowerup(ItemsTypes type);
// The order of precedence, 0 to 8; -1 for a type that has none.
int GetItemTypeRank(ItemsTypes type);

// A power-up that the level may not create, and what it creates in its place.
struct DisabledPowerup {
    ItemsTypes powerup = ItemsTypes::NONE;
    ItemsTypes fallback = ItemsTypes::NONE;
};

// The goal that firing a power-up counts for; SCORE for every other piece.
TargetType GetPowerupTarget(ItemsTypes type);
bool IsPowerupTarget(TargetType type);

// An ingredient's colour code is its goal's number plus this.
constexpr int ingredientColorOffset = 993;
constexpr int GetIngredientColor(TargetType goal) { return static_cast<int>(goal) + ingredientColorOffset; }

// What a kind of cell allows.
bool CanGoInto(SquareTypes type);
bool CanGoOut(SquareTypes type);
bool CanConveyorMove(SquareTypes type);
bool IsHaveDestroybleObstacle(SquareTypes type);
bool IsLargeObstacle(SquareTypes type);
bool IsItemGenerator(SquareTypes type);

// A piece as one number: type and colour.
constexpr int GetSaveCode(ItemsTypes type, int color) { return static_cast<int>(type) * 8 + color; }
struct TypeAndColor {
    int type;
    int color;
};
constexpr TypeAndColor GetTypeAndColorFromSaveCode(int code) { return {code >> 3, code & 7}; }

}  // namespace brisklane
