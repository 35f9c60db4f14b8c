#pragma once

#include <memory>
#include <span>

#include "game/BoostType.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardedAdOffer.h"

namespace engine {

struct SceneLoading;
}  // namespace engine

namespace brisklane {

class BoosterRow;

// The base class of popups that start a level. They offer boosters to take along, one of them for an ad, and show what
// the level brings for running events.
class LevelEntryPopup : public BasePopup {
public:
    void Update() override;
    // Puts the selected boosters back. Asks the player first if one of them is an ad's reward.
    void ClosePopup(bool playSound) override;
    void OnPopupOpenComplete() override;
    void OnBoosterAd() { freeBooster.Watch(); }
    void TooltipBannerDelegate();

    WeakRef<TextBrisklane> LevelId;
    WeakRef<BoosterRow> boostersPanel;
    // The body grows for the ad panel, and shrinks if there are no boosters yet.
    WeakRef<SceneObject> baseRect;
    float rectMinHeight = 0;
    float rectMaxHeight = 0;
    float boostersHeight = 0;
    WeakRef<SceneObject> adsPanel;
    // Replaces the ad panel if the configuration tests another layout.
    WeakRef<SceneObject> abTestObj;
    WeakRef<SceneObject> XRewardPanel;
    WeakRef<Image> questItem;
    WeakRef<Image> battlePassItem;

protected:
    struct Kind {
        eGamePopups configured;  // whose configuration chooses the layout
        const char* reported;
        const char* screenName;
    };
    explicit LevelEntryPopup(Kind kind) : kind(kind) {}

    void ShowContents(std::span<const BoostType> boosters);
    void OfferFreeBooster();
    // Called when the popup has closed and no level starts.
    virtual void OnLeft() {}
    void EnterLevel();

private:
    void ShowOffer(bool shown);
    void ConfirmLosingBooster();

    const Kind kind;
    RewardedAdOffer freeBooster{*this};
    std::shared_ptr<SceneLoading> level;  // loads while the popup is open
};
BOOST_DESCRIBE_STRUCT(LevelEntryPopup, (BasePopup),
                      (LevelId, boostersPanel, baseRect, rectMinHeight, rectMaxHeight, boostersHeight, adsPanel,
                       abTestObj, XRewardPanel, questItem, battlePassItem, OnBoosterAd, TooltipBannerDelegate))

}  // namespace brisklane
