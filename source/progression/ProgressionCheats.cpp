/*
 * Carries out cheats for areas, quests and the season pass by passing them on to their managers.
 * Some have guards: an area has to be in the list and ready to load, and a ticket needs an active
 * pass whose piggy isn't full.
 */
#include "progression/ProgressionCheats.h"

#include "game_data/AddressableManager.h"
#include "progression/areas/AreaManager.h"
#include "progression/areas/TaskManager.h"
#include "progression/quests/QuestManager.h"
#include "progression/season_pass/BattlePassManager.h"

namespace brisklane {

Task<int> ProgressionCheats::ChangeArea(int step) {
    AreaManager& areas = AreaManager::Instance();
    const int wanted = areas.CurrentAreaIndex() + step;
    // Steps beyond either end of the list are ignored and don't wrap around.
    if (wanted >= 0 && wanted < std::ssize(areas.AreaList())) {
        if (AWAIT(AddressableManager::AddressableResourceReadyToLoad(
                areas.AreaList()[static_cast<std::size_t>(wanted)].AreaName()))) {
            areas.ChangeArea(wanted);
            TaskManager::Instance().ResetFlags();
        }
    }
    // Read again, because the switch may not have happened; the caller gets the index of the area
    // that is current now.
    co_return areas.CurrentAreaIndex();
}

void ProgressionCheats::SetMilestone(int index) { Quests().UpdateMilestone(index); }

std::optional<int> ProgressionCheats::PassTier() {
    return Pass().IsActive() ? std::optional(Pass().CurrentTierIndex()) : std::nullopt;
}
void ProgressionCheats::SetPassTier(int index) { Pass().UpdateTier(index); }
void ProgressionCheats::AddTicket() {
    if (Pass().IsActive() && !Pass().IsPiggyFull()) Pass().PendingCollectedTarget.Add(1);
}
void ProgressionCheats::EndSeasonIn(std::chrono::seconds time) { Pass().EndIn(time); }

}  // namespace brisklane
