/*
 * Keeps the two buttons and the content of a section in step with one folded state. Each change by
 * the player is stored under prefsKey, and Start reads it back.
 */
#include "game/screen_parts/FoldoutHelper.h"

#include "engine/data/Preferences.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(FoldoutHelper);

void FoldoutHelper::Start() {
    // Must come before CheckStartMinimised, which reads the key. Objects of the same name share a
    // state unless they have their own keys.
    if (prefsKey.empty()) prefsKey = "foldout." + Object().name;
    CheckStartMinimised();
}

void FoldoutHelper::CheckStartMinimised() { Show(Preferences::GetInt(prefsKey, startMinimized) > 0); }

// Visible content means that the section is unfolded, so this value is the new folded state.
void FoldoutHelper::Toggle() { SetFolded(content->IsActiveSelf()); }

void FoldoutHelper::SetFolded(bool folded) {
    Preferences::SetInt(prefsKey, folded);
    Show(folded);
}

void FoldoutHelper::Show(bool folded) {
    btnPlus->SetActive(folded);
    btnMinus->SetActive(!folded);
    content->SetActive(!folded);
}

}  // namespace brisklane
