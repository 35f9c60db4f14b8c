#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

// For a button that only opens a popup:
//
//     <PopupDoor popup="CREDITS_POPUP"/><Button press="Open"/>
class PopupDoor : public engine::Component {
public:
    std::string popup;
    // Over a popup that is open, instead of after it.
    bool onTop = true;

    void Open();
};
BOOST_DESCRIBE_STRUCT(PopupDoor, (engine::Component), (popup, onTop, Open))

}  // namespace brisklane
