/*
 * Fills a row with the icon, amount and clock of one reward item, and keeps a copy of the item.
 */
#include "game/rewards/RewardRow.h"

#include "engine/core/Format.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(RewardRow);

void RewardRow::Show(const RewardItem& shown, std::string_view boosterCount) {
    item = shown;
    icon->sprite = item.SpritePath();
    // With the format "x{0}", 3 boosters read "x3".
    amount->text = item.Kind == RewardKind::Boosters ? Format(boosterCount, item.Amount) : item.AmountText();
    clock->SetActive(item.IsTimeLimited());
}

}  // namespace brisklane
