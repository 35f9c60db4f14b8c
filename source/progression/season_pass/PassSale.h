#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/WeakRef.h"

namespace brisklane {

using namespace engine;

class LevelManager;

// Handles the sale of the premium pass, from the offer to the thanks and the extra moves. The pass can be paid for at
// any time, for example by a parent.
class PassSale : public Singleton<PassSale> {
public:
    // Raised when the pass has been sold. Everything that offers the pass must close.
    Event<> Sold;
    // The level in which the pass was last offered. `nullptr` once the player has left the level or received the moves.
    WeakRef<LevelManager> level;

    // Returns the moves or seconds that the level would get, such as "+5".
    std::string GainText() const;
    // Call this when the player has received the pass. Returns true if a popup thanks the player.
    bool Finish();
    // Gives the level the extra moves or time.
    void ContinueLevel();
};

}  // namespace brisklane
