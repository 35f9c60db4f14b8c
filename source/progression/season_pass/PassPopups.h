#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "game/GamePopups.h"
#include "game/popups/PopupData.h"

namespace brisklane {

// The season's bundle holds the templates of its popups and of what it hangs into other screens.

void OpenPassPopup(eGamePopups popup, PopupData data = {}, PopupOptions options = {});
// None when the bundle is missing or has no such template.
engine::WeakRef<engine::SceneObject> CreateFromPassBundle(std::string_view name, engine::SceneObject& parent);

// Tells that a season has ended, and gives the player all that was not claimed in it. False when there is none.
bool ShowEndOfSeason();

// The sparks "Effect" below an object of the bundle. No field names them: an older game, which lacks it, could not open
// the season's screens.
void PlayPassEffect(engine::SceneObject& parent);

}  // namespace brisklane
