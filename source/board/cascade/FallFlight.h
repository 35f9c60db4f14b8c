#pragma once

#include <vector>

#include "board/cascade/Falls.h"
#include "board/pieces/Item.h"

namespace brisklane {

// The way of all falling pieces through time. It is known from the start, so that a piece's place at any moment needs
// no look at the others, however long the frames are.
class FallFlight {
public:
    // A piece goes into a portal or comes out of it, in sight.
    std::function<void(Cell)> onPortal;

    // `items` are the pieces of `falls`, in the same order; `speed` is the one they start with.
    void Begin(const LevelView& view, std::vector<Fall> falls, std::vector<WeakRef<Item>> items, float speed);
    // Seconds until the last piece has landed.
    float Length() const { return length; }
    // Puts every piece where it is `seconds` after the start.
    void Pose(float seconds);
    void End();
    void Clear();

private:
    struct Leg {
        Vec2 from;
        Vec2 to;
        enum Portal { No, Into, OutOf } portal = No;
        // The end of the portal that this leg leads into or out of.
        Cell portalEnd = noCell;
        // The number of the fall's step that this leg ends; -1 for the first half of a way through a portal.
        int stepId = -1;
        float begin = 0;
        float end = 0;
        float speed = 0;
    };
    struct Path {
        Fall fall;
        WeakRef<Item> item;
        std::vector<Leg> legs;
        float end = 0;
        bool landed = false;
        // The last end of a portal that `onPortal` was told of.
        Cell passed = noCell;
    };
    void Land(Path& path);

    std::vector<Path> paths;
    float length = 0;
};

}  // namespace brisklane
