#pragma once

#include "game/popups/BasePopup.h"
#include "progression/areas/AreaPreview.h"

namespace brisklane {

class ProjectCompletedPopup : public BasePopup {
public:
    static void Open(std::function<void()> then);

    void InitData() override;
    void OnTapToOpen();

    WeakRef<AreaPreview> picture;
    WeakRef<Label> areaName;
};
BOOST_DESCRIBE_STRUCT(ProjectCompletedPopup, (BasePopup), (picture, areaName, OnTapToOpen))

}  // namespace brisklane
