#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A long list in which only the visible rows exist. Rows are reused while the player scrolls. Add it to the object of
// the scroll view.
class RecyclingList : public Component {
public:
    float spacing = 0;
    using Fill = std::function<void(SceneObject& row, int index)>;

    using Make = std::function<WeakRef<SceneObject>(SceneObject* parent)>;

    // Creates the visible rows before returning.
    void Begin(const Template& row, int count, Fill fill, int firstRow = 0);
    void Begin(Make makeRow, int count, Fill fill, int firstRow = 0);
    // Call this when the data has changed. Fills the visible rows again, and keeps the scroll position.
    void SetCount(int count);
    void ScrollTo(int row);
    int Count() const { return count; }

    void LateUpdate() override;

private:
    struct Row {
        WeakRef<SceneObject> object;
        int index = -1;  // position in the data
    };
    SceneObject* Content() const;
    void AddRow();
    void Show();

    Make makeRow;
    Fill fill;
    int count = 0;
    Vec2 rowSize;
    std::vector<Row> rows;
};
BOOST_DESCRIBE_STRUCT(RecyclingList, (Component), (spacing))

}  // namespace engine
