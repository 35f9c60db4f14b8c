/*
 * Works out what the running level has gained for events so far. The counters come from
 * `MetaIngameDataBridge`, while the quest and the season pass decide whether they count at all.
 */
#include "level_screens/leaving/LevelStakes.h"

#include <algorithm>

#include "game/MetaIngameDataBridge.h"
#include "game/interfaces/SeasonPass.h"
#include "game/interfaces/WeeklyQuest.h"

namespace brisklane {

namespace {

template <class Counts, class Key>
int CountOf(const Counts& counts, Key key) {
    const auto found = counts.find(key);
    return found == counts.end() ? 0 : found->second;
}

int QuestItems() {
    const auto quest = WeeklyQuest::Get().Current();
    // Without a quest, or with no milestone left to reach, there is nothing to lose.
    if (!quest || !WeeklyQuest::Get().NextMilestone()) return 0;
    return quest->PowerType == ItemsTypes::NONE
               ? CountOf(MetaIngameDataBridge::Instance().ColorItemsDestroyed, quest->ColorIndex)
               : CountOf(MetaIngameDataBridge::Instance().PowerupGenerated, ItemsTypes::PROPELLER);
}

int Tickets() {
    SeasonPass& pass = SeasonPass::Get();
    if (!pass.IsActive() || pass.IsPiggyFull()) return 0;
    // A multiplier of 0 still gives one ticket. With a multiplier of 3 and the doubler, 6 tickets
    // are at stake.
    return std::max(1, MetaIngameDataBridge::Instance().DifficultyMultipler) *
           (pass.IsTicketDoublerActivated() ? 2 : 1);
}

}  // namespace

LevelStakes LevelStakes::Now() {
    return {.powerRushTier = MetaIngameDataBridge::Instance().PowerRushTierBeforeLevel,
            .questItems = QuestItems(),
            .tickets = Tickets()};
}

}  // namespace brisklane
