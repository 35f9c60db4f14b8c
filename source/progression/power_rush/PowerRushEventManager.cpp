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
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushEventManager);

namespace {

constexpr const char* LOCAL_DATA_KEY = "PowerRushEventData";

const PowerRushConfig& Config() { return LoadedGameConfigurations::Instance().gameEventsData->PowerRushEventData; }

std::optional<PowerupRushUserData> Read(std::string_view text) {
    if (text.empty()) return {};
    try {
        return FromJson<PowerupRushUserData>(text, JsonRules::FieldNames);
    } catch (const JsonError& error) {
        LogWarning("The profile's {} can't be read: {}", LOCAL_DATA_KEY, error.what());
        return {};
    }
}

std::optional<Moment> ReadEnd(std::string_view text) {
    const std::optional<PowerupRushUserData> event = Read(text);
    try {
        return event ? FromFileTime(event->EndTime) : std::nullopt;
    } catch (const FormatException& error) {
        LogWarning("The profile's {} has no end: {}", LOCAL_DATA_KEY, error.what());
        return {};
    }
}

}  // namespace

PowerRushEventManager::PowerRushEventManager() : window(LOCAL_DATA_KEY, std::chrono::days(7), {}, ReadEnd) {}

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
    ReadEvent();
    if (IsOver()) StartEvent();
}

void PowerRushEventManager::ReadEvent() {
    eventData = Read(CustomDataManager::Instance()->GetString(LOCAL_DATA_KEY, ""));
    if (eventData) eventData->CurrentTier = std::clamp(eventData->CurrentTier, 0, MaxTier);
}

// --- the events of the week

void PowerRushEventManager::EndEvent() {
    if (!eventData || eventData->CompletedEvent) return;
    eventData->CompletedEvent = true;
    Save();
}

void PowerRushEventManager::StartEvent() {
    EndEvent();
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
    if (window.Enter(*end)) ReadEvent();
    if (eventData && eventData->EventId == event->Id) {  // it was over for a clock that was wrong
        eventData->CompletedEvent = false;
        return Save();
    }
    eventData = {.EndTime = ToFileTime(AsKept(*end)),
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
    timeLeft.clear();
    if (!eventData) return;
    const Ticks left = window.End() - Utility::PstNow();
    timeLeft = Utility::FormatTime(std::chrono::floor<std::chrono::seconds>(left).count(), true);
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
