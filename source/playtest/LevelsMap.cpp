/*
 * Moves a playtest to a neighbouring level and shows buttons only for directions in which there is
 * one. `Select` loads the level's text, announces its number and then rebuilds the level and its
 * goals.
 */
#include "playtest/LevelsMap.h"

#include "board/LevelManager.h"
#include "board/goals/Goals.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Describe.h"
#include "playtest/InitScript.h"
#include "playtest/OpenPlaytest.h"

namespace brisklane {

DESCRIBE_COMPONENT(LevelsMap);

Event<int> LevelsMap::LevelSelected;
static const OnProcessReset forget([] { LevelsMap::LevelSelected.Clear(); });

void LevelsMap::Enabled() {
    previous->SetActive(!NextPlaytest(-1).empty());
    next->SetActive(!NextPlaytest(1).empty());
}

void LevelsMap::Select(int step) {
    LoadPlaytest(NextPlaytest(step));
    // `InitScript` listens and stores this number as `openLevel`. From level 4, a step of -1
    // announces 3.
    LevelSelected(InitScript::Instance()->openLevel + step);
    LevelManager::Instance()->LoadLevel();
    LevelManager::Instance()->goals->InitTargets();
    // Restart the object, so that it shows the new level.
    Object().SetActive(false);
    Object().SetActive(true);
}

}  // namespace brisklane
