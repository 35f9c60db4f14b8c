#pragma once

#include <boost/describe/enum.hpp>
#include <string_view>

#include "game/ItemsTypes.h"
#include "game/LevelDifficulty.h"

// The board's vocabulary; the kinds that other rooms use too come from the game. Numbers and names are stored in level
// texts, settings and profiles: never reorder.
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
// In place of a match's colour, for a hit that comes from no match.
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
// How much a type counts beside others, from 0 for a plain piece to 8; -1 for a type without a rank.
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

// A piece as one number: type and colour.
constexpr int GetSaveCode(ItemsTypes type, int color) { return static_cast<int>(type) * 8 + color; }
struct TypeAndColor {
    int type;
    int color;
};
constexpr TypeAndColor GetTypeAndColorFromSaveCode(int code) { return {code >> 3, code & 7}; }

}  // namespace brisklane
