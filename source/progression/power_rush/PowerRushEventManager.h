#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/scene/SceneSingleton.h"
#include "game/IRefreshData.h"
#include "game/interfaces/LiveEvents.h"
#include "game/timers/RecurringEvent.h"
#include "progression/power_rush/PowerupRushUserData.h"

namespace brisklane {

using namespace engine;

// Rewards consecutive wins. Each win raises the player's tier, which gives power-ups in the next level.
class PowerRushEventManager : public SceneSingleton<PowerRushEventManager>,
                              public PowerRush,
                              public IRefreshData,
                              public RecurringEvent {
public:
    static constexpr int MaxTier = 3;
    // The key of a preference: 1 if the player has seen the highest tier of this event.
    static constexpr const char* POPUP_TIERCHANGE_SHOWN = "PowerRushPopupTierChangeShown";

    // Creates the manager, or restarts it if it exists.
    static void Init();

    const std::optional<PowerupRushUserData>& EventData() const { return eventData; }
    const std::string& TimeLeft() const { return timeLeft; }
    std::vector<ItemsTypes> PowerupsOf(int tier);

    // Raised once per second.
    Event<> EventUpdate;
    Event<> TierChanged;

    // --- called by the level
    bool UpdateRound() override { return RecurringEvent::UpdateRound(); }
    std::vector<ItemsTypes> PowerupsForLevel() override;
    int CurrentTier() override { return UpdateRound() ? eventData->CurrentTier : 0; }
    void DecreaseTier() override { ChangeTier(0); }
    void ChangeTier(int tier) override;
    bool HasStartedInBetweenLevel() override { return eventStartedInBetweenLevel; }
    // Call this when the hub is back, so that the next level counts again.
    void ForgetLevel() { eventStartedInBetweenLevel = false; }

    PowerRushEventManager();
    void Start() override { Restart(); }
    void OnRefreshData() override { Object().Destroy(); }

private:
    void Initialize() override { Register(); }
    void Restart();
    Routine SecondsUpdate();

    bool IsOpen() const override;
    bool HasRound() override;
    std::optional<EventRound> RoundAt(LocalTime now) override;
    void Close(bool) override {}  // nothing to pay out when an event ends
    void Clear() override { eventData.reset(); }
    void Begin(const EventRound& round, bool isBack) override;
    void Save();

    std::optional<PowerupRushUserData> eventData;
    std::string timeLeft;
    bool eventStartedInBetweenLevel = false;
};
BOOST_DESCRIBE_STRUCT(PowerRushEventManager, (Component), ())

}  // namespace brisklane
