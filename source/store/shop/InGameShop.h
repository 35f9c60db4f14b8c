#pragma once

#include "game/popups/BasePopup.h"

namespace brisklane {

// The shop over a running level, for a player who has too few coins there. What is open below waits.
class InGameShop : public BasePopup {
public:
    static void Open();
};
BOOST_DESCRIBE_STRUCT(InGameShop, (BasePopup), ())

}  // namespace brisklane
