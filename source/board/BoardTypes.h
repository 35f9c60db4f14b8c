#pragma once

#include <boost/describe/enum.hpp>
#include <string_view>

#include "game/ItemsTypes.h"
#include "game/LevelDifficulty.h"

// Types that the whole board uses. Types that other modules also use are in `source/game`. Level texts, settings and
// profiles store the numbers and names of these types, so never reorder or rename them.
namespace brisklane {

class Item;
class LevelConfig;
class LevelManager;
class LevelView;
class Square;

enum class TargetType;

constexpr int maxColors = 6;
constexpr int maxCells = 121;
constexpr int skillLevels = 5;
// Passed instead of a match's colour if a hit doesn't come from a match.
constexpr int noMatchColor = -2;

BOOST_DEFINE_ENUM_CLASS(GameState, Map, PrepareGame, NPCPlaneAnim, Playing, Highscore, GameOver, Pause,
                        PreWinAnimations, Win, WaitForPopup, WaitAfterClose, BlockedGame, Tutorial, PreTutorial,
                        WaitForPotion, PreFailed, RegenLevel, PlayScreen)

BOOST_DEFINE_ENUM_CLASS(LIMIT, MOVES, TIME)

BOOST_DEFINE_ENUM_CLASS(eBlastType, Propeller, Explosive, VDestroyer, HDestroyer, TNT, FireCracker_FireCracker,
                        FireCracker_VDest, FireCracker_HDest, FireCracker_Explosive, Explosive_VDest, Explosive_HDest,
                        Explosive_Explosive, HDest_VDest, Rainbow_Rainbow, neighbour, none, Replace, Rainbow)

BOOST_DEFINE_ENUM_CLASS(SpecialItemType, SingleStage, SingleStagePwup, MultiStage, MultiStagePwup, MultiStageHidden,
                        MultiStageHiddenPwup, SingleStageColored, SingleStageColorChanging, MultiStageColored,
                        SingleStageV2)

// The shapes that a search for matches looks for. NONE means all of them.
BOOST_DEFINE_ENUM_CLASS(FindSeparating, NONE, HORIZONTAL, VERTICAL, BLOCK)
BOOST_DEFINE_ENUM_CLASS(eGratzWord, ScoreX, ScoreY, Cascade, PowerupBlast)
// Where the colour of a new piece comes from.
BOOST_DEFINE_ENUM_CLASS(GenFrom, LevelItems, MakeEasy, MakeHard, Specified, ItemGenConfig, AutoSpecified)
BOOST_DEFINE_ENUM_CLASS(eMakeEasyProbDropFunc, Exponential, Cos, Sync)

// Parse names from level texts, including old names such as "PACKAGE" and "PWR_BOMB". Throw `FormatException` for
// unknown names.
ItemsTypes GetTypeFromStr(std::string_view name);
TargetType GetTargetTypeFromStr(std::string_view name);

// True for all power-ups and for DIRECT_COLLECT.
bool IsTypePowerup(ItemsTypes type);
bool IsIngredientOrSpecial(ItemsTypes type);
bool IsTypeStrippedPowerup(ItemsTypes type);
// The precedence of a type, from 0 for a plain piece to 8, or -1 if the type has none.
int GetItemTypeRank(ItemsTypes type);

struct DisabledPowerup {
    ItemsTypes powerup = ItemsTypes::NONE;
    ItemsTypes fallback = ItemsTypes::NONE;
};

// The goal that counts how often a power-up fires, or SCORE for all other types.
TargetType GetPowerupTarget(ItemsTypes type);
bool IsPowerupTarget(TargetType type);

// The difference between an ingredient's colour code and the number of its goal.
constexpr int ingredientColorOffset = 993;
constexpr int GetIngredientColor(TargetType goal) { return static_cast<int>(goal) + ingredientColorOffset; }

constexpr int GetSaveCode(ItemsTypes type, int color) { return static_cast<int>(type) * 8 + color; }
struct TypeAndColor {
    int type;
    int color;
};
constexpr TypeAndColor GetTypeAndColorFromSaveCode(int code) { return {code >> 3, code & 7}; }

}  // namespace brisklane
