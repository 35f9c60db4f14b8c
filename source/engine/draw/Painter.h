#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Quad.h"
#include "engine/draw/Sprite.h"

namespace engine {

Paint ToPaint(Color color);
// Multiplies the opacity of a paint by `alpha` (0 to 1).
Paint Faded(Paint paint, float alpha);

// The side of an image that stays visible if only a part of it is shown.
enum class FillFrom { Left, Right, Bottom, Top };
BOOST_DESCRIBE_ENUM(FillFrom, Left, Right, Bottom, Top)

// Collects the quads of a frame and sorts them. The pages of the quads must live until the frame is drawn. Memory is
// reused for the next frame.
class Painter {
public:
    struct Order {
        int layer = 0;
        int order = 0;
        float depth = 0;  // smaller values are closer to the viewer
        std::uint32_t age = 0;
    };

    void Begin(int width, int height, Paint background);
    // Begins a group. Everything that is added from now on stays together, at this place in the order.
    void BeginGroup(const Order& order);
    // Begins a view with a new transform, from world units to screen pixels. It is drawn over all earlier views.
    void BeginView(const Affine& worldToScreen);
    const Affine& View() const { return view; }

    // Clips everything to this rectangle until the matching PopClip. Clips can be nested. The contents fade out towards
    // the upper and lower edge. `above` and `below` are the heights of these areas.
    void PushClip(const Rect& rect, const Affine& toWorld, float above = 0, float below = 0);
    void PopClip();

    // Adds a quad whose place is in screen pixels. Its clip is set here.
    void Add(const Quad& quad);
    // Adds a part of a page, for particles. `toWorld` places the square from (-0.5, -0.5) to (0.5, 0.5), with y
    // pointing up.
    void Add(const Page* page, const Rect& source, const Affine& toWorld, Paint paint, Blend blend = Blend::Normal);
    // Adds a sprite in its own size: 100 of its units are one world unit. Its pivot is at the origin.
    void Add(const Sprite& sprite, const Affine& toWorld, Paint paint, Blend blend = Blend::Normal);
    // Stretches a sprite over a rectangle. The borders of the sprite are not stretched, but multiplied by
    // `borderScale`.
    void Add(const Sprite& sprite, const Rect& rect, const Affine& toWorld, Paint paint, float borderScale = 1,
             float fill = 1, FillFrom from = FillFrom::Left, Blend blend = Blend::Normal);

    // Returns the sorted frame. It stays valid until the next Begin.
    const Frame& Finish();

private:
    struct Group {
        int view;
        Order order;
        std::size_t first;
        std::size_t last;
    };
    static bool IsBehind(const Group& a, const Group& b);

    Frame frame;
    Affine view;
    int viewIndex = 0;
    std::vector<Group> groups;
    std::vector<Quad> added;
    std::vector<std::uint16_t> clipStack;
};

}  // namespace engine
