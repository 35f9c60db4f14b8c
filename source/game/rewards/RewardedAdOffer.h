#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// What a screen gives for a watched advert, and the button for it. The button is there while an advert can be shown,
// also when one comes later; a try that brings nothing says so and leaves it as it was.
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
        std::string screen;    // as the reports of adverts name it
        std::string reported;  // as those of taps do
        // Once for each watched advert, whatever has become of the screen.
        std::function<void()> earned;
        // The button; only called while the screen exists.
        std::function<void(bool)> show;
        // Whether the player may have it now; whoever knows of a change calls Refresh.
        std::function<bool()> isDue = [] { return true; };
    };
    explicit RewardedAdOffer(Component& screen) : screen(&screen) {}

    void Make(Terms offered);
    void End();
    void Refresh();
    // To be called when the button is pressed.
    void Watch();

private:
    const WeakRef<Component> screen;
    std::optional<Terms> terms;
    bool isPlaying = false;  // one advert at a time
};

}  // namespace brisklane
