#pragma once

#include <string>

#include "game/popups/BasePopup.h"

namespace brisklane {

// Plays adverts one after the other over the level, and counts those that were watched. It shows nothing itself.
class MultipleAdViewPopup : public BasePopup {
public:
    // Hears how many count as watched; nothing when not even the first one was ready.
    using Reward = std::function<void(int watched)>;
    static void Open(int adsToWatch, Reward onReward);

    void OnOpen(Completion cb, PopupData data) override;
    void OnClose(Completion cb) override;

private:
    struct Order {
        int adsToWatch = 0;
        Reward onReward;
    };
    std::string Placement() const;
    void WatchAd();
    void AdEnded(bool watched, bool failed);
    void CheckForAds();
    void GiveReward();
    void End();

    Order order;
    int adsCompleted = 0;
};
BOOST_DESCRIBE_STRUCT(MultipleAdViewPopup, (BasePopup), ())

}  // namespace brisklane
