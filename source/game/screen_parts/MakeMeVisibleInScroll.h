#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

class MakeMeVisibleInScroll : public Component {
public:
    void SnapMe();  // animated
    void SnapMeImmidate();

    // Scrolls the object to the top of the list. If false, scrolls it to the middle.
    bool onTop = false;

private:
    float Target(const ScrollView& list) const;
    Routine Scroll();
};
BOOST_DESCRIBE_STRUCT(MakeMeVisibleInScroll, (Component), (onTop, SnapMe, SnapMeImmidate))

}  // namespace brisklane
