/*
 * Plays, inspects and changes a running level by typed commands. AddBoard registers them. Those
 * that play turn cells into points on the screen and send taps and drags, so their moves take the
 * same way as a player's, while others read or change parts of the level directly. Automatic play
 * runs through PlayLevel, which waits for a resting board, lets a tutorial step go first and then
 * asks its caller for one move. AddBoard wraps the existing "until" and "shot" commands, so these
 * must be registered before it runs.
 */
#include <boost/describe/enum_to_string.hpp>
#include <fstream>
#include <sstream>

#include "app/App.h"
#include "app/RemoteHand.h"
#include "app/SimulatedPlayer.h"
#include "board/BoardLedger.h"
#include "board/LevelManager.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/boosters/BoosterEffects.h"
#include "board/boosters/Boosters.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/cascade/Cascade.h"
#include "board/generation/LevelGeneration.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/level_flow/Continues.h"
#include "board/level_text/SaveBoard.h"
#include "board/matching/MoveFinder.h"
#include "board/moves/MoveCycle.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "board/new_pieces/NewPieces.h"
#include "board/pieces/Outline.h"
#include "engine/core/Clock.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Records.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Camera.h"
#include "engine/scene/ReadText.h"
#include "engine/scene/Scenes.h"
#include "game/popups/PopupManager.h"
#include "level_screens/IngameBasePopup.h"
#include "level_screens/leaving/MenuPauseNew.h"
#include "level_screens/tutorials/APFtueManager.h"
#include "level_screens/tutorials/APFtueStep.h"

namespace brisklane {

namespace {

// In seconds. It limits a single wait for a resting board, the time that PlayLevel goes on without
// a new move, and "until" if no other limit is given.
constexpr double longestWait = 60;

struct GoalReport {
    std::string type;
    int left = 0;
};
// Reflection sees just the members named in this list, so a member added to the struct must be
// added here too. The same holds for the two structs below.
BOOST_DESCRIBE_STRUCT(GoalReport, (), (type, left))

// Since the level began.
struct CountReport {
    float seconds = 0;  // without the bonus phase
    int powerupsMade = 0;
    int madeInCascades = 0;
    int powerupsFired = 0;
    int pairsFired = 0;
    int reshuffles = 0;
    int advertsWatched = 0;
    // Counted from 1, as the "skill" command does, while the game's own value starts at 0.
    int skillLevelBefore = 0;
    // The points now minus those at the start, so it is negative if the player has lost some.
    int skillPointsWon = 0;
};
BOOST_DESCRIBE_STRUCT(CountReport, (),
                      (seconds, powerupsMade, madeInCascades, powerupsFired, pairsFired, reshuffles, advertsWatched,
                       skillLevelBefore, skillPointsWon))

struct LevelReport {
    int number = 0;
    std::string state;
    std::string limitKind;
    // Holds the level's Limit whatever the kind of limit is, so read it together with limitKind.
    int movesLeft = 0;
    int score = 0;
    int stars = 0;
    std::vector<GoalReport> goals;
    std::uint32_t seed = 0;
    int skillLevel = 0;
    // One swap away from a power-up, at the last refill.
    std::string patterns;
    int ingredients = 0;  // on the board, when it last rested
    CountReport counts;
    // What keeps the board from resting.
    std::vector<std::string> busy;
};
BOOST_DESCRIBE_STRUCT(LevelReport, (),
                      (number, state, limitKind, movesLeft, score, stars, goals, seed, skillLevel, patterns,
                       ingredients, counts, busy))

template <class Member>
std::string NameOf(Member member) {
    // A value without a described name becomes an empty text, so that a report can still be
    // printed.
    return boost::describe::enum_to_string(member, "");
}

// Throws if there is no level, so that commands can use the result without a check. Code that must
// also work between levels, such as IsSettled, asks LevelManager::Instance() itself.
LevelManager& Level() {
    if (!LevelManager::Instance().Get()) throw Exception("no level is being played");
    return *LevelManager::Instance().Get();
}

// Columns and rows count from 0, so "0,2" is the first column of the third line that PrintGrid
// prints. The reference is never to a null square: a cell that GetSquare doesn't find ends in an
// exception that quotes the text.
Square& ReadSquare(const std::string& text) {
    int col = 0, row = 0;
    if (std::sscanf(text.c_str(), "%d,%d", &col, &row) != 2) throw FormatException("a cell is COL,ROW");
    Square* square = Level().GetSquare(col, row);
    if (!square) throw FormatException(text + " is beside the board");
    return *square;
}

// Tap and Drag take points on the screen, while squares know their place in the world. The result
// fits the camera as it is now, so ask for it right before the touch.
Vec2 ScreenPoint(const Square& square) {
    const Camera* camera = Camera::Main();
    if (!camera) throw Exception("no camera shows the board");
    return camera->WorldToScreen(square.Position());
}

char PieceSign(const Square& square) {
    // A space keeps the columns aligned where IsNone holds, and a dot marks a square without an
    // item, so the two can be told apart.
    if (square.IsNone()) return ' ';
    const Item* item = square.item.Get();
    if (!item) return '.';
    switch (item->currentType) {
        case ItemsTypes::NONE:
            // One digit is enough as long as maxColors is at most 10. Colour 3 is shown as 3, and
            // a colour outside the range as a question mark instead of some unrelated character.
            return item->COLOR >= 0 && item->COLOR < maxColors ? static_cast<char>('0' + item->COLOR) : '?';
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return 'H';
        case ItemsTypes::VERTICAL_STRIPPED:
            return 'V';
        case ItemsTypes::EXPLOSIVE:
            return 'B';
        case ItemsTypes::RAINBOW:
            return 'R';
        case ItemsTypes::PROPELLER:
            return 'P';
        case ItemsTypes::TNT:
            return 'T';
        case ItemsTypes::INGREDIENT:
            return 'I';
        default:
            return 'S';
    }
}

char CellSign(const Square& square) {
    // The number of layers isn't part of the type, so a BLOCK with more than one borrows the sign
    // of DOUBLEBLOCK. One layer and two look different, two and three look the same.
    const bool isDouble = square.Type() == SquareTypes::BLOCK && square.Blocks() > 1;
    return KindOf(isDouble ? SquareTypes::DOUBLEBLOCK : square.Type()).sign;
}

// The grids of pieces and of cells differ in the sign function alone, so a sign in one stands
// where the other shows the same cell.
void PrintGrid(char (*sign)(const Square&)) {
    const LevelManager& level = Level();
    for (int row = 0; row < level.LC.maxRows; ++row) {
        std::string line;
        for (int col = 0; col < level.LC.maxCols; ++col)
            if (const Square* square = level.GetSquare(col, row)) line += sign(*square);
        std::puts(line.c_str());
    }
}

CountReport CountsOf(const LevelManager& level) {
    const DynamicDifficulty& difficulty = *level.difficulty;
    return {.seconds = level.moves->levelTimeSpentExPreWin,
            .powerupsMade = level.newPieces->nPowerupsGenerated,
            .madeInCascades = level.newPieces->nPowerupsAutoGenerated,
            .powerupsFired = level.score->nPowerupsDetonated,
            .pairsFired = level.score->nPowerupCombosDetonated,
            .reshuffles = level.generation->GetNoMoreMatchesCount(),
            .advertsWatched = level.continues->nRetryAdwatch,
            .skillLevelBefore = static_cast<int>(difficulty.playerSkillLevelAtStart) + 1,
            .skillPointsWon = difficulty.GetSkillPoints() - difficulty.skillPointsAtStart};
}

void PrintLevel() {
    LevelManager& level = Level();
    LevelReport report{.number = level.currentLevel,
                       .state = NameOf(level.gameStatus()),
                       .limitKind = NameOf(level.LC.limitType),
                       .movesLeft = level.Limit,
                       .score = level.score->points,
                       .stars = level.score->stars,
                       .seed = level.seed,
                       .skillLevel = static_cast<int>(level.playerSkillLevel) + 1,
                       .patterns = level.newPieces->generator.patterns.GetPowerupPatternCountsString(),
                       .ingredients = static_cast<int>(level.cascade->ingredientList.size()),
                       .counts = CountsOf(level),
                       .busy = level.ledger->WhoIsBusy()};
    for (const TargetData& goal : level.goals->GetTargets()) report.goals.push_back({NameOf(goal.type), goal.left});
    std::puts(ToJson(report).c_str());
}

// A plain piece is NONE. Others carry what can't be set by type and colour alone.
void PutPiece(Square& square, const std::string& piece, int color) {
    // All checks come before the item is touched, so a wrong name, colour or place leaves the
    // board as it was.
    const ItemsTypes type = GetTypeFromStr(piece);
    if (GetItemTypeRank(type) < 0 || IsIngredientOrSpecial(type))
        throw FormatException("neither a plain piece nor a power-up");
    if (color < 0 || color >= maxColors) throw FormatException("there is no such colour");
    Item* item = square.item.Get();
    // Ingredients and special pieces are refused here as well as above, so this command can
    // neither make one nor replace one.
    if (!item || IsIngredientOrSpecial(item->currentType)) throw Exception("no piece there can become another");
    item->SetFromSaveCode(GetSaveCode(type, color));
}

// Those that a rocket or rainbow would hit.
std::vector<Square*> ReachOf(Square& square) {
    Item* item = square.item.Get();
    PowerupBlasts& blasts = *Level().blasts;
    // An empty cell counts as EMPTY, which leads to the default branch and its exception, so the
    // cases below can use the item without a null check.
    switch (item ? item->currentType : ItemsTypes::EMPTY) {
        case ItemsTypes::HORIZONTAL_STRIPPED:
            return blasts.DestroyHorizontal(*item, 0, true);
        case ItemsTypes::VERTICAL_STRIPPED:
            return blasts.DestroyVertical(*item, 0, true);
        case ItemsTypes::RAINBOW: {
            // A rainbow needs a colour to hit, and no swap has named one here. The most common
            // colour on the board is taken instead, or colour 0 if there is no such item.
            const Item* common = Level().GetItemOfMostCommonColor();
            return blasts.DestroyColor(*item, common ? common->COLOR : 0, true);
        }
        default:
            throw Exception("neither a rocket nor a rainbow is there");
    }
}

void TellNews() {
    // The pairs hold references, because the handlers must be added to the events themselves and
    // not to copies.
    const std::pair<const char*, Event<>&> news[] = {{"OnEnterGame", LevelManager::OnEnterGame},
                                                     {"OnLevelLoaded", LevelManager::OnLevelLoaded},
                                                     {"OnMenuPlay", LevelManager::OnMenuPlay},
                                                     {"OnMenuComplete", LevelManager::OnMenuComplete},
                                                     {"OnStartPlay", LevelManager::OnStartPlay},
                                                     {"OnLose", LevelManager::OnLose},
                                                     {"OnWin", LevelManager::OnWin}};
    // The handler copies the pointer to the literal, which stays valid after this array is gone.
    // Handlers aren't removed here, so they go on printing for later levels too.
    for (const auto& [name, event] : news) event.Add([name] { std::puts(name); });
}

// From its start, whatever happens there now.
void ReloadLevel() {
    LevelManager& level = Level();
    if (PopupManager::Instance()) PopupManager::Instance()->PopAllFromStack();
    for (IngameBasePopup* window : Scenes::FindAll<IngameBasePopup>()) window->Object().SetActive(false);
    for (MenuPauseNew* menu : Scenes::FindAll<MenuPauseNew>()) menu->Object().SetActive(false);
    // This must come before the restart, or a routine begun in the old try could go on working in
    // the new one.
    level.StopRoutines();
    level.RestartLevel();
}

// So many of any kind, or those that are named.
void GivePowerups(const std::string& what) {
    PlacedBoosts& boosts = *Level().placedBoosts;
    // The first character decides: "3" asks for three power-ups of any kind, while a name or an
    // empty text is read as a list. The cast is needed because isdigit is undefined for negative
    // values, which a signed char can have.
    if (!what.empty() && std::isdigit(static_cast<unsigned char>(what.front())))
        return boosts.SetAdRewardBoosts(static_cast<int>(ReadWholeNumber(what, 0, maxCells)));
    std::vector<BoostType> kinds;
    // Each name is read into a new element at the end. The power-ups are placed after the whole
    // list is read, in one call.
    for (const std::string& name : SplitList(what)) ReadText(name, kinds.emplace_back());
    boosts.SetAdRewardPowerups(kinds);
}

// A resting ledger isn't enough, because the board can also be still in states where the level is
// about to go on by itself. Without a level the answer is false, so that a wait started before the
// level exists continues until it does.
bool IsSettled() {
    const LevelManager* level = LevelManager::Instance().Get();
    if (!level || !level->ledger->IsAtRest()) return false;
    switch (level->gameStatus()) {
        case GameState::Playing:
        case GameState::Pause:
        case GameState::Win:
        case GameState::PreFailed:
            return true;
        default:
            return false;
    }
}

}  // namespace

// Does what a pending tutorial step asks for. The result is true even if it could do no more than
// wait, which tells PlayLevel to make no move of its own in this pass.
bool RemoteHand::FollowLesson() {
    APFtueManager* lesson = APFtueManager::Instance().Get();
    if (!lesson || !lesson->IsStepPending()) return false;
    std::vector<Vec2> touch = lesson->GetCurrFTUEStep()->AskedTouch();
    for (Vec2& place : touch) place = Camera::Main()->WorldToScreen(place);
    // One place means a tap and two mean a drag from the first to the second. If the step names
    // none yet, the short wait lets the game move on, so that PlayLevel doesn't ask again at the
    // same moment.
    if (touch.empty())
        Wait(0.1);
    else if (touch.size() == 1)
        Tap(touch[0]);
    else
        Drag(touch[0], touch[1]);
    return true;
}

void RemoteHand::PlayLevel(const std::function<void()>& makeMove) {
    const auto isPlaying = [] { return Level().gameStatus() == GameState::Playing; };
    // Differs from any moveID of 0 or more, so the first pass already sets lastMade. Otherwise the
    // check below would measure from the zero of the clock and could fail before the first move.
    int last = -1;
    double lastMade = 0;
    while (true) {
        // The end of play also ends the wait, because IsSettled doesn't accept every state and a
        // finished level could otherwise run into the time limit.
        StepUntil([&] { return !isPlaying() || IsSettled(); }, longestWait, "a board at rest");
        if (!isPlaying()) return;
        if (const int made = Level().turn.moveID; std::exchange(last, made) != made) lastMade = Clock::RealTime();
        // A touch that something catches leaves the board at rest, so the wait above succeeds at
        // once and the loop would never end. If the last new moveID was seen at 100 s, the first
        // pass after 160 s throws.
        if (Clock::RealTime() - lastMade > longestWait)
            throw Exception(fmt::format("no move has reached the board for {} s: something covers it", longestWait));
        // Starts the pass over after a lesson, so that the state is checked and the board has
        // settled before the next touch.
        if (FollowLesson()) continue;
        makeMove();
    }
}

void RemoteHand::MakeHintedMove() {
    LevelManager& level = Level();
    const std::optional<PossibleMove> move = FindMove(level.Board());
    if (!move) {
        Wait(1);  // until the pieces are mixed anew
        return;
    }
    const auto place = [&level](Cell cell) { return ScreenPoint(*level.GetSquare(cell)); };
    // A hint with a target square is a drag between its two squares. Without one, the items
    // decide: the first two are swapped, or a single one is tapped. The last branch relies on the
    // list having at least one item.
    if (move->xSq != noCell)
        Drag(place(move->oSq), place(move->xSq));
    else if (move->items.size() > 1)
        Drag(place(move->items[0]), place(move->items[1]));
    else
        Tap(place(move->items[0]));
}

void RemoteHand::AddBoard() {
    commands["swap"] = {"COL,ROW COL,ROW", "swaps two pieces", [this](const std::string& rest) {
                            std::istringstream words(rest);
                            std::string from, to;
                            words >> from >> to;
                            // Both cells are read before the drag starts, so a mistake in the
                            // second one sends no touch at all.
                            Drag(ScreenPoint(ReadSquare(from)), ScreenPoint(ReadSquare(to)));
                        }};
    commands["piece"] = {"COL,ROW", "taps a piece",
                         [this](const std::string& rest) { Tap(ScreenPoint(ReadSquare(rest))); }};
    commands["play"] = {"[SEED]", "plays the level to its end by hinted moves, or as a player of middling skill would",
                        [this](const std::string& rest) {
                            if (rest.empty()) {
                                PlayLevel([this] { MakeHintedMove(); });
                                return;
                            }
                            SimulatedPlayer player(static_cast<std::uint32_t>(ReadNumber(rest)));
                            // Capturing the player by reference is fine, because PlayLevel calls
                            // this function only until it returns, and the player lives longer
                            // than that.
                            PlayLevel([&] {
                                // Where time is the limit, the pause before a move costs the
                                // player something, so it lasts for the thinkingTime. Elsewhere a
                                // short pause is enough.
                                Wait(Level().LC.limitType == LIMIT::TIME ? SimulatedPlayer::thinkingTime : 0.1);
                                // If no move was made, the game gets some time before PlayLevel
                                // comes back and asks again.
                                if (!player.MakeMove(Level())) Wait(1);
                            });
                        }};
    commands["moves"] = {"", "what was played on the board",
                         [](const std::string&) { std::puts(Level().moves->played.ToText().c_str()); }};
    commands["replay"] = {"MOVES", "plays such moves again", [this](const std::string& rest) {
                              const auto screen = [](Coord at) {
                                  // The detour through a text such as "4,2" gives a recorded move
                                  // the same check and the same error as a typed cell.
                                  return ScreenPoint(ReadSquare(fmt::format("{},{}", at.col, at.row)));
                              };
                              for (const Move& move : MoveSequence::FromText(rest).moves) {
                                  // The wait comes before each move and not after it, so the
                                  // command can return while the last move still plays out. Use
                                  // "until settled" before reading the result.
                                  StepUntil(IsSettled, longestWait, "a board at rest");
                                  if (move.type == MoveType::DoubleTap)
                                      Tap(screen(move.from));
                                  else
                                      Drag(screen(move.from), screen(move.to));
                              }
                          }};
    commands["put"] = {"COL,ROW PIECE [COLOR]", "makes a piece another", [](const std::string& rest) {
                           std::istringstream words(rest);
                           std::string at, piece;
                           // Stays 0 if the third word is missing, so the colour can be left out.
                           int color = 0;
                           words >> at >> piece >> color;
                           PutPiece(ReadSquare(at), piece, color);
                       }};
    commands["turn"] = {"COLOR [PIECE]",
                        "tells how many of a colour there are, makes them a power-up, or removes them for NONE",
                        [](const std::string& rest) {
                            std::istringstream words(rest);
                            int color = -1;
                            std::string piece;
                            words >> color >> piece;
                            const ItemsTypes type = piece.empty() ? ItemsTypes::NONE : GetTypeFromStr(piece);
                            if (type != ItemsTypes::NONE && !IsTypePowerup(type))
                                throw FormatException(piece + " is no power-up");
                            // Counting and removing both pass NONE as the type. The last argument
                            // tells them apart: it is true if no piece was named.
                            const auto turned = Level().placedBoosts->SetTypeByColor(color, type, piece.empty());
                            std::printf("%zu pieces\n", turned.size());
                        }};
    commands["reach"] = {"COL,ROW", "the cells that the rocket or rainbow there would hit",
                         [](const std::string& rest) {
                             std::string cells;
                             for (const Square* hit : ReachOf(ReadSquare(rest)))
                                 cells += fmt::format("{},{} ", hit->col, hit->row);
                             std::puts(cells.c_str());
                         }};
    commands["disguise"] = {"COL,ROW", "shows a piece as any other; it stays what it is", [](const std::string& rest) {
                                Item* item = ReadSquare(rest).item.Get();
                                if (!item) throw Exception("no piece is there");
                                FixedTime::Start(&item->Object(), item->GenRandomSprite());
                            }};
    commands["outline"] = {"", "marks where the board ends", [](const std::string&) { GenerateOutline(Level()); }};
    commands["news"] = {"", "from now on tells what levels tell the rest of the game",
                        [](const std::string&) { TellNews(); }};
    commands["aim"] = {"BOOSTER", "takes up a tool that costs nothing", [](const std::string& rest) {
                           const BoostType kind = GetBoostTypeFromStr(rest);
                           BoosterEffects::ToolOf(kind);  // or it would be aimed at nothing
                           // The kind must be in this set before it is taken up, so that using it
                           // costs nothing. The command doesn't take it out again.
                           Level().boosters->infinite.insert(kind);
                           Level().boosters->SetActivatedBoost(kind);
                       }};
    commands["skill"] = {"LEVEL", "sets the player's skill, from 1 on", [](const std::string& rest) {
                             const int wanted = static_cast<int>(ReadNumber(rest));
                             Level().difficulty->SetSkillLevel(wanted);
                             // The command counts from 1 and playerSkillLevel from 0, so a wanted
                             // 3 must read back as 2. Reading it back is how the command notices
                             // that the level wasn't accepted.
                             if (static_cast<int>(Level().playerSkillLevel) + 1 != wanted)
                                 throw Exception("this player can't have that skill");
                         }};
    commands["save"] = {"FILE", "writes the board as a level text", [](const std::string& rest) {
                            std::ofstream file(rest);
                            file << SaveBoard(Level());
                            // Flushing here brings out both a file that couldn't be opened and a
                            // failed write, such as on a full disk. Without it, the last write
                            // would happen in the destructor, where an error goes unnoticed.
                            if (!file.flush()) throw Exception("can't write " + rest);
                        }};
    commands["reload"] = {"", "begins the level anew", [](const std::string&) { ReloadLevel(); }};
    // Begins the next try by itself, where the play screen would come.
    commands["straight"] = {"", "a new try begins at once, without the play screen",
                            [](const std::string&) { Preferences::SetInt("OpenLevelTest", 1); }};
    commands["gift"] = {"COUNT|KIND, ...", "puts power-ups on the board, so many or these",
                        [](const std::string& rest) { GivePowerups(rest); }};
    commands["level"] = {"", "goals, moves, score, what was counted, and what keeps the board from resting",
                         [](const std::string&) { PrintLevel(); }};
    commands["board"] = {"", "the pieces, a sign each", [](const std::string&) { PrintGrid(PieceSign); }};
    commands["cells"] = {"", "the cells below them, a sign each", [](const std::string&) { PrintGrid(CellSign); }};

    // Extends the command of the same name. Its earlier action is copied into untilSeen before the
    // assignment replaces it, and still handles whatever is neither "settled" nor "state".
    commands["until"] = {"settled|TEXT|state NAME [SECONDS]",
                         "lets the game run until a text is seen, the board rests or the level is in that state",
                         [this, untilSeen = commands["until"].run](const std::string& rest) {
                             std::istringstream words(rest);
                             std::string what, name;
                             words >> what;
                             // For example, "state Win 5" gives the name Win and a limit of 5 s,
                             // while "settled 5" has no name and goes straight to the limit.
                             if (what == "state") words >> name;
                             double limit = longestWait;
                             words >> limit;
                             // A word that isn't a number sets the limit to 0 when it is read, so
                             // the default has to be put back.
                             if (words.fail()) limit = longestWait;
                             if (what == "settled")
                                 StepUntil(IsSettled, limit, rest);
                             else if (what == "state")
                                 StepUntil(
                                     [&name] {
                                         // Asks for the level anew on each check, because it may
                                         // appear or go away while the game runs. A name that fits
                                         // no state isn't refused: the wait then lasts until its
                                         // limit.
                                         const LevelManager* level = LevelManager::Instance().Get();
                                         return level && name == NameOf(level->gameStatus());
                                     },
                                     limit, rest);
                             else
                                 untilSeen(rest);
                         }};
    // A board that nobody looks at has no pictures: from the first shot on somebody does.
    commands["shot"].run = [this, shoot = commands["shot"].run](const std::string& rest) {
        if (LevelManager::Instance() && !LevelManager::Instance()->IsSeen()) {
            LevelManager::Instance()->BecomeSeen();
            // The frame has to run between BecomeSeen and the shot, so that the board can get its
            // pictures first. Later shots skip this while the board counts as seen.
            app.RunFrame();
        }
        // Calls the action that was copied before this one took its place. Looking it up in
        // commands here would make the function call itself without end.
        shoot(rest);
    };
}

}  // namespace brisklane
