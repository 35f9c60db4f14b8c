#pragma once

#include <functional>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A long column in which only the rows that can be seen exist; they are filled anew as the player scrolls. Stands on
// the object of its scroll view.
class RecyclingList : public Component {
public:
    float spacing = 0;
    // Shows a row of the data on one of the objects.
    using Fill = std::function<void(SceneObject& row, int index)>;

    using Make = std::function<WeakRef<SceneObject>(SceneObject* parent)>;

    // The visible rows exist when this returns.
    void Begin(const Template& row, int count, Fill fill, int firstRow = 0);
    void Begin(Make makeRow, int count, Fill fill, int firstRow = 0);
    // New data: the visible rows are filled again, and the list stays where it was scrolled to.
    void SetCount(int count);
    void ScrollTo(int row);
    int Count() const { return count; }

    void LateUpdate() override;

private:
    struct Row {
        WeakRef<SceneObject> object;
        int index = -1;  // of the data that it shows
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
