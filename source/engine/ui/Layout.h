#pragma once

#include <boost/describe/enum.hpp>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/WeakRef.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Decides places or sizes of rectangles, once a frame before drawing. Switched off, what it placed stays where it is.
class Layout : public Component {
public:
    // Lays everything out now, for those who need a place in the running frame.
    static void UpdateAll();

    // Whether it changed anything.
    virtual bool Arrange() = 0;
    void Enabled() override;
    void Disabled() override;
};

// The space inside an edge: "10" for all sides, or left, bottom, right and top.
struct Padding {
    float left = 0, bottom = 0, right = 0, top = 0;
    Vec2 Size() const { return {left + right, bottom + top}; }
};
void ReadText(std::string_view text, Padding& value);

// Places the visible children of its object in their order. It moves them only when the outcome changes, so they may
// be animated meanwhile.
class LayoutGroup : public Layout {
public:
    Padding padding;
    // Where the children stand when there is room left: 0 is left or bottom, 1 right or top.
    Vec2 align{0.5f, 1};

    // What the children and the padding take up.
    virtual Vec2 ContentSize() const = 0;
    bool Arrange() override;
    void Disabled() override;

protected:
    struct Place {
        WeakRef<SceneObject> child;
        Rect rect;  // in the object's rectangle, from its lower left corner
        bool operator==(const Place&) const = default;
    };
    virtual std::vector<Place> Places(Vec2 room) const = 0;
    std::vector<SceneObject*> Shown() const;

private:
    std::vector<Place> placed;
};

// Children one after the other.
class LineLayout : public LayoutGroup {
public:
    float spacing = 0;
    // Makes all as wide as the column, or as high as the row.
    bool stretch = false;
    Vec2 ContentSize() const override;

protected:
    explicit LineLayout(bool isRow) : isRow(isRow) {}
    std::vector<Place> Places(Vec2 room) const override;

private:
    // x along the line, y across it; and back.
    Vec2 Turned(Vec2 size) const { return isRow ? size : Vec2{size.y, size.x}; }
    const bool isRow;
};
BOOST_DESCRIBE_STRUCT(LineLayout, (Component), (padding, align, spacing, stretch))

// From the top.
class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(false) {}
};
BOOST_DESCRIBE_STRUCT(VerticalLayout, (LineLayout), ())

// From the left.
class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(true) {}
};
BOOST_DESCRIBE_STRUCT(HorizontalLayout, (LineLayout), ())

// Children in rows of equal cells, from the upper left.
class GridLayout : public LayoutGroup {
public:
    Vec2 cell{100, 100};
    Vec2 spacing;
    // 0: as many as fit the width.
    int columns = 0;
    Vec2 ContentSize() const override;

protected:
    std::vector<Place> Places(Vec2 room) const override;

private:
    int ColumnsIn(float width) const;
};
BOOST_DESCRIBE_STRUCT(GridLayout, (Component), (padding, align, cell, spacing, columns))

// Makes its object as large as the layout group or the text on it.
class SizeFitter : public Layout {
public:
    bool width = false;
    bool height = true;
    bool Arrange() override;
};
BOOST_DESCRIBE_STRUCT(SizeFitter, (Component), (width, height))

enum class AspectMode { HeightFollows, WidthFollows, InsideParent, AroundParent };
BOOST_DESCRIBE_ENUM(AspectMode, HeightFollows, WidthFollows, InsideParent, AroundParent)

// Keeps its object's width at `ratio` times its height.
class AspectRatio : public Layout {
public:
    float ratio = 1;
    AspectMode mode = AspectMode::InsideParent;
    bool Arrange() override;
};
BOOST_DESCRIBE_STRUCT(AspectRatio, (Component), (ratio, mode))

}  // namespace engine
