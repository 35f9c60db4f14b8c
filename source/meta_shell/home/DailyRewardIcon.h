#pragma once

#include "meta_shell/HomeFeatures.h"

namespace brisklane {

// Leads to the daily gift as long as today's waits.
class DailyRewardIcon : public HomeIcon {
public:
    void OnDailyRewardClicked();

    void Wake() override;

private:
    void UpdateDailyRewardIcon();
};
BOOST_DESCRIBE_STRUCT(DailyRewardIcon, (HomeIcon), (OnDailyRewardClicked))

}  // namespace brisklane
