#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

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
class MoveInput;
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

// Runs one level from its first frame to its result. Keeps the state, the limit and the order of events. The members
// below do everything else.
class LevelManager : public SceneInstance<LevelManager, Duplicate::DestroyOldObject, LevelView> {
public:
    LevelManager();
    ~LevelManager() override;

    // --- the state. Setting it always runs its entry action, even if the value doesn't change.
    GameState gameStatus() const { return status; }
    void SetGameStatus(GameState state);
    void RestartLevel() { SetGameStatus(GameState::PrepareGame); }
    void CheckWinLose();
    // Like `CheckWinLose`, but does nothing unless the level is being played and the board has settled. Call it after
    // changing goals or the limit outside of a fall.
    void CheckWinLoseIfSettled();

    int currentLevel = 1;
    // With the same seed and the same moves, a level always plays the same.
    std::uint32_t seed = 0;
    // Moves left, or seconds in a timed level.
    int Limit = 30;
    int MovesLeft = 0;         // `Limit` at the time of the last win
    int nCurrLevelStarts = 0;  // since the last win
    bool levelLoaded = false;
    // Each level costs a life at its start. The player gets it back after a win.
    bool HasTakenLife() const { return lifeTaken; }
    Turn turn;

    // --- the parts of the level
    const std::unique_ptr<BoardActivity> activity;
    const std::unique_ptr<MoveInput> moves;
    const std::unique_ptr<Cascade> cascade;
    const std::unique_ptr<LevelGeneration> generation;  // the starting board and reshuffles
    const std::unique_ptr<NewPieces> newPieces;
    const std::unique_ptr<DynamicDifficulty> difficulty;
    const std::unique_ptr<AI> ai;  // finds moves and shows hints
    const std::unique_ptr<Goals> goals;
    const std::unique_ptr<Score> score;
    const std::unique_ptr<BonusPhase> bonus;
    const std::unique_ptr<Hits> hits;
    const std::unique_ptr<PowerupBlasts> blasts;
    const std::unique_ptr<Combinations> combinations;  // effects of two swapped power-ups
    const std::unique_ptr<BoardCues> cues;             // looks and sounds of events on the board
    const std::unique_ptr<BlastEffects> effects;       // images of blasts and breaking pieces
    const std::unique_ptr<GameFieldAnim> fieldAnim;    // the board's entrance and shaking
    const std::unique_ptr<ConveyorManager> conveyors;
    const std::unique_ptr<PartitionManager> partitions;
    const std::unique_ptr<PortalManager> portals;
    const std::unique_ptr<HiddenObjectManager> hiddenObjects;
    const std::unique_ptr<TiledRegions> regions;
    const std::unique_ptr<SpecialItems> specials;
    const std::unique_ptr<LargeObstacleManager> largeObstacles;
    const std::unique_ptr<ItemGeneratorManager> itemGenerators;
    const std::unique_ptr<PropellerManager> propellers;
    const std::unique_ptr<Boosters> boosters;  // the tools that the player aims
    const std::unique_ptr<BoosterEffects> boosterEffects;
    const std::unique_ptr<PlacedBoosts> placedBoosts;
    const std::unique_ptr<PlaneDrop> planeDrop;
    const std::unique_ptr<Continues> continues;
    const std::unique_ptr<LevelReports> reports;
    std::optional<ScopedPause> pause;

    // --- events for higher layers
    static Event<> OnEnterGame;     // the text is loaded, but there is no board yet
    static Event<> OnLevelLoaded;   // the board is ready, at the start or after a reshuffle
    static Event<> OnStartPlay;     // the player presses the board
    static Event<> OnMenuPlay;      // a playtest returns to its play screen
    static Event<> OnMenuComplete;  // a playtest shows its result
    static Event<> OnContinue;      // the player continues after the limit was used up
    static Event<> OnLose;          // a playtest ended without a win; the game itself never fires this
    // The level is won and saved, but the win isn't reported yet. Handlers can still read what the level destroyed.
    static Event<> OnWin;
    static Event<int> OnLevelBroken;  // the level can't be played: return to the hub

    // --- objects around the board; each may be missing
    WeakRef<SceneObject> Level;
    WeakRef<SceneObject> PlayScreen;
    WeakRef<SceneObject> btnPause;
    WeakRef<LevelPanel> panel;
    WeakRef<Label> extraMoveTxt;

    // --- how the board plays and looks in this scene
    // Fire all power-ups in a row after a win. If false, pinwheels fire first, and each waits until the falls after the
    // previous one are over.
    bool bPreWinAnimDetonateAllAtOnce = true;
    bool largeObstacleCollectOneAtATime = false;
    // Pieces burst into splashes, bits and rings, instead of only a splash.
    bool bUsingItemExplB = true;
    // Draw spreading and indestructible cells one by one, not as connected regions.
    bool bSingleMode = false;
    // The cells that the star tool can hit, as (column, row) offsets from the cell that the player aimed at. If empty,
    // all cells within two columns and rows, except the corners.
    std::vector<Vec2> aoe;

    // If the level can't be played, returns the player's life, fires `OnLevelBroken` and returns false.
    bool LoadLevel();
    bool ProcessGameDataFromString(std::string_view text);
    // Played instead of the stored text unless empty, for tests, benchmarks and the command line.
    static std::string GivenText;
    // Runs a part of the level's setup. If it throws, the level is given up and the player returns to the hub.
    Routine SetUp(Routine steps);
    // Shows either the play screen (true) or the level (false), and clears the board.
    void EnableMapOrPlayScreen(bool enable);
    void AllowPause(bool allow);

    void Start() override;
    void Update() override;
    void Disabled() override;
    void AppFocused(bool focused) override;

protected:
    void CreateBoardObjects() override;
    void OnObstacleCreated(Square& square) override;
    void CreateImages() override;

private:
    void Initialize() override;
    bool CanPause() const;
    void OnBack();
    void Enter();
    void RunOrGiveUp(const std::function<void()>& step);
    void ReturnToHub();
    void PrepareGame();
    void InitLevel();
    void CountLoss();
    void ReturnLife();
    // Saves the win and all rewards. This is final: later animations only show the result.
    void SaveWin();
    void EnterPlayScreen();
    Routine StartBoardAfterTransition();
    Routine TimeTick();

    GameState status = GameState::Map;
    RoutineHandle banner;
    RoutineHandle tick;
    int passLevelCounter = 0;
    bool lifeTaken = false;
    // True if the level's text was loaded at the start, and hasn't been played yet.
    bool textIsNew = false;
    // Seconds until the first level of a scene creates its board, because the transition is still running.
    float postLoadingBannerDelay = 0.1f;
};
BOOST_DESCRIBE_STRUCT(LevelManager, (LevelView),
                      (Level, PlayScreen, btnPause, panel, extraMoveTxt, bPreWinAnimDetonateAllAtOnce,
                       largeObstacleCollectOneAtATime, bUsingItemExplB, bSingleMode, aoe))

// Throws if no level is being played.
LevelManager& Level();

}  // namespace brisklane
