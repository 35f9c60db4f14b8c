#pragma once

#include "board/pieces/Item.h"

namespace brisklane {

// Tells a tap, a press and release on one piece within half a second, from everything else.
class DoubleTap {
public:
    void OnMouseDown(Item* item);
    // True when this release completes a tap.
    bool OnMouseUp(Item* item);
    void Update();
    void Reset() { *this = {}; }

private:
    bool started = false;
    Ref<Item> lastItem;
    double timeStarted = 0;
};

}  // namespace brisklane
