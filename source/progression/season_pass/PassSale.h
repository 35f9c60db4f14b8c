#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/core/Singleton.h"
#include "engine/core/WeakRef.h"

namespace brisklane {

using namespace engine;

class LevelManager;

// Sees the sale of the premium pass through, from the offer to the thanks and the moves that come along. It may be paid
// at any time, by a parent for instance.
class PassSale : public Singleton<PassSale> {
public:
    // Whoever offers the pass leaves.
    Event<> Sold;
    // In which it was offered last; none once that has been left or got its moves.
    WeakRef<LevelManager> level;

    // "+5": what the level would get, moves or seconds.
    std::string GainText() const;
    // The pass is the player's. Returns true if a popup thanks the player.
    bool Finish();
    // The level gets what comes with the pass.
    void GoOn();
};

}  // namespace brisklane
