#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/core/Singleton.h"
#include "game/profile/Saved.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

// The areas in the order in which they are played, and the one that the player is decorating. Loading the documents
// creates all `AreaInfo` objects again, so keep an area's name instead of a pointer.
class AreaManager : public engine::Singleton<AreaManager> {
public:
    void LoadConfig(const TaskData& data);

    // May equal the number of areas when the last one is complete.
    int CurrentAreaIndex() const { return currentAreaIndex; }
    void SetCurrentAreaIndex(int index);
    // Stays the last area when all areas are complete. `nullptr` if there are no areas.
    engine::WeakRef<AreaInfo> CurrentArea();
    // Like `CurrentAreaIndex`, but always a valid index of `AreaList`.
    int CurrentPlace() const;
    engine::WeakRef<AreaInfo> NextArea();
    engine::WeakRef<AreaInfo> FindArea(std::string_view areaName);

    void ChangeArea();
    // Moves to any area and starts it from the beginning. Moving forward completes the old area; moving back resets it.
    void ChangeArea(int index);

    std::deque<AreaInfo>& AreaList() { return areaList; }
    const std::map<std::string, std::string>& AdditionalConfig() const { return additionalConfig; }

private:
    std::deque<AreaInfo> areaList;
    std::map<std::string, std::string> additionalConfig;
    Saved<int> currentAreaIndex{"CurrentAreaIndex"};
};

}  // namespace brisklane
