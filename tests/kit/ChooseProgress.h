#pragma once

#include "backend/profile/ChoosePlayerProgressionPopup.h"
#include "engine/ui/Toggle.h"

namespace kit {

// Replies to the question which progress to keep, even if the game warns that this deletes the higher level.
inline void ChooseProgress(brisklane::ProgressionType choice) {
    const engine::WeakRef question = brisklane::ChoosePlayerProgressionPopup::Instance();
    if (choice == brisklane::ProgressionType::Undecided) return question->OnNotNow();
    (choice == brisklane::ProgressionType::Server ? question->server : question->local)->toggle->SetOn(true);
    question->OnContinue();
    if (question) question->OnContinue();
}

}  // namespace kit
