#pragma once

#include <vector>

#include "engine/ui/RecyclingList.h"

namespace brisklane {

// Shows each record on a row of its own. `row` must contain a `Panel`. The list starts at the top.
template <class Panel, class Record>
void ShowRows(engine::RecyclingList& list, const engine::Template& row, std::vector<Record> records) {
    const int count = static_cast<int>(records.size());
    list.Begin(row, count, [records = std::move(records)](engine::SceneObject& object, int index) {
        object.Need<Panel>().FillDetail(records[static_cast<std::size_t>(index)]);
    });
}

}  // namespace brisklane
