/*
 * Swaps an offer for a view of the highlighted board and back. Whether `tapToReturn` is active is
 * the only record that the player is looking, and `prefailedPopup` remembers which offer to
 * reopen.
 */
#include "level_screens/out_of_moves/GUIEvents.h"

#include "board/LevelManager.h"
#include "board/boosters/Boosters.h"
#include "engine/scene/Describe.h"
#include "game/popups/PopupManager.h"
#include "level_screens/out_of_moves/PreFailedNew.h"

namespace brisklane {

DESCRIBE_COMPONENT(GUIEvents);

void GUIEvents::Initialize() {
    // Once the level continues, the offer is settled, so the view ends without reopening it.
    LevelManager::OnContinue.Add(this, [this] { StopLooking(); });
}

void GUIEvents::ActivateTapToReturn(eGamePopups popup) {
    LevelManager::Instance()->boosters->HighlightBoard();
    prefailedPopup = popup;
    tapToReturn->SetActive(true);
}

bool GUIEvents::StopLooking() {
    if (!tapToReturn->IsActiveSelf()) return false;
    LevelManager::Instance()->boosters->NormalView();
    tapToReturn->SetActive(false);
    return true;
}

void GUIEvents::TapToReturnDelegate() {
    // A repeated tap finds the view already ended, so the offer opens only once.
    if (StopLooking()) PreFailedNew::Open(prefailedPopup);
}

void GUIEvents::Update() {
    // The order matters: the back key is claimed only while the player is looking at the board.
    if (tapToReturn->IsActiveSelf() && PopupManager::ClaimBackKey()) TapToReturnDelegate();
}

}  // namespace brisklane
