#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {

class Painter;

// The layers of the screen, from back to front: Default, IngameItems, IngameVFX, UI.
class SortingLayer {
public:
    SortingLayer() = default;
    // If the name is unknown, logs a warning and uses Default.
    SortingLayer(std::string_view name);
    SortingLayer(const char* name) : SortingLayer(std::string_view(name)) {}
    std::string_view Name() const;
    int Index() const { return index; }
    bool operator==(const SortingLayer&) const = default;

private:
    int index = 0;
};
void ReadText(std::string_view text, SortingLayer& value);

// A visible object in the world. Drawables are sorted by layer, order, depth of their object and age. If a class
// overrides Enabled or Disabled, it must also call the functions of this class.
class Drawable : public Component {
public:
    SortingLayer layer;
    int order = 0;

    Drawable();
    virtual void Draw(Painter& painter) = 0;
    void Enabled() override;
    void Disabled() override;

    bool IsBehind(const Drawable& other) const;

    // Starts a group: later additions to the painter are drawn at this object's place in the order.
    void BeginGroup(Painter& painter) const;

private:
    std::uint32_t age;
};
BOOST_DESCRIBE_STRUCT(Drawable, (), (layer, order))

}  // namespace engine
