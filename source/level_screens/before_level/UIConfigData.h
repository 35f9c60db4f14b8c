#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "game/GamePopups.h"
#include "game/config/OwnDocument.h"

namespace brisklane {

struct PopupConfigData {
    eGamePopups Popup = eGamePopups::NONE;
    bool ABTest = false;  // shows another layout in place of the ad panel
};
BOOST_DESCRIBE_STRUCT(PopupConfigData, (), (Popup, ABTest))

struct UIConfigData {
    std::vector<PopupConfigData> PopupConfigDataList;
};
BOOST_DESCRIBE_STRUCT(UIConfigData, (), (PopupConfigDataList))

extern OwnDocument<UIConfigData> uiConfigDataConfig;

}  // namespace brisklane
