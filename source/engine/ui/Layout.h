#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Sets the positions or sizes of rectangles, once per frame before drawing. When a layout is disabled, the rectangles
// stay where they are.
class Layout : public Component {
public:
    // Updates all layouts now, for code that needs a position in the current frame.
    static void UpdateAll();

    // Returns true if anything has changed.
    virtual bool Arrange() = 0;
    void Enabled() override;
    void Disabled() override;
};

// The space inside the edges of a rectangle: "10" for all sides, or four numbers for left, bottom, right and top.
struct Padding {
    float left = 0, bottom = 0, right = 0, top = 0;
    Vec2 Size() const { return {left + right, bottom + top}; }
};
void ReadText(std::string_view text, Padding& value);

// Arranges the visible children of its object in their order. Children are only moved if the result has changed, so you
// can animate them in between.
class LayoutGroup : public Layout {
public:
    Padding padding;
    // Where the children are if there is space left. 0 is left or bottom, 1 is right or top.
    Vec2 align{0.5f, 1};

    // The size of all children together, with the padding.
    virtual Vec2 ContentSize() const = 0;
    bool Arrange() override;
    void Disabled() override;

protected:
    struct Place {
        WeakRef<SceneObject> child;
        Rect rect;  // in the object's rectangle, from its lower left corner
        bool operator==(const Place&) const = default;
    };
    virtual std::vector<Place> Places(Vec2 available) const = 0;
    std::vector<SceneObject*> Shown() const;

private:
    std::vector<Place> placed;
};

class LineLayout : public LayoutGroup {
public:
    float spacing = 0;
    // Makes all children as wide as the column, or as high as the row.
    bool stretch = false;
    Vec2 ContentSize() const override;

protected:
    explicit LineLayout(bool isRow) : isRow(isRow) {}
    std::vector<Place> Places(Vec2 available) const override;

private:
    // Swaps x and y in columns, so that x is always the direction of the line.
    Vec2 Turned(Vec2 size) const { return isRow ? size : Vec2{size.y, size.x}; }
    const bool isRow;
};
BOOST_DESCRIBE_STRUCT(LineLayout, (Component), (padding, align, spacing, stretch))

class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(false) {}
};
BOOST_DESCRIBE_STRUCT(VerticalLayout, (LineLayout), ())

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(true) {}
};
BOOST_DESCRIBE_STRUCT(HorizontalLayout, (LineLayout), ())

// Arranges children in rows of equal cells, from the upper left.
class GridLayout : public LayoutGroup {
public:
    Vec2 cell{100, 100};
    Vec2 spacing;
    // If 0, as many as fit into the width.
    int columns = 0;
    Vec2 ContentSize() const override;

protected:
    std::vector<Place> Places(Vec2 available) const override;

private:
    int ColumnsIn(float width) const;
};
BOOST_DESCRIBE_STRUCT(GridLayout, (Component), (padding, align, cell, spacing, columns))

// Resizes its object so that its layout group or text just fits.
class SizeFitter : public Layout {
public:
    bool width = false;
    bool height = true;
    bool Arrange() override;
};
BOOST_DESCRIBE_STRUCT(SizeFitter, (Component), (width, height))

// Makes its object as large as fits into the parent. Its width is always `ratio` times its height.
class AspectRatio : public Layout {
public:
    float ratio = 1;
    bool Arrange() override;
};
BOOST_DESCRIBE_STRUCT(AspectRatio, (Component), (ratio))

}  // namespace engine
