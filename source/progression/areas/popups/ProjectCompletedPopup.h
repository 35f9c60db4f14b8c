#pragma once

#include "game/popups/BasePopup.h"
#include "progression/areas/AreaPicture.h"

namespace brisklane {

class ProjectCompletedPopup : public BasePopup {
public:
    static void Open(std::function<void()> then);

    void InitData() override;
    void OnTapToOpen();

    WeakRef<AreaPicture> picture;
    WeakRef<Label> areaName;
};
BOOST_DESCRIBE_STRUCT(ProjectCompletedPopup, (BasePopup), (picture, areaName, OnTapToOpen))

}  // namespace brisklane
