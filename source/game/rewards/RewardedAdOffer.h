#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Offers a reward for watching an ad. The button is visible while an ad is available. If the ad can't be played, the
// player sees a message and can try again:
//
//     RewardedAdOffer life{*this};
//     life.Make({.placement = AdPlacement::LivesRefill,
//                .screen = "LivesRefillPopup",
//                .reported = "livesrefillpopup",
//                .earned = [self = WeakRef(this)] { ... },
//                .show = [this](bool isThere) { AdsButton->SetActive(isThere); }});
class RewardedAdOffer : public WeakRefTarget {
public:
    struct Terms {
        std::string placement;
        std::string screen;    // the screen's name in reports of ads
        std::string reported;  // the screen's name in reports of taps
        // Called once for each watched ad, even if the screen no longer exists.
        std::function<void()> earned;
        // Shows or hides the button. Only called while the screen exists.
        std::function<void(bool)> show;
        // True if the player may watch an ad now. Call `Refresh` when the result changes.
        std::function<bool()> isAllowed = [] { return true; };
    };
    explicit RewardedAdOffer(Component& screen) : screen(&screen) {}

    void Make(Terms offered);
    void End();
    void Refresh();
    // Call this when the button is pressed.
    void Watch();

private:
    const WeakRef<Component> screen;
    std::optional<Terms> terms;
    bool isPlaying = false;
};

}  // namespace brisklane
