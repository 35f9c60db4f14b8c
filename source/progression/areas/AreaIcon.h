#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

class AreaInfo;
enum class AreaState { Locked, Current, Completed };

class AreaIcon : public Component {
public:
    void Show(const AreaInfo& area, AreaState state);
    void OnTapped();

    // Only one is active. Each contains a label "AreaName" and a "Picture".
    WeakRef<SceneObject> locked, current, completed;
    WeakRef<Slider> progress;
    WeakRef<Label> progressText;

private:
    std::string areaName;
};
BOOST_DESCRIBE_STRUCT(AreaIcon, (Component), (locked, current, completed, progress, progressText, OnTapped))

}  // namespace brisklane
