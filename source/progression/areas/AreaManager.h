#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/core/Singleton.h"
#include "game/profile/Saved.h"
#include "progression/areas/AreaInfo.h"

namespace brisklane {

// The areas in the order in which they are played, and which of them the player is decorating. Each reading of the
// documents makes them anew: who waits keeps an area's name.
class AreaManager : public engine::Singleton<AreaManager> {
public:
    void LoadConfig(const TaskData& data);

    // May be the number of areas, once the last one is finished.
    int CurrentAreaIndex() const { return currentAreaIndex; }
    void SetCurrentAreaIndex(int index);
    // Once all areas are finished, still the last one. None without areas.
    engine::WeakRef<AreaInfo> CurrentArea();
    // Its place in the list.
    int CurrentPlace() const;
    engine::WeakRef<AreaInfo> NextArea();
    engine::WeakRef<AreaInfo> FindArea(std::string_view areaName);

    // Goes on to the next area.
    void ChangeArea();
    // Goes to any area, which begins anew; the one before is completed on the way forward and cleared on the way back.
    void ChangeArea(int index);

    std::deque<AreaInfo>& AreaList() { return areaList; }
    const std::map<std::string, std::string>& AdditionalConfig() const { return additionalConfig; }

private:
    std::deque<AreaInfo> areaList;
    std::map<std::string, std::string> additionalConfig;
    Saved<int> currentAreaIndex{"CurrentAreaIndex"};
};

}  // namespace brisklane
