#pragma once

#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Brings its object into sight in the scrolling list around it.
class MakeMeVisibleInScroll : public Component {
public:
    void SnapMe();  // smoothly
    void SnapMeImmidate();

    // To the top of the list, else to its middle.
    bool onTop = false;

private:
    // How far the list's content has to be scrolled.
    float Target(const ScrollView& list) const;
    Routine Scroll();
};
BOOST_DESCRIBE_STRUCT(MakeMeVisibleInScroll, (Component), (onTop, SnapMe, SnapMeImmidate))

}  // namespace brisklane
