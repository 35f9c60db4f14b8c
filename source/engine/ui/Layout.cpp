/*
 * Arranges children in lines and grids, and fits objects to their content or parent. Enabled
 * layouts are kept in one list, and UpdateAll calls Arrange on each, from the innermost object
 * outwards, until a round changes nothing or four rounds are over. A group computes its content
 * size first, then the places from the space left over, and applies them only if they differ from
 * the last ones. SizeFitter uses the same content size to resize the object.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/draw/Label.h"
#include "engine/scene/Describe.h"
#include "engine/scene/World.h"

namespace engine {

DESCRIBE_COMPONENT(VerticalLayout);
DESCRIBE_COMPONENT(HorizontalLayout);
DESCRIBE_COMPONENT(GridLayout);
DESCRIBE_COMPONENT(SizeFitter);
DESCRIBE_COMPONENT(AspectRatio);

namespace {

std::vector<Layout*> layouts;

const bool laysOut = (World::OnFrameStep(FrameStep::Layout, Layout::UpdateAll), true);

int LevelOf(const SceneObject& object) {
    int level = 0;
    for (const SceneObject* at = object.Parent(); at; at = at->Parent()) ++level;
    return level;
}

// Returns false if the rectangle already has this size.
bool Resize(SceneObject& object, Vec2 size) {
    const Vec2 now = object.LocalRect().size;
    // The tolerance keeps rounding errors from counting as a change in each round.
    if (Distance(now, size) < 0.01f) return false;
    AnchoredRect place = object.GetRect();
    place.size += size - now;
    object.SetRect(place);
    return true;
}

}  // namespace

void Layout::Enabled() { layouts.push_back(this); }
void Layout::Disabled() { std::erase(layouts, this); }

void Layout::UpdateAll() {
    if (layouts.empty()) return;
    std::vector<std::pair<int, Layout*>> fromInside;
    // The depth is negated so that the deepest come first: -3 sorts before -1. Equal depths keep
    // the order in which they were enabled.
    for (Layout* layout : layouts) fromInside.emplace_back(-LevelOf(layout->Object()), layout);
    std::ranges::stable_sort(fromInside, {}, &std::pair<int, Layout*>::first);
    // Some sizes depend on the children and others on the parent, so it may take several rounds until all are right.
    for (int round = 0; round < 4; ++round) {
        bool changed = false;
        for (const auto& [level, layout] : fromInside) changed |= layout->Arrange();
        if (!changed) return;
    }
}

void ReadText(std::string_view text, Padding& value) {
    const std::vector<float> numbers = ReadNumbers(text);
    if (numbers.size() == 1)
        value = {numbers[0], numbers[0], numbers[0], numbers[0]};
    else if (numbers.size() == 4)
        value = {numbers[0], numbers[1], numbers[2], numbers[3]};
    else
        throw FormatException("expected one number, or four: left, bottom, right, top");
}

// --- groups

std::vector<SceneObject*> LayoutGroup::Shown() const {
    std::vector<SceneObject*> shown;
    for (const auto& child : Object().Children())
        if (child->IsActiveSelf() && child->HasRect()) shown.push_back(child.get());
    return shown;
}

bool LayoutGroup::Arrange() {
    std::vector<Place> places = Places(Object().LocalRect().size);
    if (places == placed) return false;
    for (const Place& place : places) {
        const Vec2 pivot = place.child->GetRect().pivot;
        // Anchored to the lower left corner, the position is that of the pivot: a rectangle of 100
        // by 40 at (10, 20) with a central pivot goes to (60, 40).
        place.child->SetRect({{}, {}, pivot, place.rect.position + pivot * place.rect.size, place.rect.size});
    }
    placed = std::move(places);
    return true;
}

void LayoutGroup::Disabled() {
    Layout::Disabled();
    // Forgets the last result, so that the children are placed again when the group is enabled,
    // even if nothing has changed.
    placed.clear();
}

Vec2 LineLayout::ContentSize() const {
    // Starts one gap short, because each child adds one: three of width 50 with spacing 10 give
    // 170. Without children, the clamp below removes the negative start.
    Vec2 size{-spacing, 0};
    for (const SceneObject* child : Shown()) {
        const Vec2 its = Turned(child->LocalRect().size);
        size = {size.x + its.x + spacing, std::max(size.y, its.y)};
    }
    return Turned({std::max(0.0f, size.x), size.y}) + padding.Size();
}

std::vector<LayoutGroup::Place> LineLayout::Places(Vec2 available) const {
    const Vec2 left = available - ContentSize();
    const float across = Turned(available - padding.Size()).y;
    // The distance from the left edge in a row, or from the top in a column. As y points up,
    // align.y is reversed: 1 leaves no space above.
    float next = isRow ? padding.left + left.x * align.x : padding.top + left.y * (1 - align.y);
    std::vector<Place> places;
    for (SceneObject* child : Shown()) {
        Vec2 size = Turned(child->LocalRect().size);
        if (stretch) size.y = across;
        const float aside = (across - size.y) * Turned(align).y;
        const Vec2 at =
            isRow ? Vec2{next, padding.bottom + aside} : Vec2{padding.left + aside, available.y - next - size.x};
        places.push_back({child, {at, Turned(size)}});
        next += size.x + spacing;
    }
    return places;
}

int GridLayout::ColumnsIn(float width) const {
    if (columns > 0) return columns;
    // A row of n cells has only n - 1 gaps, so one gap is added to the width: 320 with cells of
    // 100 and spacing 10 gives 330 / 110 = 3. The 0.01 absorbs rounding errors.
    const float pitch = cell.x + spacing.x;
    return pitch > 0 ? std::max(1, static_cast<int>((width - padding.Size().x + spacing.x + 0.01f) / pitch)) : 1;
}

Vec2 GridLayout::ContentSize() const {
    const int count = static_cast<int>(Shown().size());
    if (count == 0) return padding.Size();
    const int across = std::min(count, ColumnsIn(Object().LocalRect().size.x));
    // Rounds the rows up: 7 children in 3 columns give (7 + 2) / 3 = 3.
    const Vec2 cells{static_cast<float>(across), static_cast<float>((count + across - 1) / across)};
    return cells * (cell + spacing) - spacing + padding.Size();
}

std::vector<LayoutGroup::Place> GridLayout::Places(Vec2 available) const {
    const int across = ColumnsIn(available.x);
    const Vec2 left = available - ContentSize();
    const Vec2 start{padding.left + left.x * align.x, available.y - padding.top - left.y * (1 - align.y)};
    std::vector<Place> places;
    int index = 0;
    for (SceneObject* child : Shown()) {
        const Vec2 step{static_cast<float>(index % across), static_cast<float>(index / across)};
        const Vec2 pitch = cell + spacing;
        places.push_back({child, {{start.x + step.x * pitch.x, start.y - step.y * pitch.y - cell.y}, cell}});
        ++index;
    }
    return places;
}

// --- sizes

bool SizeFitter::Arrange() {
    SceneObject& object = Object();
    if (!object.HasRect()) return false;
    Vec2 wanted = object.LocalRect().size;
    Vec2 content;
    if (const auto* group = object.Get<LayoutGroup>())
        content = group->ContentSize();
    else if (auto* label = object.Get<Label>())
        content = label->TextSize();
    else
        return false;
    if (width) wanted.x = content.x;
    if (height) wanted.y = content.y;
    return Resize(object, wanted);
}

bool AspectRatio::Arrange() {
    SceneObject& object = Object();
    if (!object.HasRect() || !object.Parent() || ratio <= 0) return false;
    const Vec2 around = object.Parent()->LocalRect().size;
    // If the parent is too wide for the ratio, its height decides: 300 by 100 with ratio 2 gives
    // 200 by 100.
    const bool isWider = around.x > around.y * ratio;
    return Resize(object, isWider ? Vec2{around.y * ratio, around.y} : Vec2{around.x, around.x / ratio});
}

}  // namespace engine
