#pragma once

#include <boost/container/small_vector.hpp>
#include <vector>

#include "board/cascade/Falls.h"
#include "board/pieces/Item.h"

namespace brisklane {

// The animation of all falling pieces. All paths and times are computed at the start, so that a piece's position at any
// time doesn't depend on other pieces or on the frame rate.
class FallFlight {
public:
    // Called when a piece visibly enters or leaves a portal.
    std::function<void(Cell)> onPortal;

    // `items` are the pieces of `falls`, in the same order. `speed` is their speed at the start.
    void Begin(const LevelView& view, const std::vector<Fall>& falls, const std::vector<WeakRef<Item>>& items,
               float speed);
    // Seconds until the last piece has landed.
    float Length() const { return length; }
    void Pose(float seconds);
    void End();
    void Clear();

private:
    struct Leg {
        Vec2 from;
        Vec2 to;
        enum Portal { No, Into, OutOf } portal = No;
        Cell portalEnd = noCell;
        // The number of the fall's step that ends with this leg, or -1 for the leg into a portal.
        int stepId = -1;
        float begin = 0;
        float end = 0;
        float speed = 0;
    };
    struct Path {
        Path(WeakRef<Item> item, float speed) : item(item), speed(speed) {}

        WeakRef<Item> item;
        boost::container::small_vector<Leg, 4> legs;
        // The number of legs whose times are known, and the time and speed at the end of them.
        std::size_t timed = 0;
        float end = 0;
        float speed;
        bool landed = false;
        // The last end of a portal that was reported to `onPortal`.
        Cell passed = noCell;
    };
    void Land(Path& path);

    std::vector<Path> paths;
    float length = 0;
};

}  // namespace brisklane
