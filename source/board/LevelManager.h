#pragma once

#include <memory>
#include <optional>
#include <string>

#include "board/LevelView.h"
#include "board/Turn.h"
#include "engine/core/ScopedPause.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

class AI;
class BlastEffects;
class BoardActivity;
class BonusPhase;
class Boosters;
class BoosterEffects;
class Cascade;
class Combinations;
class Continues;
class ConveyorManager;
class DynamicDifficulty;
class GameFieldAnim;
class Goals;
class HiddenObjectManager;
class Hits;
class ItemGeneratorManager;
class LargeObstacleManager;
class LevelGeneration;
class LevelPanel;
class LevelReports;
class BoardCues;
class MoveCycle;
class NewPieces;
class PartitionManager;
class PlacedBoosts;
class PlaneDrop;
class PortalManager;
class PowerupBlasts;
class PropellerManager;
class Score;
class SpecialItems;
class TiledRegions;

// Runs one level, from its first frame to its result: the state, the limit and the order of things. Everything else is
// done by the collaborators below, each with its own state; other rooms reach them through `Instance`.
class LevelManager : public SceneInstance<LevelManager, Duplicate::Replaces, LevelView> {
public:
    LevelManager();
    ~LevelManager() override;

    // --- the state. Writing it runs the entry action, also for the value it already has.
    GameState gameStatus() const { return status; }
    void SetGameStatus(GameState state);
    void RestartLevel() { SetGameStatus(GameState::PrepareGame); }
    // Wins a level, loses it, or lets it go on.
    void CheckWinLose();
    // The same, but only while the level is played and nobody is busy on its board. For whoever changes at another time
    // than during a fall what decides the level.
    void JudgeAtRest();

    int currentLevel = 1;
    // The same seed with the same moves makes the same game.
    std::uint32_t seed = 0;
    // Moves left, or seconds in a timed level.
    int Limit = 30;
    int MovesLeft = 0;
    int nCurrLevelStarts = 0;  // since the last win
    bool levelLoaded = false;
    Turn turn;

    // --- the rooms of the level
    const std::unique_ptr<BoardActivity> activity;        // who is busy
    const std::unique_ptr<MoveCycle> moves;               // the player's touches and moves
    const std::unique_ptr<Cascade> cascade;               // falls and refill until the board rests
    const std::unique_ptr<LevelGeneration> generation;    // the start board and the reshuffle
    const std::unique_ptr<NewPieces> newPieces;           // what new pieces become
    const std::unique_ptr<DynamicDifficulty> difficulty;  // the player's skill, and what it does to a refill
    const std::unique_ptr<AI> ai;                         // finds moves, gives hints
    const std::unique_ptr<Goals> goals;
    const std::unique_ptr<Score> score;  // points, stars and praise
    const std::unique_ptr<BonusPhase> bonus;
    const std::unique_ptr<Hits> hits;                  // what a hit does to pieces and cells
    const std::unique_ptr<PowerupBlasts> blasts;       // what one power-up does
    const std::unique_ptr<Combinations> combinations;  // what two do together
    const std::unique_ptr<BoardCues> show;             // how what happens looks and sounds
    const std::unique_ptr<BlastEffects> effects;       // the single pictures of blasts and breaks
    const std::unique_ptr<GameFieldAnim> fieldAnim;    // the board comes in and shakes
    const std::unique_ptr<ConveyorManager> conveyors;
    const std::unique_ptr<PartitionManager> partitions;
    const std::unique_ptr<PortalManager> portals;
    const std::unique_ptr<HiddenObjectManager> hiddenObjects;
    const std::unique_ptr<TiledRegions> regions;
    const std::unique_ptr<SpecialItems> specials;
    const std::unique_ptr<LargeObstacleManager> largeObstacles;
    const std::unique_ptr<ItemGeneratorManager> itemGenerators;
    const std::unique_ptr<PropellerManager> propellers;
    const std::unique_ptr<Boosters> boosters;              // the tools that the player aims
    const std::unique_ptr<BoosterEffects> boosterEffects;  // what these tools do
    const std::unique_ptr<PlacedBoosts> placedBoosts;      // boosters that stand on the board as power-ups
    const std::unique_ptr<PlaneDrop> planeDrop;            // power-ups that a plane drops
    const std::unique_ptr<Continues> continues;            // going on when the limit is used up
    const std::unique_ptr<LevelReports> reports;
    std::optional<ScopedPause> pause;  // while it is paused

    // --- news for the floors above, in the order in which a level meets them
    static Event<> OnEnterGame;    // the level is prepared
    static Event<> OnLevelLoaded;  // the board stands
    static Event<> OnStartPlay;    // a press while playing
    static Event<> OnMenuPlay;     // the level is asked for on its own play screen
    static Event<> OnMenuComplete;
    static Event<> OnContinue;  // the limit was used up, and the level goes on
    static Event<> OnLose;      // left without a win
    // Won: the player has moved on, what the level destroyed can still be read, and the report is yet to come.
    static Event<> OnWin;
    static Event<int> OnLevelBroken;  // it can't be played: lead home

    // --- what the scene has around the board; each may be missing
    WeakRef<SceneObject> Level;
    WeakRef<SceneObject> PlayScreen;
    WeakRef<SceneObject> btnPause;
    WeakRef<LevelPanel> panel;
    WeakRef<Label> extraMoveTxt;

    // --- how the scene wants the board to play and look
    // After a win all power-ups fire in a row; otherwise each rainbow waits until the last one's falls are over.
    bool bPreWinAnimDetonateAllAtOnce = true;
    // Obstacles on several cells give what they hold one after the other.
    bool largeObstacleCollectOneAtATime = false;
    // Pieces burst into splashes, bits and rings; otherwise into a splash alone.
    bool bUsingItemExplB = true;
    // Thriving and undestroyable cells are drawn each by itself, not as one region.
    bool bSingleMode = false;
    // The cells on which the star tool's stars fall, as columns and rows from the one that was aimed at. Empty: all
    // around it.
    std::vector<Vec2> aoe;

    // Reads the text of the current level; false when it can't be played.
    bool LoadLevel();
    bool ProcessGameDataFromString(std::string_view text);
    // Played in place of the stored text, while it is not empty: for tests, benchmarks and the command line.
    static std::string GivenText;
    // A part of the setting up: should it break, the level leads home.
    Routine SetUp(Routine steps);
    // The level and the screen around it, or neither.
    void EnableMapOrPlayScreen(bool enable);
    // Whether the player may pause the level, by the button and the back key.
    void AllowPause(bool allow);

    void Start() override;
    void Update() override;
    void Disabled() override;
    void AppFocused(bool focused) override;

protected:
    void CreateBoardObjects() override;
    void ShowGrown(Square& square) override;
    void CreatePictures() override;

private:
    void Initialize() override;
    bool CanPause() const;
    void OnBack();
    void Enter();
    void OrGiveUp(const std::function<void()>& step);
    void LeadHome();
    void PrepareGame();
    void InitLevel();
    void CountLoss();
    // From here on nothing changes the outcome: all of it is the player's now, and what follows only shows it.
    void KeepWin();
    void EnterPlayScreen();
    Routine ShowGoalsBanner();
    Routine TimeTick();

    GameState status = GameState::Map;
    RoutineHandle banner;
    RoutineHandle tick;
    int passLevelCounter = 0;
    // The level's text was read at the start, and has not been played yet.
    bool textIsNew = false;
    // Seconds until the first level of a scene shows its goals: the curtain is still rising.
    float postLoadingBannerDelay = 0.1f;
};
BOOST_DESCRIBE_STRUCT(LevelManager, (LevelView),
                      (Level, PlayScreen, btnPause, panel, extraMoveTxt, bPreWinAnimDetonateAllAtOnce,
                       largeObstacleCollectOneAtATime, bUsingItemExplB, bSingleMode, aoe))

// The level that is played; an exception while there is none.
LevelManager& Level();

}  // namespace brisklane
