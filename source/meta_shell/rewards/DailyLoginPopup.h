#pragma once

#include "engine/core/Clock.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

class DailyLoginDay : public Component {
public:
    // `isChest` marks a large gift.
    void Show(int day, int currentDay, bool isChest);

    WeakRef<SceneObject> highlight, gift, tick;
    WeakRef<TextBrisklane> label;
};
BOOST_DESCRIBE_STRUCT(DailyLoginDay, (Component), (highlight, gift, tick, label))

// A calendar with seven daily gifts. Claiming a gift opens the day's chest.
class DailyLoginPopup : public BasePopup {
public:
    // True until the player has claimed today's gift. Days begin and end by the device's calendar.
    static bool IsDue();
    static void Open(PopupOptions options = {});

    void InitData() override;
    void OnClaim();

    std::vector<WeakRef<DailyLoginDay>> days;

private:
    void UpdateUI();

    int currentDay = 1;
    UtcTime timestamp;
    GenericRewardData reward;
};
BOOST_DESCRIBE_STRUCT(DailyLoginPopup, (BasePopup), (days, OnClaim))

}  // namespace brisklane
