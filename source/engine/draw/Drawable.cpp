/*
 * Defines the order in which visible objects cover each other. A layer's index is its position in
 * `layers`, and IsBehind compares layer, order, depth and age in turn, where the first difference
 * decides. BeginGroup gives the same four values to the painter. Enabled and Disabled add the
 * object to Display and remove it.
 */
#include "engine/draw/Drawable.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "engine/core/Log.h"
#include "engine/draw/Display.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"

namespace engine {

constexpr std::array<std::string_view, 4> layers{"Default", "IngameItems", "IngameVFX", "UI"};

SortingLayer::SortingLayer(std::string_view name) {
    const auto found = std::ranges::find(layers, name);
    if (found != layers.end())
        index = static_cast<int>(found - layers.begin());
    else if (!name.empty())
        LogWarning("There is no sorting layer \"{}\".", name);
}

std::string_view SortingLayer::Name() const { return layers[static_cast<std::size_t>(index)]; }

void ReadText(std::string_view text, SortingLayer& value) {
    // Stricter than the constructor: an unknown name in a text throws and leaves `value`
    // unchanged, instead of falling back to the first layer.
    if (std::ranges::find(layers, text) == layers.end())
        throw FormatException("no sorting layer \"" + std::string(text) + "\"");
    value = SortingLayer(text);
}

Drawable::Drawable() {
    // Each drawable gets its own number, so two of them never tie, and the newer one is in front
    // if all else is equal.
    static std::uint32_t made = 0;
    age = ++made;
}

void Drawable::Enabled() { Display::Add(*this); }
void Drawable::Disabled() { Display::Remove(*this); }

bool Drawable::IsBehind(const Drawable& other) const {
    const auto place = [](const Drawable& one) {
        // The depth is negated because a greater depth is further back: of the depths 5 and 2, -5
        // sorts before -2, so the object at 5 is behind.
        return std::tuple(one.layer.Index(), one.order, -one.Object().WorldDepth(), one.age);
    };
    return place(*this) < place(other);
}

void Drawable::BeginGroup(Painter& painter) const {
    painter.BeginGroup({layer.Index(), order, Object().WorldDepth(), age});
}

}  // namespace engine
