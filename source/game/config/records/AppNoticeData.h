#pragma once

#include <boost/describe/class.hpp>
#include <string>
#include <vector>

#include "game/rewards/GenericRewardData.h"

namespace brisklane {

// A text in the language that the device calls by this name ("English", ...).
struct LangStringList {
    std::string Language;
    std::string Text;
};
BOOST_DESCRIBE_STRUCT(LangStringList, (), (Language, Text))

struct UpdateData {
    int ForceAppVersionCode = 0;  // builds below must update
    std::string AppVersion;
    int AppVersionCode = 0;  // builds below are told of the update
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
    std::string Version;  // the notice is shown once for each
    std::vector<LangStringList> Titles;
    std::vector<LangStringList> Messages;
    std::string ImageURL;
    GenericRewardData Rewards;
};
BOOST_DESCRIBE_STRUCT(AppAnnouncementData, (),
                      (ShowPopup, ShowOldUserOnly, Version, Titles, Messages, ImageURL, Rewards))

}  // namespace brisklane
