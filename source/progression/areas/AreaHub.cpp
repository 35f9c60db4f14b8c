/*
 * Drives the home-screen buttons that spend supplies on the next decoration and lead on to the
 * next area. A tap passes from `OnBuildDelegate` to `Pay`, which changes the profile, and then to
 * `Build`, which animates the supplies. Its callback starts the `PlaceDecoration` routine, which
 * counts down the price and shows the work, so the animation only presents what is already bought.
 * `UpdateTaskBtn` derives the state of all buttons from the tasks, the story and the player's
 * supplies, and the routine calls it last to move on to the next decoration.
 */
#include "progression/areas/AreaHub.h"

#include <algorithm>

#include "analytics/CustomAnalyticsEvent.h"
#include "analytics/events/GameEvents.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/dialogs/OneActionButtonPopup.h"
#include "game/popups/PopupManager.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/LocalDataManager.h"
#include "game/rewards/Currencies.h"
#include "game/sound/SoundBase.h"
#include "game/texts/NumberText.h"
#include "game/texts/TextBrisklane.h"
#include "game_data/AddressableManager.h"
#include "meta_shell/CurrencyCounter.h"
#include "meta_shell/HomeScreen.h"
#include "meta_shell/MainUI.h"
#include "meta_shell/TopHudManager.h"
#include "meta_shell/home/BottomPanel.h"
#include "meta_shell/home/MetaCharacterController.h"
#include "progression/areas/AreaBar.h"
#include "progression/areas/AreaController.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/AreaStory.h"
#include "progression/areas/AreaView.h"
#include "progression/areas/DecorationThumbnail.h"
#include "progression/areas/TaskManager.h"
#include "progression/areas/popups/AreaUnlockPopup.h"
#include "progression/areas/popups/SuppliesNeeded.h"

namespace brisklane {

DESCRIBE_COMPONENT(AreaHub);

namespace {

constexpr float secondsPerStep = 0.1f;    // seconds per step while the price counts down
constexpr int maxSteps = 30;              // high prices count down in larger steps
constexpr int maxFlying = 30;             // supplies at the same time
constexpr float soundLeadSeconds = 0.2f;  // the sound starts before the animation
constexpr float untilBarIsSeen = 0.2f;    // seconds in which the hub returns

// Sends the same facts twice, as a Firebase event and as typed parameters, so a change to one
// needs the same change in the other. Needs a current area, but copes without a project by
// reporting 0 sets. The set index is raised by one, so index 0 is reported as 1.
void ReportBuilt(const DecorationInfo& decoration) {
    const AreaInfo& area = *AreaManager::Instance().CurrentArea();
    const Project* project = TaskManager::Instance().CurrentProject();
    const int sets = project ? static_cast<int>(project->TaskSets.size()) : 0;
    const int set = TaskManager::Instance().CurrentTaskSetIndex() + 1;
    CustomAnalyticsEvent::LogEvent("decor_progress",
                                   {{"location", area.AreaName()},
                                    {"decor_name", decoration.AssetName},
                                    {"decor_no", set},
                                    {"decors", sets},
                                    {"item_name", CurrencyOf(RewardKind::Supplies).PipelineName},
                                    {"price", decoration.Cost}},
                                   eAnalyticsEventReportingType::Firebase);
    DecorProgressParameters progress;
    progress.Location = area.AreaName();
    progress.DecorName = decoration.AssetName;
    progress.DecorNo = set;
    progress.Decors = sets;
    progress.ItemName = CurrencyOf(RewardKind::Supplies).PipelineName;
    progress.Price = decoration.Cost;
    AnalyticsPostEventHelper::PostDecorProgressEvent(progress);
}

void ShowComingSoon() {
    SoundBase::PlayOneShot(&SoundBase::popupOpen);
    OneActionButtonPopup::Open({"strComingSoon", "strMoreAreasComing", "strClose"});
}

}  // namespace

void AreaHub::Initialize() {
    Player().MainUIUpdateCallback.Add(this, &AreaHub::UpdateTaskBtn);
    // `Build` hands this icon to the collect animation; at rest it stays hidden.
    suppliesIcon->SetActive(false);
    UpdateTaskBtn();
}

// The game begins with a story, so a new player doesn't see the buttons before it. Later, popups may come first, and
// their rewards fly to the counters.
void AreaHub::Prepare() {
    if (IsActive() && AreaStory::IsBeginning() && AreaView::Instance()) AreaView::Instance()->ShowFullScreenMode(true);
}

void AreaHub::Init() {
    if (!IsActive()) return;  // the league replaces the areas
    if (AreaStory::Instance()) AreaStory::Instance()->InitPreSpeechAndTask(0);
    if (AreaBar::Instance()) AreaBar::Instance()->MuralProgressUpdate(0, untilBarIsSeen);
}

void AreaHub::Refresh() {
    // Static, so that callers don't need to know whether a hub exists at the moment.
    if (Instance()) Instance()->UpdateTaskBtn();
}

// At most one of the two task buttons is active. With a price of 8, a player with 8 supplies gets
// the normal button and one with 7 gets the grey one. Both stay hidden without open tasks.
void AreaHub::UpdateTaskBtn() {
    const std::vector<AreaTask>& tasks = TaskManager::Instance().CurrentTasks();
    const bool hasTasks = AreaStory::HasOpenTasks();
    const bool canPay = !tasks.empty() && Player().SuppliesCount >= tasks.front().Cost;
    newAreaBtnObj->SetActive(AreaStory::IsAreaDone());
    const bool isLastArea = !AreaManager::Instance().NextArea();
    newAreaPicture->sprite = Sprite(isLastArea ? "ui/icon_like" : "ui/icon_arrow");
    newAreaText->SetStringId(isLastArea ? "strAreaFinished" : "strNewArea");
    taskBtnObj->SetActive(hasTasks && canPay);
    // `canPay` is also false for an empty list, so the list is checked again. Otherwise the grey
    // button could appear without a price.
    greyTaskBtnObj->SetActive(hasTasks && !tasks.empty() && !canPay);
    // Both task buttons are hidden by now, so their old price and thumbnails can stay. Going on
    // would read the front of an empty list.
    if (tasks.empty()) return;
    taskButtonText->text = greyTaskButtonText->text = NumberText(tasks.front().Cost);
    const WeakRef area = AreaManager::Instance().CurrentArea();
    // `next` is null if there is no area or it doesn't know the task's name. The thumbnails then
    // keep their sprites.
    const DecorationInfo* next = area ? area->Decoration(tasks.front().Name) : nullptr;
    for (const WeakRef<Image>& thumbnail : thumbnails)
        if (next) thumbnail->sprite = ThumbnailOf(*area, *next);
}

// --- building

void AreaHub::OnBuildDelegate() {
    const WeakRef view = AreaController::Instance();
    // `Build` turns the home screen mode off while the supplies fly, so a second tap in that time
    // ends here and can't buy another decoration.
    if (!view || view->IsBuilding() || !HomeScreen::Instance()->IsHomeScreenModeActive()) return;
    const std::vector<AreaTask>& tasks = TaskManager::Instance().CurrentTasks();
    const WeakRef area = AreaManager::Instance().CurrentArea();
    if (!area || !AreaStory::HasOpenTasks() || tasks.empty()) return;
    const DecorationInfo* next = area->Decoration(tasks.front().Name);
    if (!next) return;
    // A copy, because the animation outlives this call, while `AreaManager::LoadConfig` destroys
    // the areas together with their decorations.
    const DecorationInfo decoration = *next;
    if (Pay(decoration))
        Build(decoration);
    else
        OpenSuppliesNeeded();
}

bool AreaHub::Pay(const DecorationInfo& decoration) {
    {
        // The block ends the transaction before anything is reported. The payment comes first, so
        // a refusal leaves the area and the tasks untouched. A negative cost is raised to 0,
        // because subtracting it would give the player supplies.
        const SaveTransaction purchase;
        // Don't update the task button yet, because it must keep showing this decoration.
        if (!Player().AddSupplies(-std::max(decoration.Cost, 0), true)) return false;
        // `Place` ignores a name that it doesn't find, so callers must pass a decoration of the
        // current area, as `OnBuildDelegate` does by looking it up first.
        AreaManager::Instance().CurrentArea()->Place(decoration.Name, 1);
        TaskManager::Instance().RemoveTask(decoration.Name);
    }
    CustomAnalyticsEvent::LogItemUseAnalytics({.SuppliesReward = decoration.Cost});
    ReportBuilt(decoration);
    return true;
}

// Blocks the buttons and the home screen mode until the supplies have flown; the callback turns
// them on again. Call it only after `Pay` has succeeded, because nothing here checks or takes the
// price.
void AreaHub::Build(const DecorationInfo& decoration) {
    TopHudManager& top = *TopHudManager::Instance();
    top.DeactiveButtons();
    if (BottomPanel::Instance()) BottomPanel::Instance()->DeactiveButtons();
    HomeScreen::Instance()->SetHomeScreenModeActive(false);
    MainUI::Instance()->ActivateFadeLayer();
    // The hub may disappear during the flight, so the callback holds a weak reference to it and
    // its own copy of the decoration. The number of icons follows the cost up to the limit: a cost
    // of 12 gives 12 icons, a cost of 250 gives 30.
    TopHudManager::PlayGenericCollectItem(
        *suppliesIcon,
        [self = WeakRef(this), decoration] {
            if (!self) return;
            self->PrepareDecorationPlacement(decoration);
            HomeScreen::Instance()->SetHomeScreenModeActive(true);
            if (TopHudManager::Instance()) TopHudManager::Instance()->ActiveButtons();
            if (BottomPanel::Instance()) BottomPanel::Instance()->ActiveButtons();
        },
        top.Object(), top.Counter(RewardKind::Supplies).Object().WorldPosition(), taskBtnObj->WorldPosition(),
        std::clamp(decoration.Cost, 0, maxFlying));
}

// Can be called without `Build` before it, so it activates the fade layer itself.
void AreaHub::PrepareDecorationPlacement(const DecorationInfo& decoration) {
    MainUI::Instance()->ActivateFadeLayer();
    StartRoutine(PlaceDecoration(decoration));
}

// Takes the decoration by value, because a coroutine keeps its parameters across each wait,
// whereas a reference could outlive the caller's object.
Routine AreaHub::PlaceDecoration(DecorationInfo decoration) {
    // A cost of 90 gives steps of 3: the label shows 87, 84 and so on down to 0, which is 30 steps
    // in 3 seconds. The lower limit of 1 keeps the loop moving for costs under 30, where the
    // division gives 0.
    const int step = std::max(1, decoration.Cost / maxSteps);
    for (int left = decoration.Cost - step; left >= 0; left -= step) {
        taskButtonText->text = NumberText(left);
        co_await Seconds(secondsPerStep);
    }
    co_await Seconds(secondsPerStep);
    if (AreaView::Instance()) AreaView::Instance()->ShowFullScreenMode();
    co_await PlayBuildAction(decoration.VerticalAlighment, decoration.HorizontalAlignment);
    SoundBase::PlayOneShot(&SoundBase::BuildDecoration);
    co_await Seconds(soundLeadSeconds);
    // `StartDecoraionPlacement` returns how long its animation takes, and the bar is updated only
    // after that time. Without a controller the routine goes on at once.
    if (const WeakRef area = AreaController::Instance()) co_await Seconds(area->StartDecoraionPlacement(decoration));
    if (AreaBar::Instance()) AreaBar::Instance()->MuralProgressUpdate(decoration.PopularityPoints, untilBarIsSeen);
    // The story is asked only when the last task of the set is gone. If it shows a dialogue, this
    // routine must not return to the hub itself.
    const bool hasDialogue = TaskManager::Instance().CurrentTasks().empty() &&
                             AreaStory::Instance()->CheckAndShowPostSpeechAndCompleteTaskSet();
    if (!hasDialogue) AreaStory::Instance()->ReturnToHub();
    UpdateTaskBtn();
}

// Makes the gardener walk to the decoration and start to work.
Routine AreaHub::PlayBuildAction(eTaskVAlignment height, eTaskHAlignment side) {
    const WeakRef gardener = MetaCharacterController::Instance();
    if (!gardener || height == eTaskVAlignment::None) co_return;
    SoundBase::PlayOneShot(&SoundBase::construction);
    const bool isLow = height == eTaskVAlignment::Bottom;
    // `SetState` returns the length of the action. The total wait is the same for every height,
    // but the side is applied at once for low work and halfway through for the rest. For an action
    // of 2 seconds that is after 0 or 1 second.
    const float seconds = gardener->SetState(isLow                            ? CharacterStates::LowerPartAction
                                             : height == eTaskVAlignment::Top ? CharacterStates::HighPartAction
                                                                              : CharacterStates::MidPartAction,
                                             side);
    if (!isLow) co_await Seconds(seconds / 2);
    gardener->HorizontalAignment(side);
    co_await Seconds(isLow ? seconds : seconds / 2);
}

// --- the next area

void AreaHub::OnNewAreaDelegate() {
    // Checked again at the tap, because the button only reflects the state at the last
    // `UpdateTaskBtn`.
    if (AreaStory::IsAreaDone()) OpenNextArea();
}

Task<> AreaHub::OpenNextArea() {
    const WeakRef self = this;
    if (const WeakRef next = AreaManager::Instance().NextArea()) {
        // Keeps the name instead of the area, because loading the documents during the wait would
        // destroy the area object.
        const std::string name = next->AreaName();
        const bool isReady = AWAIT(AddressableManager::AddressableResourceReadyToLoad(name));
        // The hub may be gone after the wait, and then no popup should open. If the area isn't
        // ready, control falls through to the same message as when there is no next area.
        if (!self) co_return;
        if (isReady) co_return AreaUnlockPopup::Open(name);
    }
    ShowComingSoon();
}

}  // namespace brisklane
