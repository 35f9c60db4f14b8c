/*
 * Tests how the game's own areas are built, shown and accompanied by a story, by creating real
 * scene objects and letting frames run. DecoratingTest loads the configuration into TaskManager
 * and AreaManager and checks murals, payments, rewards and the story. DialogueTest adds the
 * narration to it and drives it with taps. The tests based on HomeTest start the home screen with
 * its icons and map, some of them with a fake League. Motions, popups and dialogues take time, so
 * many checks come after Run() or RunFrame(), and objects that may disappear meanwhile are held by
 * WeakRef.
 */
#include <algorithm>
#include <gmock/gmock.h>
#include <set>

#include "analytics/mirror/FirebaseApplication.h"
#include "engine/device/Input.h"
#include "engine/draw/Display.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Touch.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/TutorialScripts.h"
#include "game/interfaces/HomeScreens.h"
#include "game/interfaces/HomeTutorial.h"
#include "game/interfaces/LiveEvents.h"
#include "game/popups/BasePopup.h"
#include "game/popups/PopupManager.h"
#include "game/texts/LanguageManager.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/BottomPanel.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/AreaHub.h"
#include "progression/areas/AreaIcon.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaProgress.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/AreaView.h"
#include "progression/areas/DecorationMotion.h"
#include "progression/areas/DecorationThumbnail.h"
#include "progression/areas/DecorativeController.h"
#include "progression/areas/MapScreen.h"
#include "progression/areas/MuralManager.h"
#include "progression/areas/TaskManager.h"
#include "progression/areas/popups/AreaCompletedRewardPopup.h"
#include "progression/areas/popups/AreaUnlockPopup.h"
#include "progression/narration/NarrationController.h"
#include "progression/narration/NarrationSpeechStateController.h"
#include "sdk/Simulation.h"
#include "tests/kit/PlayerTest.h"
#include "tests/kit/UiTest.h"
#include "tests/meta_shell/HomeTest.h"

namespace brisklane {
namespace {

// A new player with the game's own areas.
class DecoratingTest : public kit::UiTest {
protected:
    DecoratingTest() {
        LanguageManager::Instance().LoadBuiltInTexts();
        // Added before Load(), because that is what loads the configuration, and outside it,
        // because a test may call Load() again and a second handler would set up both managers
        // twice.
        LoadedGameConfigurations::Instance().AllLoaded.Add([] {
            TaskManager::Instance().Init(taskConfig);
            AreaManager::Instance().LoadConfig(*taskConfig);
        });
        Load();
        canvas = &Build("<object><Canvas/></object>");
    }
    // Creates what World::Clear() removes, so a test can call it again to continue with the saved
    // data.
    void Load() {
        SceneObject::Create("Profile").Add<CustomDataManager>();
        LocalDataManager::Instance().Init();
        ConfigManager::Instance().InitConfigManager();
    }

    AreaManager& areas = AreaManager::Instance();
    TaskManager& tasks = TaskManager::Instance();
    UserData& player = Player();
    WeakRef<SceneObject> canvas;
};

TEST_F(DecoratingTest, EveryDecorationIsInItsMural) {
    for (AreaInfo& area : areas.AreaList()) {
        // Check the area at the start, as the map shows it in advance, and when it is complete.
        for (const int step : {0, 1, 2}) {
            // Step 1 shows a mural as finished while the area itself isn't, and step 2 completes
            // the area before its mural is created, so the mural must take the state from there.
            const bool built = step > 0;
            if (step == 2) area.Complete();
            const WeakRef<SceneObject> mural = Finish(CreateMural(area.AreaName(), canvas));
            ASSERT_TRUE(mural) << area.AreaName();
            RunFrame();
            auto* view = mural->Get<AreaController>();
            if (step == 1) view->ShowFinished();
            for (const DecorationInfo& info : area.DecorationList()) {
                const SceneObject* object = view->GetDecoration(info.AssetName);
                ASSERT_TRUE(object) << area.AreaName() << ": " << info.AssetName;
                EXPECT_TRUE(ThumbnailOf(area, info)) << area.AreaName() << ": " << info.AssetName;
                if (info.DecorationType == eTaskType::Replace) {
                    // The first child is the old thing and the second the new one, and exactly one
                    // of them is visible.
                    ASSERT_EQ(object->ChildCount(), 2u) << info.AssetName;
                    EXPECT_EQ(object->Child(0).IsActive(), !built) << info.AssetName;
                    EXPECT_EQ(object->Child(1).IsActive(), built) << info.AssetName;
                } else {
                    // Something to place is visible once built, and something to remove is visible
                    // until then.
                    EXPECT_EQ(object->IsActive(), built == (info.DecorationType == eTaskType::Place)) << info.AssetName;
                }
            }
            mural->Destroy();
        }
    }
    // The league has a mural without being an area. An unknown name gives null and logs no error.
    EXPECT_TRUE(Finish(CreateMural("league", canvas)));
    EXPECT_FALSE(Finish(CreateMural("no such area", canvas)));
    EXPECT_EQ(log.Errors(), std::vector<std::string>());
}

TEST_F(DecoratingTest, EveryAreaCanBeBuiltCompletely) {
    for (AreaInfo& area : areas.AreaList()) {
        const WeakRef<SceneObject> mural = Finish(CreateMural(area.AreaName(), canvas));
        auto* view = mural->Get<AreaController>();
        for (const DecorationInfo& info : std::vector(area.DecorationList())) {
            const float seconds = view->StartDecoraionPlacement(info);
            EXPECT_GT(seconds, 1.5f);
            EXPECT_TRUE(view->IsBuilding());
            // Building counts as finished one second before the returned time is over. The check
            // for more than 1.5 keeps this wait positive.
            Run(seconds - 1);
            RunFrames(2);
            EXPECT_FALSE(view->IsBuilding()) << info.Name;
            const SceneObject* object = view->GetDecoration(info.AssetName);
            EXPECT_EQ(object->IsActive(), info.DecorationType != eTaskType::Remove) << info.Name;
            // All parts of a placed decoration must have appeared. The other types may keep hidden
            // parts, such as the old thing that was replaced.
            for (const WeakRef<SceneObject>& part : PartsOf(*view->GetDecoration(info.AssetName)))
                EXPECT_TRUE(part->IsActive() || info.DecorationType != eTaskType::Place) << info.Name;
        }
        mural->Destroy();
    }
    EXPECT_EQ(log.Warnings(), std::vector<std::string>());
}

TEST_F(DecoratingTest, CompletedAreaSpringsUpFromItsGroundWithinSeconds) {
    for (AreaInfo& area : areas.AreaList()) {
        SCOPED_TRACE(area.AreaName());
        area.Complete();
        const WeakRef<SceneObject> mural = Finish(CreateMural(area.AreaName(), canvas));
        auto* view = mural->Get<AreaController>();
        std::vector<DecorativeController*> parts;
        mural->CollectInChildren(parts);
        // Measures 100 units of the part in the world, so that the stretch of its parents counts
        // as well.
        const auto heightOf = [](const DecorativeController* part) {
            return part->Object().ToWorld({0, 100}).y - part->Object().ToWorld({}).y;
        };
        std::vector<float> heights;
        // Taken from the finished mural before the motion starts. The list of parts stays the same
        // until the end, so heights[index] belongs to parts[index].
        std::ranges::transform(parts, std::back_inserter(heights), heightOf);

        view->LoadCompletedProject();
        RunFrame();
        // Flat things stay, because the gardener already stands on some of them.
        const std::set<std::string> flat{"garden_path", "wall_painting", "deck"};
        for (const WeakRef<SceneObject>& decoration : view->decorations)
            EXPECT_EQ(decoration->IsActive(), flat.contains(decoration->name)) << decoration->name;
        Run(3);
        for (const DecorationInfo& info : area.DecorationList())
            EXPECT_EQ(view->GetDecoration(info.AssetName)->IsActive(), info.DecorationType != eTaskType::Remove)
                << info.Name;
        for (std::size_t index = 0; index < parts.size(); ++index)
            EXPECT_NEAR(heightOf(parts[index]), heights[index], 0.01f) << parts[index]->Object().Path();
        mural->Destroy();
    }
}

// The sizes fit one spark per 2400 square units, rounded to the nearest: 300 by 200 is 60000 and
// gives 25, 310 by 200 gives 25.8 and so 26, and 290 by 200 gives 24.2 and so 24.
TEST(Decorations, LargeImagesGetMoreSparks) {
    for (const auto& [size, sparks] :
         std::initializer_list<std::pair<Vec2, int>>{{{300, 200}, 25}, {{310, 200}, 26}, {{290, 200}, 24}, {{0, 0}, 0}})
        EXPECT_EQ(SparkCount(size), sparks);
}

TEST_F(DecoratingTest, PaidDecorationSurvivesAKilledGame) {
    tasks.SetPreSpeechCompleted(true);
    tasks.FindNewTasks();
    // A copy, because Load() sets up the areas anew.
    const DecorationInfo first = areas.CurrentArea()->DecorationList().front();
    player.SuppliesCount = first.Cost;
    // Saves the state before the payment. Everything that differs after the restart must therefore
    // have been saved by Pay() itself.
    CustomDataManager::Instance()->Save();
    ASSERT_TRUE(AreaHub::Pay(first));

    World::Clear();  // ends the game without saving
    Load();
    EXPECT_EQ(player.SuppliesCount, 0);
    EXPECT_TRUE(areas.CurrentArea()->DecorationList().front().IsPlaced);
    EXPECT_TRUE(tasks.CurrentTasks().empty());
    EXPECT_EQ(areas.CurrentArea()->CurrentPopularityPoints(), first.PopularityPoints);

    const DecorationInfo second = areas.CurrentArea()->DecorationList()[1];
    EXPECT_FALSE(AreaHub::Pay(second));
    EXPECT_FALSE(areas.CurrentArea()->DecorationList()[1].IsPlaced);
}

TEST_F(DecoratingTest, ChestOfACompletedAreaIsGivenOnce) {
    CreateFromTemplate("common/popup_layer");
    RunFrame();
    const std::string finished = areas.CurrentArea()->AreaName();
    const GenericRewardData chest = areas.CurrentArea()->RewardData();
    ASSERT_GT(chest.CoinReward, 0);
    // Both are requested before either is claimed, so the second has to find out that the chest is
    // gone when its turn comes.
    for (int time = 0; time < 2; ++time) AreaCompletedRewardPopup::Open(*areas.CurrentArea());
    Run(1);
    const WeakRef popup = Scenes::FindFirst<AreaCompletedRewardPopup>();
    ASSERT_TRUE(popup);
    // The chest belongs to the completed area, even if another area is now the current one.
    areas.ChangeArea();
    // Runs the AllLoaded handler again while the popup is open, so the popup must still find its
    // area after both managers have been set up anew.
    ConfigManager::Instance().LoadGameConfigData();
    // The second tap must not pay again: the coins grow by one CoinReward only.
    for (int time = 0; time < 2; ++time) popup->OnClaim();
    EXPECT_EQ(player.CoinsCount, UserData::DEF_COINS + chest.CoinReward);
    // Reads the flag back from the saved data, which shows that the claim was stored and not only
    // noted in memory.
    areas.FindArea(finished)->LoadStatus();
    EXPECT_TRUE(areas.FindArea(finished)->CompletionRewardGivin());
    auto& icon = *CreateFromTemplate("areas/map_icon")->Get<AreaIcon>();
    icon.Show(*areas.FindArea(finished), AreaState::Completed);
    EXPECT_TRUE(icon.completed->IsActive());
    EXPECT_EQ(icon.completed->Need("AreaName").Need<Label>().text, areas.FindArea(finished)->DisplayName());
    EXPECT_FALSE(areas.CurrentArea()->CompletionRewardGivin());
    PopupManager::Instance()->PopAllFromStack();
    Run(1);
    EXPECT_FALSE(Scenes::FindFirst<AreaCompletedRewardPopup>()) << "the second popup must not open";
}

TEST_F(DecoratingTest, OlderSaveKeepsItsArea) {
    for (const auto& [level, area] : {std::pair(1, 0), {20, 1}, {45, 2}, {300, 3}}) {
        // Makes the save look like one from before the conversion, so each round is converted
        // again from the level and the supplies left. With only 1 left, nearly everything earned
        // up to that level counts as spent.
        CustomDataManager::Instance()->DeleteKey("TaskMigrationV2");
        CustomDataManager::Instance()->SetInt("TaskMigrationV1", 1);
        player.CurrentMatchThreeLevel = level;
        player.SuppliesCount = 1;
        ConfigManager::Instance().LoadGameConfigData();
        EXPECT_EQ(areas.CurrentAreaIndex(), area) << level;
    }
}

TEST_F(DecoratingTest, PaymentUpdatesTheCounterAndIsReported) {
    FirebaseApplication::Init();
    Run(1);
    CreateFromTemplate("home/top_bar", canvas.Get());
    RunFrame();
    const DecorationInfo first = areas.CurrentArea()->DecorationList().front();
    player.SuppliesCount = first.Cost + 3;
    ASSERT_TRUE(AreaHub::Pay(first));
    RunFrame();
    EXPECT_EQ(TopHudManager::Instance()->Counter(RewardKind::Supplies).count->text, "3");
    const std::vector<Simulation::Call> calls = Simulation::Calls();
    for (const char* event : {"ecn_item_use", "decor_progress"})
        EXPECT_TRUE(std::ranges::any_of(calls, [event](const auto& call) {
            return call.ToJson().find(event) != std::string::npos;
        })) << event;
}

TEST_F(DecoratingTest, StoryContinuesAfterTheLastPopup) {
    CreateFromTemplate("common/popup_layer");
    RunFrame();
    PopupManager::Open(eGamePopups::LANG_POPUP);
    PopupManager::Open(eGamePopups::HELP_POPUP);
    Run(1);
    // Asked to start while two popups are open, the story waits. Closing the first changes
    // nothing, and only after the last one do the tasks open.
    SceneObject::Create("Story").Add<AreaStory>().InitPreSpeechAndTask(0);
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    EXPECT_TRUE(tasks.CurrentTasks().empty());
    PopupManager::Instance()->TopPopup()->ClosePopup(false);
    Run(1);
    EXPECT_FALSE(tasks.CurrentTasks().empty());
}

TEST_F(DecoratingTest, NewAreaStartsEvenIfThePlayerDoesNotWaitForItsMural) {
    CreateFromTemplate("common/popup_layer");
    SceneObject::Create("Story").Add<AreaStory>();
    areas.CurrentArea()->Complete();
    areas.CurrentArea()->LoadStatus();
    AreaUnlockPopup::Open(areas.NextArea()->AreaName());
    Run(1);
    const WeakRef popup = Scenes::FindFirst<AreaUnlockPopup>();
    popup->OnUnlock();  // the mural never arrives in this test
    // Closing the popup must be enough to move on, since the loading that OnUnlock() began doesn't
    // finish.
    popup->ClosePopup(true);
    Run(2);
    EXPECT_EQ(areas.CurrentAreaIndex(), 1);
    EXPECT_FALSE(tasks.CurrentTasks().empty());
}

// Returning to the hub and tapping the map both continue the story, perhaps at the same time.
TEST_F(DecoratingTest, StorySkipsNothingIfItIsContinuedTwice) {
    CreateFromTemplate("common/popup_layer");
    CreateFromTemplate("narration/narration", canvas.Get());
    auto& story = *Build("<object><Canvas/><AreaStory/><AreaView backToHomeBtn='Back'/><object name='Back'/></object>")
                       .Get<AreaStory>();
    RunFrame();
    // Without a closing dialogue, continuing twice would have nothing to skip, and the test would
    // prove nothing.
    ASSERT_FALSE(tasks.CurrentTaskSet()->PostSpeech.empty());
    // The opening dialogue counts as done and no tasks are open, so the story goes on to the
    // closing one.
    tasks.SetPreSpeechCompleted(true);
    story.InitPreSpeechAndTask(0);
    story.InitPreSpeechAndTask(0);
    Run(0.5);
    NarrationController::Instance()->SkipDelegate();
    Run(2);
    // If both calls finished the set, the index would be 2.
    EXPECT_EQ(tasks.CurrentTaskSetIndex(), 1);
}

// Counts the pixels in a part of the world that differ clearly between two screenshots. Soft light doesn't count.
int CountDifferences(const Pixels& one, const Pixels& other, const Rect& part) {
    constexpr int clearly = 64;
    const Affine toPixels = Camera::Main()->WorldToPixels();
    // Rows of pixels count downwards while the world's y grows upwards, so the top of the part
    // gives the smaller y.
    const Vec2 low = toPixels * Vec2{part.position.x, part.Top()},
               high = toPixels * Vec2{part.Right(), part.position.y};
    int count = 0;
    // The bounds are cut to the picture, so a part that lies outside gives 0. Both pictures must
    // have the same size, because only that of the first is looked at.
    for (int y = std::max(0, int(low.y)); y < std::min(one.height, int(high.y)); ++y)
        for (int x = std::max(0, int(low.x)); x < std::min(one.width, int(high.x)); ++x)
            count += std::ranges::any_of(std::array{0, 8, 16}, [&](int shift) {
                // Compares the three lowest bytes of a pixel one by one and leaves out the
                // highest. A byte must differ by more than 64 of 255, and a pixel counts once even
                // if several do.
                return std::abs(int(one.Row(y)[x] >> shift & 255) - int(other.Row(y)[x] >> shift & 255)) > clearly;
            });
    return count;
}

TEST_F(HomeTest, IconsDoNotHideDecorations) {
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    LoadedGameConfigurations::Instance().LoadConfigs();
    for (const auto& [width, height] : {std::pair{360, 640}, {360, 800}, {512, 384}, {640, 360}}) {
        SCOPED_TRACE(width);
        Display::Open(Screen::Headless(width, height));
        LoadHome();
        // Show all icons, as if every event were running.
        std::vector<SceneObject*> icons;
        for (const char* column :
             {"LeftIcons/Steady", "LeftIcons/Changing", "RightIcons/Steady", "RightIcons/Changing"})
            for (const auto& icon : OnHub(column).Children()) icons.push_back(icon.get());
        EXPECT_GE(icons.size(), 12u);
        for (SceneObject* icon : icons) icon->SetActive(true);
        Layout::UpdateAll();
        // Takes the interface out of the screenshots, after the layout has put the icons in place.
        // Their rectangles can still be asked for below.
        Scenes::FindObject("MainUI")->SetActive(false);

        const WeakRef<SceneObject> canvas = &Build("<object><Canvas/></object>");
        // Everything important is in the middle. Only fences and rows of lamps continue to the sides of a wide window.
        const float from = canvas->ToWorld({-540, 0}).x, to = canvas->ToWorld({540, 0}).x;
        for (const AreaInfo& area : AreaManager::Instance().AreaList()) {
            SCOPED_TRACE(area.AreaName());
            const WeakRef<SceneObject> mural = Finish(CreateMural(area.AreaName(), canvas));
            auto* view = mural->Get<AreaController>();
            view->ShowFinished();
            RunFrame();
            const Pixels finished = Display::Screenshot();
            for (const DecorationInfo& info : area.DecorationList())
                view->GetDecoration(info.AssetName)->SetActive(false);
            const Pixels empty = Display::Screenshot();
            // Proves that the decorations are in the picture at all, or the zeros below would mean
            // nothing. For 360 by 640 pixels, more than 4608 must differ.
            EXPECT_GT(CountDifferences(finished, empty, Camera::Main()->View()), width * height / 50);
            for (const SceneObject* icon : icons)
                if (const Rect place = icon->WorldRect(); place.Right() > from && place.position.x < to)
                    EXPECT_EQ(CountDifferences(finished, empty, place), 0) << icon->name;
            mural->Destroy();
        }
    }
    Display::Close();
}

TEST_F(HomeTest, MapSlidesInWithThePicturesOfAllAreas) {
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    LoadedGameConfigurations::Instance().LoadConfigs();
    LoadHome();
    MainUI::Instance()->RiderctToScreen(eGameScreens::MAP);
    // One frame has to be enough: the murals must be there when the map starts to slide, not after
    // it.
    RunFrame();
    EXPECT_EQ(Scenes::FindAll<AreaController>().size(), AreaManager::Instance().AreaList().size());
}

// The home screen shows the league's tents instead.
TEST_F(HomeTest, DuringALeagueTheLastAreaCanBeVisitedOnceItsChestIsTaken) {
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    LoadedGameConfigurations::Instance().LoadConfigs();
    Scenes::ReplaceAll("mural");
    Scenes::LoadInBackground("mainui");
    RunFrames(2);
    struct RunningLeague : League {
        RunningLeague() { Register(); }
        bool IsActive() override { return true; }
    } const league;
    AreaManager& areas = AreaManager::Instance();
    areas.SetCurrentAreaIndex(static_cast<int>(areas.AreaList().size()) - 1);
    AreaInfo& last = *areas.CurrentArea();
    // Finishes the last area without taking its chest, which only the second round marks as given.
    for (const DecorationInfo& decoration : last.DecorationList()) last.Place(decoration.Name, 1);
    for (const bool isTaken : {false, true}) {
        if (isTaken) last.SetCompletionRewardGivin(true);
        MainUI::Instance()->RiderctToScreen(eGameScreens::MAP);
        MapScreen::Instance()->OnAreaItemDelegate(last.AreaName());
        Run(2);
        EXPECT_EQ(AreaView::Instance()->backToHomeBtn->IsActive(), isTaken);
        // Reads the saved state, to show that the visit alone didn't mark the chest as given in
        // the first round.
        last.LoadStatus();
        EXPECT_EQ(last.CompletionRewardGivin(), isTaken);
    }
}

TEST_F(HomeTest, ThereIsOneGardenerWhileTheLeagueFades) {
    struct EndingLeague : League {
        EndingLeague() { Register(); }
        bool IsActive() override { return isActive; }
        bool isActive = true;
    } league;
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    LoadedGameConfigurations::Instance().LoadConfigs();
    Scenes::ReplaceAll("mural");
    RunFrames(2);
    MuralManager& murals = *MuralManager::Instance();
    const WeakRef gardener = murals.Gardener();
    ASSERT_TRUE(gardener);
    // Two flags that differ mean that exactly one of the two characters is visible.
    EXPECT_NE(gardener->IsActive(), murals.metaCharacter->IsActive());
    league.isActive = false;
    murals.LoadHomeMural();
    // Short enough that the league's mural is still fading. If it were gone, the WeakRef would be
    // null.
    Run(0.2);
    ASSERT_TRUE(gardener) << "the league's mural has already gone";
    EXPECT_NE(gardener->IsActive(), murals.metaCharacter->IsActive());
}

TEST_F(HomeTest, GameBeginsWithAStoryAndNotWithTheButtons) {
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    LoadedGameConfigurations::Instance().LoadConfigs();
    for (const bool isFirstVisit : {true, false}) {
        Scenes::ReplaceAll("mural");
        Scenes::LoadInBackground("mainui");
        RunFrames(2);
        const CanvasGroup& buttons = *HomeScreen::Instance()->content;
        EXPECT_EQ(buttons.alpha, isFirstVisit ? 0 : 1);
        // Popups go first, because the story begins only after the last one is closed.
        CloseAllPopups();
        NarrationController::Instance()->SkipDelegate();
        Run(2);
        EXPECT_EQ(buttons.alpha, 1);
    }
}

// The player has entered the league on another device, and the reply that says so arrives late.
TEST_F(HomeTest, LeagueReplacesTheAreasWhenTheBuildingIsDone) {
    // One object plays all three interfaces. It lets the test decide when the reply arrives:
    // GetLeagueDetails() returns a task that stays open until SetResult().
    struct : League, LeagueSeasons, HomeTutorial {
        bool IsActive() override { return isActive; }
        Task<> GetLeagueDetails() override {
            // Each request gets a new source, because the one from the previous round has already
            // been completed.
            reply = {};
            return reply.GetTask();
        }
        void InstallFakes() {
            League::Register();
            LeagueSeasons::Register();
            HomeTutorial::Register();  // no tutorials
        }
        bool isActive = false;
        TaskSource<> reply;
    } league;
    SceneObject::Create("AreaProgress").Add<AreaProgress>();
    LoadedGameConfigurations::Instance().LoadConfigs();
    player.CurrentMatchThreeLevel = LoadedGameConfigurations::Instance().apFtueConfig->MaxLevels + 1;
    player.SuppliesCount = 100;
    struct {
        double seconds;  // from the tap on the button until the reply
        const char* moment;
    } const replies[] = {{0.3, "the supplies fly to the button"},
                         {4.0, "the decoration is built, and a dialogue is about to start"}};
    for (const auto& [seconds, moment] : replies) {
        SCOPED_TRACE(moment);
        league.isActive = false;
        Scenes::ReplaceAll("mural");
        Scenes::LoadInBackground("mainui");
        RunFrames(2);
        league.InstallFakes();
        HomeScreen::Instance()->CheckIsLeagueActive();
        home = HomeScreen::Instance();
        const auto skipDialogues = [this] {
            // Closing a popup or skipping a dialogue may bring up the next one, hence several
            // turns.
            for (int turn = 0; turn < 3; ++turn) {
                CloseAllPopups();
                NarrationController::Instance()->SkipDelegate();
            }
        };
        skipDialogues();
        const int supplies = player.SuppliesCount;
        Tap(OnHub("MainProgress/Areas/Build"));
        // Shows that the tap has paid, so a building is under way when the reply comes.
        EXPECT_LT(player.SuppliesCount, supplies);
        const auto isTabEnabled = [] { return BottomPanel::Instance()->actionBtns.front()->interactable; };
        // The tabs are locked while something is built. The check after the reply shows that they
        // don't stay locked.
        EXPECT_FALSE(isTabEnabled());
        Run(seconds);
        // Changed before the reply, so that code woken by the reply already sees a running league.
        league.isActive = true;
        league.reply.SetResult();
        Run(8);
        EXPECT_TRUE(isTabEnabled());
        skipDialogues();
        EXPECT_TRUE(std::ranges::any_of(FindVisibleElements(), [](const VisibleElement& one) {
            return one.isControl && IsNamed(one.path, "PlayLeague");
        }));
    }
}

// Adds the narration to the canvas of DecoratingTest. Begin() starts a dialogue and counts its end
// in ended, which shows whether the callback came once, twice or not at all.
class DialogueTest : public DecoratingTest {
protected:
    DialogueTest() {
        CreateFromTemplate("narration/narration", canvas.Get());
        RunFrame();
    }
    static NarrationSpeechInfo Speech(std::string who, std::string text, bool onRight = false) {
        NarrationSpeechInfo speech;
        (onRight ? speech.RightNPCName : speech.LeftNPCName) = std::move(who);
        (onRight ? speech.RightNPCExpression : speech.LeftNPCExpression) = "happy";
        speech.SpeechAlignment = onRight ? eSpeechAlignment::Right : eSpeechAlignment::Left;
        speech.SpeechTextId = std::move(text);
        return speech;
    }
    void TapLow() { Tap(Vec2{100, 100}); }
    // The label holds the whole text from the start, even while it is still appearing, so this
    // tells which speech is on and not how much of it can be read.
    std::string Text(bool onRight = false) const {
        const auto& stage = *dialogue->stateController;
        return (onRight ? stage.rightSpeechTxt : stage.leftSpeechTxt)->Object().Get<Label>()->text;
    }
    // Waits until the text starts to appear.
    void WaitForText(const std::string& text, bool onRight = false) {
        for (int frame = 0; frame < 300 && Text(onRight) != text; ++frame) RunFrame();
        ASSERT_EQ(Text(onRight), text);
        RunFrames(2);
    }

    WeakRef<NarrationController> dialogue{nullptr};
    int ended = 0;
    void Begin(std::vector<NarrationSpeechInfo> speeches) {
        dialogue = NarrationController::Instance();
        dialogue->Activate(std::move(speeches), [this] { ++ended; });
    }
};

TEST_F(DialogueTest, TapCompletesTheTextAndTheNextTapContinues) {
    const std::string first = "It is a long way from here to the old pier.", second = "And a longer one back.";
    Begin({Speech("Wren", first), Speech("Otto", second, true)});
    // Ignored, because a dialogue is already running: its text doesn't show, and its callback
    // doesn't raise ended.
    Begin({Speech("Otto", "Nobody listens.")});
    WaitForText(first);
    Run(0.5);  // until the characters have arrived
    EXPECT_FALSE(dialogue->stateController->IsAnimStateCompleted());
    TapLow();
    EXPECT_TRUE(dialogue->stateController->IsAnimStateCompleted());
    EXPECT_EQ(Text(), first);
    Tap(Vec2{100, Display::Size().y - 100});  // next to the skip button
    Run(1);
    EXPECT_EQ(Text(), first);
    SceneObject& question = Build("<object><Canvas order='220'/><object rect='stretch'><Image/></object></object>");
    TapLow();
    Run(1);
    EXPECT_EQ(Text(), first) << "the tap hit the object in front of the dialogue";
    question.Destroy();
    TapLow();
    WaitForText(second, true);
    // Long enough for the text to complete by itself, so the tap below continues at once.
    Run(2);
    EXPECT_EQ(ended, 0);
    TapLow();
    EXPECT_FALSE(dialogue->IsActive());
    Run(1);
    EXPECT_EQ(ended, 1);
    Begin({Speech("Wren", first)});
    WaitForText(first);
}

TEST_F(DialogueTest, SkippingAtAnyTimeDoesNotAffectTheNextDialogue) {
    // A panel opens by stretching, so more than half of its height counts as open.
    const auto isOpen = [](const WeakRef<ClipPlayer>& panel) {
        return panel->Object().Find("Name")->GetPose().stretch.y > 0.5f;
    };
    // Skips at ten different moments, from frame 0 to frame 54, to hit the opening motions at
    // different stages.
    for (int frames = 0; frames < 60; frames += 6) {
        SCOPED_TRACE(frames);
        ended = 0;
        Begin({Speech("Otto", "Good morning.", true), Speech("Wren", "Good morning!")});
        RunFrames(frames);
        dialogue->SkipDelegate();
        for (int frame = 0; frame < 120 && ended == 0; ++frame) RunFrame();
        ASSERT_EQ(ended, 1);
        // Begins as soon as the old one has ended, when its motions could still be in the way. The
        // right panel, which Otto used, must be closed afterwards.
        Begin({Speech("Wren", "Anybody there?")});
        WaitForText("Anybody there?");
        Run(1);
        EXPECT_TRUE(isOpen(dialogue->stateController->leftPanelAnim));
        EXPECT_FALSE(isOpen(dialogue->stateController->rightPanelAnim));
        dialogue->SkipDelegate();
        Run(1);
    }
}

TEST_F(DialogueTest, StageStaysForADialogueThatFollows) {
    for (const bool isSkipped : {false, true}) {
        SCOPED_TRACE(isSkipped);
        ended = 0;
        dialogue = NarrationController::Instance();
        // The last argument announces that another dialogue follows, so the stage isn't folded up
        // in between. Only the second dialogue's callback raises ended.
        dialogue->Activate(
            {Speech("Wren", "It is done!")}, [this] { Begin({Speech("Otto", "What comes next?", true)}); }, true);
        WaitForText("It is done!");
        Run(1);
        const SceneObject& panel = *dialogue->stateController->Object().Find("Panel");
        if (isSkipped) {
            // One skip ends the following dialogue too: ended is 1 a second later without another
            // tap.
            dialogue->SkipDelegate();
        } else {
            TapLow();
            for (int frame = 0; frame < 60; ++frame) {
                RunFrame();
                EXPECT_EQ(panel.GetPose().stretch.y, 1) << frame;
            }
            EXPECT_EQ(Text(true), "What comes next?");
            EXPECT_EQ(ended, 0);
            TapLow();
        }
        Run(1);
        EXPECT_EQ(ended, 1);
        EXPECT_FALSE(panel.IsActive());
    }
}

TEST_F(DialogueTest, NewAreaIsShownOnceBeforeItsDialogue) {
    const auto place = [this] { return dialogue->stateController->placeName->IsActive(); };
    NarrationController::Instance()->Announce("Lantern Pier");
    // Announce() works for one dialogue. In the first round, the name of the place is shown alone
    // and the text waits; in the second, the text comes without it.
    for (const bool isNew : {true, false}) {
        Begin({Speech("Wren", "Look at that!")});
        Run(1.5);
        EXPECT_EQ(place(), isNew);
        EXPECT_EQ(Text().empty(), isNew);
        WaitForText("Look at that!");
        EXPECT_FALSE(place());
        dialogue->SkipDelegate();
        Run(1);
    }
}

// A dialogue must come to its end even with no speeches, an empty one or an unknown speaker, or
// whoever waits for its callback would wait forever.
TEST_F(DialogueTest, UnusualDialogueEndsOnce) {
    for (const std::vector<NarrationSpeechInfo>& speeches :
         {std::vector<NarrationSpeechInfo>{},
          {NarrationSpeechInfo()},
          {Speech("Nobody", "Who said that?")},
          {NarrationSpeechInfo(), Speech("Wren", "At last."), Speech("Wren", "Still me."),
           Speech("Otto", "Now me.")}}) {
        ended = 0;
        Begin(speeches);
        // Up to two taps per speech, one to complete and one to continue, make 8 for the longest
        // dialogue, so 12 are more than enough. The surplus taps must not lead to a second
        // callback.
        for (int tap = 0; tap < 12; ++tap) {
            TapLow();
            Run(1);
        }
        EXPECT_EQ(ended, 1) << speeches.size();
        dialogue->SkipDelegate();
        Run(1);
        EXPECT_EQ(ended, 1);
    }
}

}  // namespace
}  // namespace brisklane
