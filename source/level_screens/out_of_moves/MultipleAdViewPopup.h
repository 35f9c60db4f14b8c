#pragma once

#include <string>

#include "game/popups/BasePopup.h"

namespace brisklane {

// Plays several ads in a row over the level, and counts how many were watched. The popup itself is invisible.
class MultipleAdViewPopup : public BasePopup {
public:
    // Receives the number of ads that count as watched. It isn't called if the first ad isn't ready.
    using Reward = std::function<void(int watched)>;
    static void Open(int adsToWatch, Reward onReward);

    void OnOpen(Completion cb, PopupData data) override;
    void OnClose(Completion cb) override;

private:
    struct Request {
        int adsToWatch = 0;
        Reward onReward;
    };
    std::string Placement() const;
    void WatchAd();
    void AdEnded(bool watched, bool failed);
    void CheckForAds();
    void GiveReward();
    void End();

    Request request;
    int adsCompleted = 0;
};
BOOST_DESCRIBE_STRUCT(MultipleAdViewPopup, (BasePopup), ())

}  // namespace brisklane
