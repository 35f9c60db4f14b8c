#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

// Tells a tap, a press and release on one piece within half a second, from everything else.
class DoubleTap {
public:
    void OnMouseDown(Item* item);
    // True when this release completes a tap.
    bool OnMouseUp(const Item* item);
    // The press has become something else.
    void Reset() { pressed = nullptr; }

private:
    WeakRef<Item> pressed;
    double since = 0;
};

}  // namespace brisklane
