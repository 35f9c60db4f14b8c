#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/GamePopups.h"

namespace brisklane {

struct PopupConfigData {
    eGamePopups Popup = eGamePopups::NONE;
    bool ABTest = false;  // the popup shows its variant in place of the advert panel
};
BOOST_DESCRIBE_STRUCT(PopupConfigData, (), (Popup, ABTest))

struct UIConfigData {
    std::vector<PopupConfigData> PopupConfigDataList;
};
BOOST_DESCRIBE_STRUCT(UIConfigData, (), (PopupConfigDataList))

}  // namespace brisklane
