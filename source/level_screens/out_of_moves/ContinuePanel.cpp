/*
 * Writes the offered amount with its unit, and rebuilds the row of boosters from a prefab, one
 * icon with a count for each entry.
 */
#include "level_screens/out_of_moves/ContinuePanel.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/core/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "game/config/LoadedGameConfigurations.h"
#include "game/config/records/BoostersList.h"
#include "game/config/records/RewardsData.h"
#include "game/texts/LanguageManager.h"

namespace brisklane {

DESCRIBE_COMPONENT(ContinuePanel);

// May be called again, as the icons of the last call are destroyed first. That loop ends only
// because a destroyed child leaves the row at once.
void ContinuePanel::Show(int extra, bool timed, const std::vector<ExtraMoveBooster>& boosters) {
    amount->text = fmt::format("+{}", extra);
    unit->text = LanguageManager::Instance().GetTextFromID(timed ? "strTime" : "strMoves");
    boosterRow->SetActive(!boosters.empty());
    while (boosterRow->ChildCount() > 0) boosterRow->Child(0).Destroy();
    for (const ExtraMoveBooster& entry : boosters) {
        const WeakRef<SceneObject> made = powerUpPrefab.Create(boosterRow.Get());
        // If the prefab cannot be created, the remaining boosters are skipped too.
        if (!made) return;
        made->NeedInChildren<Label>().text = std::to_string(entry.Count);
        // A booster without configuration keeps the prefab's picture and its count, and the row
        // goes on.
        if (const BoosterData* booster = LoadedGameConfigurations::Instance().boosterConfig->Find(entry.Booster))
            made->Need<Image>().sprite = booster->SpritePathInGame;
        else
            LogError("Config Missing for {}", boost::describe::enum_to_string(entry.Booster, "?"));
    }
}

}  // namespace brisklane
