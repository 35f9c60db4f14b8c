/*
 * Shows the weekly quest at the hub and brings in the items from a completed level. The quest's
 * state is in Quests(); the icon only reads it, asks it to update, and draws the result. On
 * arrival, Init draws the quest. Pending items then either fly in through Collect or are added by
 * OpenPending, and both ways end in CollectItems, which grows the bar, updates the count and pays
 * the milestones.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneSingleton.h"
#include "game/MetaIngameDataBridge.h"
#include "game/popups/PopupManager.h"
#include "meta_shell/EventItems.h"
#include "meta_shell/HomeFeatures.h"
#include "progression/CollectBar.h"
#include "progression/FlyIntoIcon.h"
#include "progression/RewardSlot.h"
#include "progression/quests/QuestManager.h"
#include "progression/quests/QuestPopups.h"

namespace brisklane {

// The icon of the weekly quest at the hub. Adds what the player has collected in a completed level, and pays the
// rewards.
class QuestIcon : public SceneInstance<QuestIcon, Duplicate::DestroyOldObject, HomeIcon>,
                  public HomePopups<HomeTurn::Quests>,
                  public EventItems<ItemEvent::WeeklyQuest> {
public:
    void Init() override;
    bool OpenPending(const HomeArrival& arrival) override;
    int Count() override;
    Sprite Picture() override;
    void Collect(SceneObject& start, std::function<void()> landed) override;
    void OnTapped();

    WeakRef<Image> picture;
    WeakRef<CollectBar> bar;
    WeakRef<Label> finishText;
    WeakRef<RewardSlot> reward;  // of the current milestone

private:
    void Initialize() override;
    void OnRoundChanged();
    void ShowQuest();
    void Show();
    void CollectItems();
};
BOOST_DESCRIBE_STRUCT(QuestIcon, (HomeIcon), (picture, bar, finishText, reward, OnTapped))

DESCRIBE_COMPONENT(QuestIcon);

void QuestIcon::Initialize() {
    HomePopups<HomeTurn::Quests>::Register();
    EventItems<ItemEvent::WeeklyQuest>::Register();
    // Hidden until ShowQuest finds a valid quest. OnRoundChanged relies on this to tell an
    // arriving player from one already at the hub.
    Object().SetActive(false);
    Quests().RoundChanged.Add(this, &QuestIcon::OnRoundChanged);
}

void QuestIcon::Init() {
    Quests().CheckNewQuest();
    ShowQuest();
}

// Called when the quest changes while the player is at the hub.
void QuestIcon::OnRoundChanged() {
    // Must be read before ShowQuest, which sets the active state itself.
    const bool isNext = Object().IsActiveSelf();  // otherwise, the player is just arriving
    ShowQuest();
    PopupManager::WhenFree(*this, [this, isNext] {
        if (isNext)
            OpenPending({});
        else
            PayMilestones();
    });
}

void QuestIcon::ShowQuest() {
    Object().SetActive(Quests().IsEventValid());
    // Without a valid quest there is no event data to read below.
    if (!Quests().IsEventValid()) return;
    LogInfo("QuestIcon : {}", Quests().EventData()->Id);
    picture->sprite = Quests().Icon();

    // If the player has just completed a level, its items fly in first.
    if (!MetaIngameDataBridge::Instance().LevelCompleted || Count() == 0) Quests().UpdateCollectedTarget();
    Show();
}

void QuestIcon::Show() {
    // Null if there is no current milestone; the bar and the reward then have nothing to show.
    const QuestMilestoneData* milestone = Quests().Milestone();
    finishText->Object().SetActive(Quests().IsFinished());
    bar->Object().SetActive(!Quests().IsFinished());
    reward->Object().SetActive(milestone);
    if (!milestone) return;
    bar->Show(Quests().CollectedTarget, milestone->TargetQuantity);
    // Compares addresses, so Milestone() has to point into this same list, not to a copy.
    reward->Show(milestone->Reward, milestone == &Quests().EventData()->Milestones.back());
}

// --- pieces collected in a completed level

int QuestIcon::Count() {
    // Zero without a running quest, after its end, and for a negative pending number, so callers
    // need to test only for more than zero.
    return Quests().IsEventValid() && !Quests().IsFinished() ? std::max(0, Quests().PendingCollectedTarget.Get()) : 0;
}

Sprite QuestIcon::Picture() { return Quests().Icon(); }

void QuestIcon::Collect(SceneObject& start, std::function<void()> landed) {
    FlyIntoIcon(Picture(), Count(), start, Object(), *bar, [self = WeakRef(this), landed = std::move(landed)] {
        // The icon may be destroyed while the items fly. `landed` is called even then, so that the
        // caller isn't left waiting.
        if (self) self->CollectItems();
        landed();
    });
}

void QuestIcon::CollectItems() {
    // With 12 collected and 5 pending, the bar grows to 17. The sum is taken before
    // UpdateCollectedTarget, which changes the collected count.
    bar->GrowTo(Quests().CollectedTarget + Quests().PendingCollectedTarget);
    if (Quests().UpdateCollectedTarget() == 0) return;
    // Show may switch to another milestone, so it waits a second for the bar to grow.
    CallLater(1, [this] { Show(); });
    PayMilestones();
}

bool QuestIcon::OpenPending(const HomeArrival&) {
    PayMilestones();
    if (!Quests().IsEventValid()) return false;
    if (Count() > 0) CollectItems();  // they haven't flown in yet
    // The introduction is only for an untouched quest: first milestone, nothing collected and
    // nothing pending. The flag keeps it from opening again at the next arrival.
    if (!Quests().QuestIntroduced && Quests().MilestoneIndex == 0 && Quests().CollectedTarget == 0 &&
        Quests().PendingCollectedTarget == 0) {
        PopupManager::Open(eGamePopups::QUEST_INTRO_POPUP);
        Quests().QuestIntroduced = true;
    }
    return false;
}

void QuestIcon::OnTapped() { PopupManager::Open(eGamePopups::QUEST_MILESTONES_POPUP); }

}  // namespace brisklane
