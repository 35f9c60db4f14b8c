/*
 * Shows one icon for each area and leads from a chosen icon to the home screen or to a visit. The
 * icons exist only while the map is enabled.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneSingleton.h"
#include "meta_shell/BaseScreen.h"

namespace brisklane {

class AreaIcon;

class MapScreen : public SceneInstance<MapScreen, Duplicate::DestroyOldObject, BaseScreen> {
public:
    bool IsOpen() const { return IsActive(); }
    void OnScreenSelected() override {}
    void OnScreenLeft() override;
    void OnAreaItemDelegate(const std::string& areaName);
    void UpdateMapThumbnails();

    WeakRef<ScrollView> scrollRect;
    Template areaIcon;

    void Enabled() override;
    void Disabled() override;
    // For developers: pressing Space logs the scroll position.
    void Update() override;

private:
    void Initialize() override {}
    Routine SlideIn();

    // Filled from the last area to the first. The references are weak, because the icons' objects
    // belong to the scroll view's content.
    std::vector<WeakRef<AreaIcon>> areaIconList;
};
BOOST_DESCRIBE_STRUCT(MapScreen, (BaseScreen), (scrollRect, areaIcon))

}  // namespace brisklane
