#include "progression/LiveEvents.h"

#include "backend/profile/CloudProfileDataManager.h"
#include "board/pieces/PieceLook.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/neighbours/LiveEventTools.h"
#include "game/neighbours/SeasonPass.h"
#include "game/neighbours/WeeklyQuest.h"
#include "game/profile/LocalDataManager.h"
#include "progression/power_rush/PowerRushEventManager.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassManager.h"
#include "progression/season_pass/PassPopups.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(LiveEvents);

namespace {

BattlePassManager& Pass() { return BattlePassManager::Instance(); }
QuestManager& Quests() { return QuestManager::Instance(); }

class SeasonPassAnswers : public SeasonPass {
public:
    SeasonPassAnswers() { Register(); }
    bool IsActive() override { return Pass().IsBattlePassActive(); }
    bool IsPiggyFull() override { return Pass().IsPiggyFull(); }
    Sprite TicketIcon() override { return Pass().TicketIcon(); }
    int PendingTickets() override { return IsActive() ? Pass().PendingCollectedTarget : 0; }
    bool IsTicketDoublerActivated() override { return Pass().IsTicketDoublerActivated(); }
    void DoubleTickets() override { Pass().DoubleTickets(); }
    void OfferInLevel(SceneObject& popup, Bought bought) override { OfferPassInLevel(popup, std::move(bought)); }
};

class WeeklyQuestAnswers : public WeeklyQuest {
public:
    WeeklyQuestAnswers() { Register(); }

    std::optional<LevelQuest> Current() override {
        if (!Quests().IsEventValid()) return {};
        const QuestData& quest = *Quests().EventData();
        const bool isOfColor = quest.QuestType == eQuestItemType::COLOR_ELEMENT;
        return LevelQuest{.ColorIndex = isOfColor ? quest.ColorIndex : -1,
                          .PowerType = isOfColor ? ItemsTypes::NONE : quest.PowerType,
                          .BonusPerMoveLeft = quest.BonusPerMoveLeft};
    }
    std::optional<QuestProgress> Progress() override {
        if (!Quests().IsEventValid()) return {};
        return QuestProgress{Quests().EventData()->Id, Quests().MilestoneIndex, Quests().PendingCollectedTarget};
    }
    std::optional<QuestMilestone> Milestone() override {
        const QuestMilestoneData* milestone = Quests().Milestone();
        if (!Quests().IsEventValid() || !milestone || Quests().IsFinished()) return {};
        return QuestMilestone{.Collected = Quests().CollectedTarget,
                              .Target = milestone->TargetQuantity,
                              .Reward = milestone->Reward,
                              .IsLast = milestone == &Quests().EventData()->Milestones.back()};
    }
    Sprite Icon() override { return Quests().EventData() ? QuestPicture(*Quests().EventData()) : Sprite(); }
};

class EventToolsAnswers : public EventTools {
public:
    EventToolsAnswers() { Register(); }
    std::optional<Milestone> QuestMilestone() override {
        if (!Quests().IsEventValid()) return {};
        return Milestone{Quests().MilestoneIndex, static_cast<int>(Quests().EventData()->Milestones.size())};
    }
    void SetQuestMilestone(int index) override { Quests().UpdateMilestone(index); }
    void AddPassTicket() override {
        if (Pass().IsBattlePassActive() && !Pass().IsPiggyFull()) Pass().PendingCollectedTarget.Add(1);
    }
    std::optional<int> PassTier() override {
        if (!Pass().IsBattlePassActive()) return {};
        return Pass().CurrentTierIndex();
    }
    void SetPassTier(int index) override {
        Pass().UpdateTier(std::clamp(index, 0, static_cast<int>(Pass().Tiers().size())));
    }
    void RaisePowerRush() override {
        if (const Ref rush = PowerRushEventManager::Instance()) rush->IncreaseTier();
    }
    void EndSeasonPass() override { Pass().EndIn(std::chrono::seconds(30)); }
    void RestartPowerRush() override { PowerRushEventManager::Init(); }
};

}  // namespace

struct LiveEvents::Answers {
    SeasonPassAnswers pass;
    WeeklyQuestAnswers quest;
    EventToolsAnswers tools;
};

LiveEvents::LiveEvents() = default;
LiveEvents::~LiveEvents() = default;

void LiveEvents::Initialize() {
    answers = std::make_unique<Answers>();
    LoadedGameConfigurations::Instance().SeasonPassLoaded.Add(Ref<Referable>(this),
                                                              [](const auto&) { Pass().LoadBundle(); });
    // Raised inside the win, before it is shown and reported.
    LocalDataManager::Instance().UserData.OnLevelCompletion.Add(this, &LiveEvents::CollectFromLevel);
    if (const auto cloud = CloudProfileDataManager::Instance())
        cloud->ProfileReplaced.Add(Ref<Referable>(this), [] {
            MetaIngameDataBridge::Instance().EndLevel();  // another player has won it
            Quests().ClearData();
            if (PowerRushEventManager::Instance()) PowerRushEventManager::Init();
        });
}

void LiveEvents::CollectFromLevel() {
    Pass().CollectFromLevel();
    Quests().CollectFromLevel();
}

}  // namespace brisklane
