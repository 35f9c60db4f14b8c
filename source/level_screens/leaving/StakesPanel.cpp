/*
 * Fills the panel once, at its start, from a single `LevelStakes` snapshot. Each thing at stake
 * gets a picture that is hidden when its amount is 0, and the sentence is chosen from the same
 * numbers, so both agree.
 */
#include <fmt/core.h>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "game/interfaces/SeasonPass.h"
#include "game/interfaces/WeeklyQuest.h"
#include "game/texts/TextBrisklane.h"
#include "level_screens/leaving/LevelStakes.h"

namespace brisklane {

using namespace engine;

class StakesPanel : public Component {
public:
    void Start() override;

    WeakRef<TextBrisklane> message;
    WeakRef<Image> tier;
    // May be missing, because the quest can have a warning of its own.
    WeakRef<Image> quest;
    // Must be set wherever `quest` is, because it is then used without a check.
    WeakRef<Label> questCount;
    WeakRef<Image> tickets;
    WeakRef<Label> ticketCount;
};
BOOST_DESCRIBE_STRUCT(StakesPanel, (Component), (message, tier, quest, questCount, tickets, ticketCount))

DESCRIBE_COMPONENT(StakesPanel);

namespace {

// An empty sprite leaves the picture that the scene has set.
void ShowCount(Image& picture, const Sprite& sprite, Label& label, int count) {
    picture.Object().SetActive(count > 0);
    if (sprite) picture.sprite = sprite;
    label.text = std::to_string(count);
}

}  // namespace

void StakesPanel::Start() {
    const LevelStakes stakes = LevelStakes::Now();
    tier->Object().SetActive(stakes.powerRushTier > 0);
    if (stakes.powerRushTier > 0) tier->sprite = fmt::format("events/bolt_{}", stakes.powerRushTier);
    if (quest) ShowCount(*quest, WeeklyQuest::Get().Icon(), *questCount, stakes.questItems);
    ShowCount(*tickets, SeasonPass::Get().TicketIcon(), *ticketCount, stakes.tickets);

    // Quest items count only if the panel can show them. With tier 2, no tickets and 5 items but
    // no `quest`, the message is "strPowerRushGiveupMsg".
    const bool hasEventItems = stakes.tickets > 0 || (quest && stakes.questItems > 0);
    message->SetStringId(stakes.powerRushTier <= 0 ? "strQuestGiveupMsg"
                         : hasEventItems           ? "strPowerRushQuestGiveupMsg"
                                                   : "strPowerRushGiveupMsg");
}

}  // namespace brisklane
