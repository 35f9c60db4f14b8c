/*
 * Shows one kind of booster in a popup, with the title, description and picture from the loaded
 * booster list.
 */
#include "playtest/BoostInfo.h"

#include "engine/draw/Image.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/texts/TextBrisklane.h"

namespace brisklane {

DESCRIBE_COMPONENT(BoostInfo);

void BoostInfo::SetBoost(BoostType kind) {
    Object().SetActive(true);
    const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(kind);
    // A kind without an entry still opens the popup, which keeps its previous texts.
    if (!booster) return;
    title->SetStringId(booster->Title);
    description->SetStringId(booster->Description);
    icon->sprite = booster->SpritePathPreGame;
}

}  // namespace brisklane
