#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

// Recognises a tap: a press and a release on the same piece within half a second.
class DoubleTap {
public:
    void OnMouseDown(Item* item);
    bool OnMouseUp(const Item* item);
    // Call this when the press has turned into something else, such as a swipe.
    void Reset() { pressed = nullptr; }

private:
    WeakRef<Item> pressed;
    double pressTime = 0;
};

}  // namespace brisklane
