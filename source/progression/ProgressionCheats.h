/*
 * Offers the cheats through the `EventCheats` interface. The singleton calls `Register` when it is
 * initialized, so creating the instance is enough to set it up.
 */
#pragma once

#include "engine/core/Singleton.h"
#include "game/interfaces/EventCheats.h"

namespace brisklane {

class ProgressionCheats : public engine::Singleton<ProgressionCheats>, public EventCheats {
public:
    engine::Task<int> ChangeArea(int step) override;
    void SetMilestone(int index) override;
    std::optional<int> PassTier() override;
    void SetPassTier(int index) override;
    void AddTicket() override;
    void EndSeasonIn(std::chrono::seconds time) override;

private:
    friend Singleton;
    void Initialize() override { Register(); }
};

}  // namespace brisklane
