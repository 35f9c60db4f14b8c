#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {

class Painter;

// Named steps from the back of the picture to its front: Default, IngameItems, IngameVFX, UI.
class SortingLayer {
public:
    SortingLayer() = default;
    // An unknown name is logged and means Default.
    SortingLayer(std::string_view name);
    SortingLayer(const char* name) : SortingLayer(std::string_view(name)) {}
    std::string_view Name() const;
    int Index() const { return index; }
    bool operator==(const SortingLayer&) const = default;

private:
    int index = 0;
};
void ReadText(std::string_view text, SortingLayer& value);

// Something that is seen in the world. It is drawn by layer, order, depth (of its object), then age. A class that
// overrides Enabled or Disabled calls these as well.
class Drawable : public Component {
public:
    SortingLayer layer;
    int order = 0;

    Drawable();
    virtual void Draw(Painter& painter) = 0;
    void Enabled() override;
    void Disabled() override;

    // Whether the other is drawn over this one.
    bool IsBehind(const Drawable& other) const;

    // What is added from here on stands at this one's place in the order.
    void BeginGroup(Painter& painter) const;

private:
    std::uint32_t age;
};
BOOST_DESCRIBE_STRUCT(Drawable, (), (layer, order))

}  // namespace engine
