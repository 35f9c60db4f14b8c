#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

// The season's bundle contains the templates of its popups, and of its parts in other screens.

void OpenPassPopup(eGamePopups popup, PopupData data = {}, PopupOptions options = {});
// Returns `nullptr` if there is no bundle or it has no such template.
engine::WeakRef<engine::SceneObject> CreateFromPassBundle(std::string_view name, engine::SceneObject& parent);

// Tells the player that a season has ended, and gives them everything that they haven't claimed, also from replaced
// tiers of the running season. Returns false if nothing is owed or the bundle with the popup isn't loaded.
bool ShowEndOfSeason();

// Plays the particles "Effect" below an object from the season's bundle. They have no field, because older
// versions of the game can't open screens that set an unknown field.
void PlayPassEffect(engine::SceneObject& parent);

}  // namespace brisklane
