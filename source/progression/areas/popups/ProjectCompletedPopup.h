/*
 * The popup for a finished project, with a single button that leads on to whatever the caller has
 * planned.
 */
#pragma once

#include "game/popups/BasePopup.h"
#include "progression/areas/AreaPreview.h"

namespace brisklane {

class TextBrisklane;

class ProjectCompletedPopup : public BasePopup {
public:
    // `then` may be empty, in which case the tap only closes the popup.
    static void Open(std::function<void()> then);

    void InitData() override;
    void OnTapToOpen();

    WeakRef<AreaPreview> picture;
    WeakRef<Label> areaName;
    WeakRef<TextBrisklane> buttonText;
};
BOOST_DESCRIBE_STRUCT(ProjectCompletedPopup, (BasePopup), (picture, areaName, buttonText, OnTapToOpen))

}  // namespace brisklane
