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

// Rewards wins in a row: each raises the player's tier, and the tier brings power-ups to the next level.
class PowerRushEventManager : public SceneSingleton<PowerRushEventManager>,
                              public PowerRush,
                              public IRefreshData,
                              public RecurringEvent {
public:
    static constexpr int MaxTier = 3;
    // A preference: the player has seen the highest tier of this event.
    static constexpr const char* POPUP_TIERCHANGE_SHOWN = "PowerRushPopupTierChangeShown";

    // Makes the manager, or begins anew with one that is there.
    static void Init();

    // None on a day without an event.
    const std::optional<PowerupRushUserData>& EventData() const { return eventData; }
    const std::string& TimeLeft() const { return timeLeft; }
    // What a tier of the running event brings.
    std::vector<ItemsTypes> PowerupsOf(int tier);

    // Raised once a second.
    Event<> EventUpdate;
    // Raised for another tier and for another event.
    Event<> TierChanged;

    // --- what the level asks
    bool UpdateRound() override { return RecurringEvent::UpdateRound(); }
    std::vector<ItemsTypes> PowerupsForLevel() override;
    int CurrentTier() override { return UpdateRound() ? eventData->CurrentTier : 0; }
    void DecreaseTier() override { ChangeTier(0); }
    void ChangeTier(int tier) override;
    bool HasStartedInBetweenLevel() override { return eventStartedInBetweenLevel; }
    // The home screen is back: the next level counts again.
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
    std::optional<EventRound> RoundAt(LocalMoment now) override;
    void Close(bool) override {}  // a tier ends with its round
    void Clear() override { eventData.reset(); }
    void Begin(const EventRound& round, bool isBack) override;
    void Save();

    std::optional<PowerupRushUserData> eventData;
    std::string timeLeft;
    bool eventStartedInBetweenLevel = false;
};
BOOST_DESCRIBE_STRUCT(PowerRushEventManager, (Component), ())

}  // namespace brisklane
