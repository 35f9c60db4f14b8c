#include "progression/power_rush/PowerRushEventManager.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "engine/core/Json.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/GameEventsData.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"
#include "game/profile/LocalDataManager.h"
#include "game/utilities/Utility.h"
#include "progression/EventDays.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushEventManager);

namespace {

constexpr const char* LOCAL_DATA_KEY = "PowerRushEventData";
// A saved end that lies further ahead was reckoned by a clock that was wrong.
constexpr std::chrono::days longestEvent{7};

const PowerRushConfig& Config() { return LoadedGameConfigurations::Instance().gameEventsData->PowerRushEventData; }

}  // namespace

void PowerRushEventManager::Init() {
    if (Instance())
        Instance()->Begin();
    else
        Ensure("PowerRushEventManager");
}

void PowerRushEventManager::Initialize() {
    Register();
    // A player who reaches the unlock level gets the event there and then.
    LocalDataManager::Instance().UserData.OnLevelCompletion.Add(this, &PowerRushEventManager::InitEvent);
}

void PowerRushEventManager::Begin() {
    StopRoutines();
    isOpen = eventStartedInBetweenLevel = false;
    eventData.reset();
    InitEvent();
}

void PowerRushEventManager::InitEvent() {
    if (isOpen || !LoadedGameConfigurations::Instance().gameEventsData) return;
    if (LocalDataManager::Instance().UserData.CurrentMatchThreeLevel < Config().UnlockLevel ||
        Preferences::GetInt("PowerRushDisabled") == 1)
        return;
    isOpen = true;
    Load();
    StartRoutine(SecondsUpdate());
}

void PowerRushEventManager::Load() {
    const std::string saved = CustomDataManager::Instance()->GetString(LOCAL_DATA_KEY, "");
    if (!saved.empty()) {
        try {
            eventData = FromJson<PowerupRushUserData>(saved, JsonRules::FieldNames);
            eventData->CurrentTier = std::clamp(eventData->CurrentTier, 0, MaxTier);
            endTime = FromKept(FromFileTime(eventData->EndTime));
        } catch (const Exception& error) {
            LogWarning("The profile's {} can't be read: {}", LOCAL_DATA_KEY, error.what());
            eventData.reset();
        }
    }
    if (IsOver() || endTime > Utility::PstNow() + longestEvent) StartEvent();
}

// --- the events of the week

bool PowerRushEventManager::IsOver() const { return !eventData || endTime <= Utility::PstNow(); }

void PowerRushEventManager::StartEvent() {
    const LocalMoment now = Utility::PstNow();
    const auto& events = Config().AllEvents;
    std::optional<LocalMoment> end;
    const auto event = std::ranges::find_if(events, [&](const PowerRushSingleEvent& one) {
        end = EndOfDays(one.StartDay, one.EndDay, now);
        return end.has_value();
    });
    eventData.reset();
    if (event == events.end()) return;

    CustomDataManager::Instance()->DeleteKey(POPUP_TIERCHANGE_SHOWN);
    Preferences::Delete(POPUP_TIERCHANGE_SHOWN);
    MetaIngameDataBridge.PowerRushTierBeforeLevel = 0;
    eventStartedInBetweenLevel = LevelManager::Instance().Get() != nullptr;
    endTime = *end;
    eventData = {.EndTime = ToFileTime(AsKept(endTime)),
                 .EventId = event->Id,
                 .EventUniqueId = event->Id + std::to_string(*DayNumber(event->StartDay))};
    Save();
    MetaIngameDataBridge.PowerRushOpenPopup = true;
}

void PowerRushEventManager::Save() {
    CustomDataManager::Instance()->SetString(LOCAL_DATA_KEY, ToJson(*eventData));
    TierChanged();
}

Routine PowerRushEventManager::SecondsUpdate() {
    while (true) {
        OnUpdate();
        EventUpdate();
        co_await Seconds(1);
    }
}

void PowerRushEventManager::OnUpdate() {
    if (IsOver()) StartEvent();
    const Ticks left = endTime - Utility::PstNow();
    timeLeft = eventData ? Utility::FormatTime(std::chrono::floor<std::chrono::seconds>(left).count(), true) : "";
}

// --- the tier

std::vector<ItemsTypes> PowerRushEventManager::PowerupsForLevel() {
    return PowerupsOf(MetaIngameDataBridge.PowerRushTierBeforeLevel);
}

std::vector<ItemsTypes> PowerRushEventManager::PowerupsOf(int tier) {
    if (!IsRunning() || tier <= 0) return {};
    // The documents may have changed since the event began.
    const auto& events = Config().AllEvents;
    const auto event = std::ranges::find(events, eventData->EventId, &PowerRushSingleEvent::Id);
    if (event == events.end() || tier > std::ssize(event->TierRewards)) return {};
    return event->TierRewards[static_cast<std::size_t>(tier - 1)].BoosetersList;
}

void PowerRushEventManager::ChangeTier(int tier) {
    tier = std::clamp(tier, 0, MaxTier);
    if (!IsRunning() || tier == eventData->CurrentTier) return;
    eventData->CurrentTier = tier;
    Save();
}

}  // namespace brisklane
