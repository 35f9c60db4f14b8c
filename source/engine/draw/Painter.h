#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Quad.h"
#include "engine/draw/Sprite.h"

namespace engine {

Paint ToPaint(Color color);
// The paint, as transparent as `alpha` (0 to 1) says.
Paint Faded(Paint paint, float alpha);

// Which end of a picture stays when only a part of it is shown.
enum class FillFrom { Left, Right, Bottom, Top };
BOOST_DESCRIBE_ENUM(FillFrom, Left, Right, Bottom, Top)

// Collects the quads of one frame and brings them into order. Its memory is kept from frame to frame; the pictures that
// are added must live until the frame is drawn.
class Painter {
public:
    // What is drawn later lies in front.
    struct Order {
        int layer = 0;
        int order = 0;
        float depth = 0;  // the smaller, the nearer to the viewer
        std::uint32_t age = 0;
    };

    void Begin(int width, int height, Paint background);
    // Begins a group: what is added from here on stays together, at this place in the order.
    void BeginGroup(const Order& order);
    // What follows is seen this way (from world units to pixels of the screen) and lies over all earlier views.
    void BeginView(const Affine& worldToScreen);
    const Affine& View() const { return view; }

    // Only what lies inside this rectangle, and those around it, is seen until the matching PopClip.
    void PushClip(const Rect& rect, const Affine& toWorld);
    void PopClip();

    // The quad's place is in pixels of the screen. Its clip is set here.
    void Add(const Quad& quad);
    // A part of a page, for particles: `toWorld` places the square from (-0.5, -0.5) to (0.5, 0.5), y upwards.
    void Add(const Page* page, const Rect& source, const Affine& toWorld, Paint paint, Blend blend = Blend::Normal);
    // A picture in its own size, 100 of its units to a unit, with its pivot at the origin.
    void Add(const Sprite& sprite, const Affine& toWorld, Paint paint, Blend blend = Blend::Normal);
    // Stretches a picture over a rectangle; its borders keep their size. `borderScale`: the size of its unit there.
    void Add(const Sprite& sprite, const Rect& rect, const Affine& toWorld, Paint paint, float borderScale = 1,
             float fill = 1, FillFrom from = FillFrom::Left, Blend blend = Blend::Normal);

    // The frame that was collected. It stays as it is until the next Begin.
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
