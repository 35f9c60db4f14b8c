/*
 * Keeps the running power rush event with the player's tier, and saves it as JSON in the profile.
 * The base class RecurringEvent handles the rounds through overrides such as RoundAt, HasRound and
 * Begin. PowerupsOf and ChangeTier call UpdateRound before they touch eventData, which is empty
 * while no event is held. A new tier goes through Save, which writes the profile before it raises
 * TierChanged. Once per second, a routine renews the remaining time and notifies the listeners.
 */
#include "progression/power_rush/PowerRushEventManager.h"

#include <algorithm>

#include "board/LevelManager.h"
#include "board/PowerupKinds.h"
#include "engine/core/Json.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"
#include "game/MetaIngameDataBridge.h"
#include "game/profile/CustomDataManager.h"
#include "game/profile/FileTime.h"
#include "game/profile/LocalDataManager.h"
#include "game/timers/EventDays.h"
#include "game/utilities/Utility.h"
#include "progression/power_rush/GameEventsData.h"

namespace brisklane {

DESCRIBE_COMPONENT(PowerRushEventManager);

namespace {

constexpr const char* LOCAL_DATA_KEY = "PowerRushEventData";

const PowerRushConfig& Config() { return gameEventsData->PowerRushEventData; }

// A wrong number of tiers or an unknown power-up is only logged here. PowerupsOf checks the length
// of the list itself, so a short one gives no power-ups for the tiers it lacks.
const DocumentCheck check("GAME_EVENTS_CONFIG", [] {
    CheckDays(Config().AllEvents);
    for (const PowerRushSingleEvent& event : Config().AllEvents) {
        if (std::ssize(event.TierRewards) != PowerRushEventManager::MaxTier)
            LogWarning("{} has {} tiers, not {}", event.Id, event.TierRewards.size(), PowerRushEventManager::MaxTier);
        for (const TierReward& tier : event.TierRewards)
            for (const ItemsTypes type : tier.BoosetersList)
                if (!FindPowerup(type)) LogWarning("{}: {} is not a power-up", event.Id, static_cast<int>(type));
    }
});

// Empty or malformed text counts as no saved event, so a damaged profile entry doesn't stop the
// game.
std::optional<PowerupRushUserData> Read(std::string_view text) {
    if (text.empty()) return {};
    try {
        return FromJson<PowerupRushUserData>(text, JsonRules::FieldNames);
    } catch (const JsonError& error) {
        LogWarning("The profile's {} can't be read: {}", LOCAL_DATA_KEY, error.what());
        return {};
    }
}

std::optional<UtcTime> ReadEnd(std::string_view text) {
    const std::optional<PowerupRushUserData> event = Read(text);
    try {
        return event ? FromFileTime(event->EndTime) : std::nullopt;
    } catch (const FormatException& error) {
        LogWarning("The profile's {} has no end: {}", LOCAL_DATA_KEY, error.what());
        return {};
    }
}

}  // namespace

PowerRushEventManager::PowerRushEventManager()
    : RecurringEvent(EventWindow(LOCAL_DATA_KEY, std::chrono::days(7), {}, ReadEnd)) {}

// A new manager needs no Restart here, because its Start calls it.
void PowerRushEventManager::Init() {
    if (Instance())
        Instance()->Restart();
    else
        Ensure("PowerRushEventManager");
}

void PowerRushEventManager::Restart() {
    // Stops the old loop first; otherwise, each restart would add another one and EventUpdate
    // would be raised several times per second.
    StopRoutines();
    eventStartedInBetweenLevel = false;
    // Makes HasRound read the profile again.
    eventData.reset();
    StartRoutine(SecondsUpdate());
}

Routine PowerRushEventManager::SecondsUpdate() {
    while (true) {
        // Leaves the text empty when no event is running.
        timeLeft.clear();
        if (UpdateRound()) {
            const Ticks left = ExpiresAt() - Utility::PstNow();
            timeLeft = Utility::FormatTime(std::chrono::floor<std::chrono::seconds>(left).count(), true);
        }
        // Raised after the text is renewed, so that listeners read the current one, and also
        // without an event, so that they can hide.
        EventUpdate();
        co_await Seconds(1);
    }
}

// --- the week's events

bool PowerRushEventManager::IsOpen() const {
    // The document is checked first, because Config dereferences it.
    return gameEventsData && IsUnlocked(Config().UnlockLevel) && Preferences::GetInt("PowerRushDisabled") != 1;
}

bool PowerRushEventManager::HasRound() {
    if (eventData) return true;
    eventData = Read(CustomDataManager::Instance()->GetString(LOCAL_DATA_KEY, ""));
    // The saved tier may be out of range: 7 becomes 3, and -1 becomes 0.
    if (eventData) eventData->CurrentTier = std::clamp(eventData->CurrentTier, 0, MaxTier);
    return eventData.has_value();
}

std::optional<EventRound> PowerRushEventManager::RoundAt(LocalTime now) {
    for (const PowerRushSingleEvent& event : Config().AllEvents)
        if (const auto end = EndOfDays(event.StartDay, event.EndDay, now)) return EventRound{event.Id, *end};
    return {};
}

void PowerRushEventManager::Begin(const EventRound& round, bool isBack) {
    CustomDataManager::Instance()->DeleteKey(POPUP_TIERCHANGE_SHOWN);
    Preferences::Delete(POPUP_TIERCHANGE_SHOWN);
    // The tier from before the level belongs to the previous event, and PowerupsForLevel would
    // still give its power-ups.
    MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel = 0;
    // True if a level exists at this moment. It stays so until ForgetLevel, Restart or the next
    // Begin.
    eventStartedInBetweenLevel = LevelManager::Instance().Get() != nullptr;
    // The same event is back: its saved tier and end are kept, and only the listeners are told.
    if (isBack && HasRound() && eventData->EventId == round.id) return TierChanged();
    const auto event = std::ranges::find(Config().AllEvents, round.id, &PowerRushSingleEvent::Id);
    // CurrentTier isn't listed, so a new event starts at tier 0. The rewards are copied, so that
    // PowerupsOf can still find them if the document changes.
    eventData = {.EndTime = ToFileTime(ToProfileTime(round.end)),
                 .EventId = round.id,
                 .EventUniqueId = round.id + std::to_string(*DayNumber(event->StartDay)),
                 .TierRewards = event->TierRewards};
    Save();
    MetaIngameDataBridge::Instance().PowerRushOpenPopup = true;
}

void PowerRushEventManager::Save() {
    CustomDataManager::Instance()->SetString(LOCAL_DATA_KEY, ToJson(*eventData));
    TierChanged();
}

// --- the tier

std::vector<ItemsTypes> PowerRushEventManager::PowerupsForLevel() {
    return PowerupsOf(MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel);
}

std::vector<ItemsTypes> PowerRushEventManager::PowerupsOf(int tier) {
    if (!UpdateRound() || tier <= 0) return {};
    // The document may have changed since the event started.
    const auto& events = Config().AllEvents;
    const auto event = std::ranges::find(events, eventData->EventId, &PowerRushSingleEvent::Id);
    // The document is preferred while it has both the event and this tier; otherwise, the saved
    // copy is used. Tier 2 needs at least two entries and reads index 1.
    const bool isInDocument = event != events.end() && tier <= std::ssize(event->TierRewards);
    const std::vector<TierReward>& tiers = isInDocument ? event->TierRewards : eventData->TierRewards;
    return tier <= std::ssize(tiers) ? tiers[static_cast<std::size_t>(tier - 1)].BoosetersList
                                     : std::vector<ItemsTypes>();
}

void PowerRushEventManager::ChangeTier(int tier) {
    // Clamped before the comparison: at tier 3, a further win asks for 4, which becomes 3, so
    // nothing is saved and TierChanged isn't raised.
    tier = std::clamp(tier, 0, MaxTier);
    if (!UpdateRound() || tier == eventData->CurrentTier) return;
    eventData->CurrentTier = tier;
    Save();
}

}  // namespace brisklane
