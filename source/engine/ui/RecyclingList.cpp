/*
 * Shows a long list with a few row objects that change places as the content scrolls. Begin makes
 * one row to learn its size, SetCount gives the content its full height, and Show, also called in
 * each LateUpdate, makes rows until the view is covered and fills those whose index has changed.
 */
#include "engine/ui/RecyclingList.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Describe.h"
#include "engine/ui/ScrollView.h"

namespace engine {

DESCRIBE_COMPONENT(RecyclingList);

SceneObject* RecyclingList::Content() const {
    const auto* view = Object().Get<ScrollView>();
    return view ? view->content.Get() : nullptr;
}

void RecyclingList::Begin(const Template& row, int newCount, Fill newFill, int firstRow) {
    Begin([row](SceneObject* parent) { return row.Create(parent); }, newCount, std::move(newFill), firstRow);
}

void RecyclingList::Begin(Make newMake, int newCount, Fill newFill, int firstRow) {
    for (const Row& row : rows)
        if (row.object) row.object->Destroy();
    rows.clear();
    makeRow = std::move(newMake);
    fill = std::move(newFill);
    SceneObject* content = Content();
    if (!content) throw InvalidOperationException(Object().Path() + " needs a scroll view with a content");
    // Attach the content to the top, so that it grows downwards.
    AnchoredRect place = content->GetRect();
    place.anchorMin.y = place.anchorMax.y = place.pivot.y = 1;
    content->SetRect(place);
    AddRow();
    if (rows.empty()) return;
    rowSize = rows.front().object->LocalRect().size;
    SetCount(newCount);
    ScrollTo(firstRow);
}

void RecyclingList::AddRow() {
    const WeakRef<SceneObject> made = makeRow(Content());
    if (!made) return;  // the reason has been logged
    rows.push_back({made});
}

void RecyclingList::SetCount(int newCount) {
    count = std::max(0, newCount);
    // No index matches -1, so Show fills the rows again.
    for (Row& row : rows) row.index = -1;
    SceneObject* content = Content();
    if (!content) return;
    AnchoredRect place = content->GetRect();
    // The last row has no gap after it: 10 rows of 50 with spacing 5 give 545.
    place.size.y = std::max(0.0f, static_cast<float>(count) * (rowSize.y + spacing) - spacing);
    content->SetRect(place);
    Show();
}

void RecyclingList::ScrollTo(int row) {
    SceneObject* content = Content();
    if (!content) return;
    const float end = std::max(0.0f, content->LocalRect().size.y - Object().LocalRect().size.y);
    content->SetAnchoredPosition(
        {content->GetRect().at.x, std::clamp(static_cast<float>(row) * (rowSize.y + spacing), 0.0f, end)});
    Show();
}

void RecyclingList::LateUpdate() { Show(); }

void RecyclingList::Show() {
    const SceneObject* content = Content();
    const float pitch = rowSize.y + spacing;
    if (!content || !fill || pitch <= 0) return;

    const float view = Object().LocalRect().size.y;
    // One row more than fits, because the first and last may be cut off: a view of 400 with a
    // pitch of 60 needs 7 + 1 = 8. At least one row is wanted, even for an empty list.
    const std::size_t wanted =
        static_cast<std::size_t>(std::clamp(static_cast<int>(std::ceil(view / pitch)) + 1, 1, std::max(1, count)));
    if (rows.size() < wanted) {
        while (rows.size() < wanted) {
            const std::size_t before = rows.size();
            AddRow();
            // No row could be made. Without this, the loop would never end.
            if (rows.size() == before) return;
        }
        // The slot of an index depends on the number of rows, so all are assigned anew.
        for (Row& row : rows) row.index = -1;
    }
    const int slots = static_cast<int>(rows.size());
    const int first = std::clamp(static_cast<int>(content->GetRect().at.y / pitch), 0, std::max(0, count - slots));
    // Don't fill rows again that stay visible.
    for (int index = first; index < first + slots; ++index) {
        // An index keeps its slot while it is visible: with 8 slots, scrolling from row 3 to 4
        // refills only slot 3, now with index 11.
        Row& row = rows[static_cast<std::size_t>(index % slots)];
        if (!row.object || row.index == index) continue;
        row.index = index;
        row.object->SetActive(index < count);
        if (index >= count) continue;
        row.object->SetRect({{0.5f, 1}, {0.5f, 1}, {0.5f, 1}, {0, -static_cast<float>(index) * pitch}, rowSize});
        fill(*row.object, index);
    }
}

}  // namespace engine
