/*
 * Takes a level from the play screen to its result. `SetGameStatus` drives this: each state does
 * its work on entry, and that work may lead to the next state. Entering loads the text into `LC`,
 * PrepareGame resets the parts, WaitForPopup builds the board, and `CheckWinLose` ends play in
 * PreWinAnimations or PreFailed. The parts do the actual work and reach each other through the
 * manager. If a step of the setup fails, `RunOrGiveUp` goes back to the play screen, returns the
 * life and reports the level as broken.
 */
#include "board/LevelManager.h"

#include "board/BoardActivity.h"
#include "board/blasts/Combinations.h"
#include "board/blasts/PowerupBlasts.h"
#include "board/boosters/BoosterEffects.h"
#include "board/boosters/Boosters.h"
#include "board/boosters/PlacedBoosts.h"
#include "board/boosters/PlaneDrop.h"
#include "board/cascade/Cascade.h"
#include "board/effects/BlastEffects.h"
#include "board/effects/BoardCues.h"
#include "board/effects/GameFieldAnim.h"
#include "board/features/Conveyors.h"
#include "board/features/HiddenObjects.h"
#include "board/features/Partitions.h"
#include "board/features/Portals.h"
#include "board/features/SpecialItems.h"
#include "board/features/TiledRegions.h"
#include "board/generation/LevelGeneration.h"
#include "board/goals/BonusPhase.h"
#include "board/goals/Goals.h"
#include "board/goals/Score.h"
#include "board/hints/AI.h"
#include "board/hits/Hits.h"
#include "board/interfaces/LevelCharacter.h"
#include "board/interfaces/LevelScreens.h"
#include "board/interfaces/LevelTutorial.h"
#include "board/interfaces/PlayerState.h"
#include "board/level_flow/Continues.h"
#include "board/level_flow/LevelReports.h"
#include "board/moves/MoveInput.h"
#include "board/new_pieces/DynamicDifficulty.h"
#include "board/new_pieces/NewPieces.h"
#include "board/objects/ItemGeneratorManager.h"
#include "board/objects/LargeObstacleManager.h"
#include "board/panel/LevelPanel.h"
#include "board/propellers/PropellerManager.h"
#include "engine/core/Exception.h"
#include "engine/core/FixedTime.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Singleton.h"
#include "engine/data/Preferences.h"
#include "engine/device/Input.h"
#include "engine/device/MemoryWarning.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Touch.h"
#include "game/MetaIngameDataBridge.h"
#include "game/profile/CustomDataManager.h"
#include "game/sound/MusicBase.h"
#include "game/sound/SoundBase.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelManager);

// If not empty, it is played instead of the stored text of the current level, and there is no
// packaged version to fall back on.
std::string LevelManager::GivenText;
Event<> LevelManager::OnEnterGame;
Event<> LevelManager::OnLevelLoaded;
Event<> LevelManager::OnMenuPlay;
Event<> LevelManager::OnMenuComplete;
Event<> LevelManager::OnStartPlay;
Event<> LevelManager::OnContinue;
Event<> LevelManager::OnLose;
Event<> LevelManager::OnWin;
Event<int> LevelManager::OnLevelBroken;

// The text and the listeners are static and outlive the manager of a scene, so they have to be
// cleared separately. `OnLevelBroken` has another type and can't be in the list with the others.
static const OnProcessReset forget([] {
    LevelManager::GivenText.clear();
    for (Event<>* event : {&LevelManager::OnEnterGame, &LevelManager::OnLevelLoaded, &LevelManager::OnMenuPlay,
                           &LevelManager::OnMenuComplete, &LevelManager::OnStartPlay, &LevelManager::OnContinue,
                           &LevelManager::OnLose, &LevelManager::OnWin})
        event->Clear();
    LevelManager::OnLevelBroken.Clear();
});

namespace {

constexpr int hurrySeconds = 25;
constexpr double failedPopupDelay = 1;
// Seconds from the start of a level until unused memory is freed.
constexpr double memoryDelay = 1;

// Half the height that the camera shows during a level. Narrow screens show the whole width of the board, wide ones at
// least `minLevelHeight`.
constexpr float levelHeightPerRatio = 3.9375f;
constexpr float minLevelHeight = 7;
constexpr float defaultPlayScreenHeight = 5.3f;
// Half the height that the camera shows on the play screen, for screens up to the given ratio of height to width.
// Taller screens use `defaultPlayScreenHeight`.
constexpr std::pair<float, float> playScreenHeights[] = {{1.25f, 4.9f}, {1.33f, 5.25f}, {1.5f, 5.9f},  {1.6f, 6.25f},
                                                         {1.67f, 6.6f}, {1.78f, 7},     {2.06f, 8.2f}, {2.17f, 8.7f}};

// Does nothing if the reference is empty, so callers needn't check for objects that a scene lacks.
void Activate(const WeakRef<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}

void PlayMusic() {
    MusicBase* player = MusicBase::Instance().Get();
    if (player && !player->music.empty()) player->Play(player->music.front(), true);
}

}  // namespace

// Most parts receive the manager while it is still being built. Their constructors may keep the
// reference, but must not use other parts, which may not exist yet.
LevelManager::LevelManager()
    : activity(std::make_unique<BoardActivity>()),
      moves(std::make_unique<MoveInput>(*this)),
      cascade(std::make_unique<Cascade>(*this)),
      generation(std::make_unique<LevelGeneration>(*this)),
      newPieces(std::make_unique<NewPieces>(*this)),
      difficulty(std::make_unique<DynamicDifficulty>(*this)),
      ai(std::make_unique<AI>(*this)),
      goals(std::make_unique<Goals>(*this)),
      score(std::make_unique<Score>(*this)),
      bonus(std::make_unique<BonusPhase>(*this)),
      hits(std::make_unique<Hits>(*this)),
      blasts(std::make_unique<PowerupBlasts>(*this)),
      combinations(std::make_unique<Combinations>(*this)),
      cues(std::make_unique<BoardCues>(*this)),
      effects(std::make_unique<BlastEffects>(*this)),
      fieldAnim(std::make_unique<GameFieldAnim>(*this)),
      conveyors(std::make_unique<ConveyorManager>(*this)),
      partitions(std::make_unique<PartitionManager>(*this)),
      portals(std::make_unique<PortalManager>(*this)),
      hiddenObjects(std::make_unique<HiddenObjectManager>(*this)),
      regions(std::make_unique<TiledRegions>(*this)),
      specials(std::make_unique<SpecialItems>(*this)),
      largeObstacles(std::make_unique<LargeObstacleManager>(*this)),
      itemGenerators(std::make_unique<ItemGeneratorManager>(*this)),
      propellers(std::make_unique<PropellerManager>(*this)),
      boosters(std::make_unique<Boosters>(*this)),
      boosterEffects(std::make_unique<BoosterEffects>(*this)),
      placedBoosts(std::make_unique<PlacedBoosts>(*this)),
      planeDrop(std::make_unique<PlaneDrop>(*this)),
      continues(std::make_unique<Continues>(*this)),
      reports(std::make_unique<LevelReports>(*this)) {
    // Connects the parts only now that all of them exist. The lambdas and the pointers in
    // `holders` don't own anything: the parts live as long as the manager.
    ai->OnNoMove.Add([this] { generation->NoMatches(); });
    goals->OnHalfWay.Add([this] { reports->LogHalfWay(); });
    goals->holders = {largeObstacles.get(), itemGenerators.get(), hiddenObjects.get()};
}
// Stands here because deleting the parts needs their complete types, which the includes above
// provide.
LevelManager::~LevelManager() = default;

// For code that can only run during a level. Throws instead of returning null if there is no
// manager.
LevelManager& Level() {
    LevelManager* level = LevelManager::Instance().Get();
    if (!level) throw Exception("no level is being played");
    return *level;
}

// --- scene events

void LevelManager::Initialize() {
    // Uses the field from the scene if there is one. It stays hidden until `InitLevel`.
    if (!GameField) GameField = &SceneObject::Create("GameField", &Object());
    GameField->SetActive(false);
}

void LevelManager::Start() {
    // An exception while entering leads back to the hub instead of leaving a half-built level.
    RunOrGiveUp([this] { Enter(); });
}

void LevelManager::Enter() {
    Activate(btnPause, false);
    // Draws a number and seeds the same generator with it, so that `seed` alone is enough to
    // repeat the random choices that follow.
    seed = Random::Rules().Next();
    Random::Rules().Seed(seed);
    // New pieces start from the same state but draw from their own generator, so other random
    // draws don't change which pieces come.
    newPieces->generator.colors.itemGenRandom.SetState(Random::Rules().GetState());
    SetGameStatus(GameState::PlayScreen);
    difficulty->NoteStart();

    // Load the level before taking a life, because a level that can't be played must not cost one.
    if (!LoadLevel()) return;
    // Tells the next `PrepareGame` that the text was just loaded. Later rounds find this false and
    // load the text again.
    textIsNew = true;
    // Remembers whether a life was really taken, so that `ReturnLife` never gives back more than
    // that.
    lifeTaken = PlayerState::Get().TakeLife();
    SetGameStatus(GameState::PrepareGame);
    reports->LogLevelStartEvent();
    CallLater(memoryDelay, FreeUnused);  // frees the memory of the home screen
}

void LevelManager::Disabled() {
    difficulty->SaveLastPlayedTime();
    Utility::AddScreensInQueue("LevelManager");
}

void LevelManager::AppFocused(bool focused) {
    if (focused) return difficulty->ProcessLastUnplayedTime();
    difficulty->SaveLastPlayedTime();
    // The open menu also stops `TimeTick`, so no time is lost while the player is away. Levels
    // limited by moves don't need this.
    if (LC.limitType == LIMIT::TIME && CanPause()) LevelScreens::Get().ShowPauseMenu();
}

void LevelManager::Update() {
    moves->Update();
    if (panel) panel->ShowNumbers({score->points, score->stars, bonus->bonusCount, bonus->CanSkip()});
    if (Input::KeyReleased(Key::Back)) OnBack();
    // A press on the interface doesn't reach `Press`, but the calls of `MoveTo` and `Release`
    // below still follow. MoveInput must therefore cope with these without a press before them.
    if (Input::PointerPressed() && !Touch::IsOnInterface()) {
        if (status == GameState::PreWinAnimations)
            bonus->SkipPreWin();
        else
            moves->Press(Touch::WorldPoint());
    } else if (Input::PointerHeld() || Input::PointerReleased()) {
        // Handle the movement before the release, because a quick flick moves and ends within one frame.
        moves->MoveTo(Touch::WorldPoint());
    }
    // Stands outside the chain above, so that a tap that begins and ends within one frame gets
    // both its press and its release.
    if (Input::PointerReleased()) moves->Release(Touch::WorldPoint());
}

void LevelManager::AllowPause(bool allow) {
    Button* pause = btnPause ? btnPause->Get<Button>() : nullptr;
    if (pause) pause->interactable = allow;
}

// The button's `interactable` flag also decides for the Back key and for the loss of focus, so
// `AllowPause` blocks all of them. A scene without the button can still be paused.
bool LevelManager::CanPause() const {
    if (status != GameState::Playing || !LevelScreens::Exists()) return false;
    const Button* pause = btnPause ? btnPause->Get<Button>() : nullptr;
    return (!pause || pause->interactable) && !LevelScreens::Get().IsPopupOpenedOrOpening();
}

void LevelManager::OnBack() {
    // Claims the key only if the menu can open, because a claim in any other state would take the
    // key away without effect.
    if (CanPause() && Input::ClaimBackReleased()) LevelScreens::Get().ShowPauseMenu();
}

// --- the state

void LevelManager::SetGameStatus(GameState state) {
    // Set before the work of the state, because that work may call this method again. After the
    // switch, `status` can therefore differ from `state`: GameOver, for example, goes on to
    // PlayScreen.
    status = state;
    // Every change of state ends a pause. Only the Pause case below starts one again.
    pause.reset();
    switch (state) {
        case GameState::PrepareGame:
            ++passLevelCounter;
            PlayMusic();
            RunOrGiveUp([this] { PrepareGame(); });
            break;
        case GameState::WaitForPopup:
            // Listeners run inside the same guard, so a failure in one of them gives up the level
            // just like a failure in `InitLevel`.
            RunOrGiveUp([this] {
                InitLevel();
                OnLevelLoaded();
            });
            break;
        case GameState::Playing:
            Activate(btnPause, true);
            ai->StartRoutine_CheckPossibleCombine();
            break;
        case GameState::Pause:
            pause.emplace();
            break;
        case GameState::GameOver:
            // Changes to the play screen first, so listeners of `OnLose` find the board already
            // cleared.
            SetGameStatus(GameState::PlayScreen);
            OnLose();
            break;
        case GameState::PreWinAnimations:
            Activate(btnPause, false);
            // Saves before the bonus animations, so closing the game during them doesn't lose the
            // win. If saving fails, the error is logged and the animations still run.
            CatchAndLog("saving a won level", [this] { SaveWin(); });
            bonus->Start();
            break;
        case GameState::Win:
            LevelScreens::Get().ShowLevelReward();
            LevelTutorial::Get().OnLevelCompleted();
            break;
        case GameState::PreFailed:
            Activate(btnPause, false);
            CountLoss();
            break;
        case GameState::PlayScreen:
            EnterPlayScreen();
            break;
        default:
            break;
    }
}

void LevelManager::CheckWinLose() {
    // Checked before the limit, so a last move that reaches all goals wins even though no moves
    // are left.
    if (goals->AllTargetsAchieved()) {
        SetGameStatus(GameState::PreWinAnimations);
    } else if (Limit <= 0) {
        SoundBase::PlayOneShot(&SoundBase::timeOut);
        SetGameStatus(GameState::PreFailed);
        LevelCharacter::Get().Interrupt(CharacterState::LoseReaction);
    }
}

void LevelManager::CheckWinLoseIfSettled() {
    // While the board is still busy, pieces on their way can still complete a goal, so the
    // decision waits.
    if (status == GameState::Playing && activity->IsSettled()) CheckWinLose();
}

void LevelManager::EnterPlayScreen() {
    if (Preferences::GetInt("OpenLevelTest") > 0) {
        Preferences::SetInt("OpenLevelTest", 0);  // reset it first, because a level that can't be prepared returns here
        Preferences::Save();
        // Starts the level at once instead of showing the play screen. This comes back here only
        // if the preparation fails.
        SetGameStatus(GameState::PrepareGame);
    } else {
        PlayMusic();
        EnableMapOrPlayScreen(true);
    }
    if (passLevelCounter >= 1 && Preferences::GetInt("Rated") == 0) LevelScreens::Get().ShowRate(passLevelCounter);
}

void LevelManager::EnableMapOrPlayScreen(bool enable) {
    const Vec2 screen = Display::Size();
    // Rounded to two digits like the ratios in the table. A 4:3 screen has 1.3333, which would
    // miss the row for 1.33 and get the height of the next one.
    const float ratio = std::round(screen.y / screen.x * 100) / 100;
    if (Camera* camera = Camera::Main()) {
        // A ratio of 2 gives 7.875. A ratio of 1.5 gives only 5.9, so `minLevelHeight` applies.
        camera->halfHeight = enable ? defaultPlayScreenHeight : std::max(ratio * levelHeightPerRatio, minLevelHeight);
        // Takes the first row whose ratio is large enough, so the table must be sorted by ratio.
        if (enable)
            for (const auto& [most, height] : playScreenHeights)
                if (ratio <= most) {
                    camera->halfHeight = height;
                    break;
                }
    }
    Activate(PlayScreen, enable);
    // `Level` is the scene object here, a member that hides the function `Level()`.
    Activate(Level, !enable);
    if (enable) GameField->SetActive(false);
    // Clears in both directions, so a new level never starts with cells of the one before.
    ClearBoard();
}

// --- the level's text

bool LevelManager::LoadLevel() {
    currentLevel = PlayerState::Get().CurrentLevel();
    // Stays false until a text has been read completely.
    levelLoaded = false;
    const std::optional<std::string> text =
        GivenText.empty() ? PlayerState::Get().GetLevelText(currentLevel) : GivenText;
    if (!text) LogError("There is no text for level {}", currentLevel);
    if (text && ProcessGameDataFromString(*text)) return true;

    // The packaged version is asked for only if a stored text was found but failed. In the other
    // cases this is just `text` again, and the comparison below keeps it from being read twice.
    const auto packaged = text && GivenText.empty() ? PlayerState::Get().GetPackagedLevelText(currentLevel) : text;
    if (packaged && packaged != text && ProcessGameDataFromString(*packaged)) {
        LogWarning("Playing the packaged version of level {}, because its current text can't be played", currentLevel);
        return true;
    }
    // Returns the life if one was taken and tells listeners, so callers only need to stop.
    ReturnToHub();
    return false;
}

bool LevelManager::ProcessGameDataFromString(std::string_view text) {
    // Catches every standard exception, so that `LoadLevel` can try another text. After a failure
    // `LC` may be partly filled, and must not be used.
    try {
        LC.ProcessGameDataFromString(text, currentLevel);
        LC.CheckBoard();
    } catch (const std::exception& error) {
        LogError("Level {} can't be played: {}", currentLevel, error.what());
        return false;
    }
    // Skip these errors for `GivenText`, because its caller has already reported them.
    if (GivenText.empty())
        for (const std::string& error : LC.errors) LogError("Level {}, {}", currentLevel, error);
    // A positive number from the player's state replaces the limit of the text. This has to come
    // before the next line, because `Limit` counts down from a copy of `LC.limit`.
    if (const int given = PlayerState::Get().LevelMoves(currentLevel); given > 0) LC.limit = given;
    Limit = LC.limit;
    levelLoaded = true;
    return true;
}

// --- preparing

void LevelManager::ReturnLife() {
    // Clears the flag in the same step, so a second call, such as one after a win, returns
    // nothing.
    if (std::exchange(lifeTaken, false)) PlayerState::Get().ReturnLife();
}

// Leaves a level that can't be played, and gives the player's life back.
void LevelManager::ReturnToHub() {
    levelLoaded = false;
    ReturnLife();
    OnLevelBroken(currentLevel);
}

// The exception must be logged inside the handler, where it is still the current one. The play
// screen comes before `ReturnToHub`, so listeners of `OnLevelBroken` don't meet a half-built
// board.
void LevelManager::RunOrGiveUp(const std::function<void()>& step) {
    try {
        step();
    } catch (...) {
        LogCurrentException(fmt::format("Can't set up level {}", currentLevel));
        SetGameStatus(GameState::PlayScreen);
        ReturnToHub();
    }
}

// `RunOrGiveUp` can only catch what is thrown while it runs, but a routine may fail many frames
// later. This keeps such an exception and throws it again inside `RunOrGiveUp`, so late failures
// end like early ones.
Routine LevelManager::SetUp(Routine steps) {
    std::exception_ptr problem;
    try {
        co_await std::move(steps);
    } catch (...) {
        problem = std::current_exception();
    }
    if (problem) RunOrGiveUp([&problem] { std::rethrow_exception(problem); });
}

void LevelManager::PrepareGame() {
    EnableMapOrPlayScreen(false);
    // Drop pieces that were collected after the end of the previous level.
    MetaIngameDataBridge::Instance().ClearItemsCollectionData();
    // The parts live as long as the manager and still hold the state of the previous round, so
    // each has to be reset before the new board is built.
    activity->Clear();
    moves->Reset();
    cascade->Reset();
    combinations->Reset();
    propellers->Reset();
    score->Reset();
    generation->Reset();
    newPieces->Reset();
    difficulty->Reset();
    largeObstacles->Reset();
    itemGenerators->Reset();
    nPlusNItemsGenerated = 0;
    GameField->SetPosition({});
    // In the first round the text is already loaded and `LoadLevel` is skipped. In later rounds it
    // runs again, and if it fails, it has already returned the life and told listeners.
    if (!std::exchange(textIsNew, false) && !LoadLevel()) {
        SetGameStatus(GameState::PlayScreen);
        return;
    }
    // Stops a start that is still waiting, because otherwise two routines would each build the
    // board.
    banner.Stop();
    banner = StartRoutine(StartBoardAfterTransition());
    OnEnterGame();
}

Routine LevelManager::StartBoardAfterTransition() {
    // Wait only for the first level of a scene.
    co_await Seconds(std::exchange(postLoadingBannerDelay, 0));
    SetGameStatus(GameState::WaitForPopup);
}

void LevelManager::InitLevel() {
    GameField->SetActive(true);
    generation->GenerateLevelAndAnimateField();
    // Runs on after this method has returned, so the lines below can't rely on a finished board.
    // `SetUp` handles its failures.
    StartOnBoard(SetUp(generation->LevelStartGenLevel()));
    // Without this, the clock of the previous round could go on beside the new one and take two
    // seconds at a time.
    tick.Stop();
    tick = FixedTime::Start(&Object(), TimeTick());
    bonus->InitTargetsAndBonus();
    boosters->InitBoosts();
    continues->Reset();
    difficulty->UpdatePlayerSkill();
    if (LC.bShowHelpOnStart && !LC.strHelpPrefabName.empty()) LevelScreens::Get().ShowHelp(LC.strHelpPrefabName);
    nCurrLevelStarts = Preferences::Increment("CurrLevelStarts");
    difficulty->ProcessLastUnplayedTime();
    // Counts each start as a loss until `SaveWin` sets the number back to 0. A level that is left
    // or closed halfway therefore counts as lost, and saving right away keeps it so.
    Preferences::Increment("ConsecutiveLossCount");
    Preferences::Save();
}

// `CreateImages` goes through the same parts, so a new kind of board object usually needs a call
// in both.
void LevelManager::CreateBoardObjects() {
    conveyors->LoadConveyors();
    partitions->LoadPartitionSets();
    portals->LoadPortals();
    hiddenObjects->LoadHiddenObjects();
    largeObstacles->CreateObstacles();
    itemGenerators->CreateItemGenerators();
}

void LevelManager::OnObstacleCreated(Square& square) { regions->OnBlockCreated(square); }

void LevelManager::CreateImages() {
    LevelView::CreateImages();
    regions->GenerateRegions();
    conveyors->CreateImages();
    partitions->CreateImages();
    portals->CreateImages();
    hiddenObjects->CreateImages();
    largeObstacles->CreateImages();
    itemGenerators->CreateImages();
}

// --- playing

Routine LevelManager::TimeTick() {
    // The wait is in the head of the loop, so `continue` also waits a second. Time counts only
    // after the first move. In other states the loop idles, and it ends on the play screen.
    for (; status != GameState::PlayScreen; co_await Seconds(1)) {
        const bool counts = status == GameState::Playing && LC.limitType == LIMIT::TIME && turn.moveID > 0;
        // A popup may open during the level, for example when a purchase arrives late.
        if (!counts || activity->Has(Work::Tool) || LevelScreens::Get().IsPopupOpenedOrOpening()) continue;
        // Stays at 0 if the board is still moving when time runs out. `CheckWinLoseIfSettled` then
        // does nothing, and each later tick tries again until the board has settled.
        Limit = std::max(Limit - 1, 0);
        if (Limit <= hurrySeconds) {
            LevelCharacter::Get().SetState(CharacterState::LessMoveTimeReaction);
            LevelCharacter::Get().SetPreviousState(CharacterState::LessMoveTimeReaction);
        }
        // Do this last, so that the gardener's reaction to the end of the level isn't replaced.
        CheckWinLoseIfSettled();
    }
}

void LevelManager::CountLoss() {
    ++continues->nCurrLevelFails;
    difficulty->CountLostLevel();
    reports->NoteLoss();
    // Whatever clears this flag within the delay calls off the offer.
    continues->isAwaited = true;
    CallLater(failedPopupDelay, [this] {
        if (continues->isAwaited) LevelScreens::Get().OfferContinue();
    });
}

void LevelManager::SaveWin() {
    // Keeps what is left of the limit at the moment of the win, before the bonus phase starts.
    MovesLeft = Limit;
    const WonLevel won = bonus->ComputeRewards();
    {
        // The life, the win and the best result belong to one transaction. The block ends it
        // before `OnWin`, so listeners run outside it.
        const SaveTransaction all;
        ReturnLife();
        PlayerState::Get().OnLevelWon(won);
        score->SaveBestResult(won);
    }
    OnWin();
    reports->LogWin(won);
    // The quest has counted the collected items by now.
    MetaIngameDataBridge::Instance().ClearItemsCollectionData();
    // Resets the counters that `InitLevel` raises at every start, so the next level begins from
    // zero.
    Preferences::Delete("CurrLevelStarts");
    Preferences::SetInt("ConsecutiveLossCount", 0);
    difficulty->SetOfflineConsecutiveLossSPDelta(0);
    Preferences::Save();
}

}  // namespace brisklane
