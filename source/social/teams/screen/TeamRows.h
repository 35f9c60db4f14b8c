#pragma once

#include <vector>

#include "engine/ui/RecyclingList.h"

namespace brisklane {

// Shows records one below the other, each on a row with a `Panel`. A new list begins at its top.
template <class Panel, class Record>
void ShowRows(engine::RecyclingList& list, const engine::Template& row, std::vector<Record> records) {
    const int count = static_cast<int>(records.size());
    list.Begin(row, count, [records = std::move(records)](engine::SceneObject& object, int index) {
        object.Get<Panel>()->FillDetail(records[static_cast<std::size_t>(index)]);
    });
}

}  // namespace brisklane
