#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// A text in one language, which is named as on the device: "English".
struct LangStringList {
    std::string Language;
    std::string Text;
};
BOOST_DESCRIBE_STRUCT(LangStringList, (), (Language, Text))

struct UpdateData {
    int ForceAppVersionCode = 0;  // older builds must update
    std::string AppVersion;
    int AppVersionCode = 0;  // older builds are offered the update
    std::vector<LangStringList> ReleaseNotes;
};
BOOST_DESCRIBE_STRUCT(UpdateData, (), (ForceAppVersionCode, AppVersion, AppVersionCode, ReleaseNotes))

struct AppUpdateData {
    UpdateData AndroidConfig;
    UpdateData iOSConfig;
};
BOOST_DESCRIBE_STRUCT(AppUpdateData, (), (AndroidConfig, iOSConfig))

struct AppAnnouncementData {
    bool ShowPopup = false;
    bool ShowOldUserOnly = false;
    std::string Version;  // players see the popup once per version
    std::vector<LangStringList> Titles;
    std::vector<LangStringList> Messages;
    std::string ImageURL;
    GenericRewardData Rewards;
};
BOOST_DESCRIBE_STRUCT(AppAnnouncementData, (),
                      (ShowPopup, ShowOldUserOnly, Version, Titles, Messages, ImageURL, Rewards))

}  // namespace brisklane
