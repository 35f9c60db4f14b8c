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

// What the popups have in common that lead into a level: the boosters to take along, one of them for an advert, and
// what running events find there.
class LevelEntryPopup : public BasePopup {
public:
    void Update() override;
    // Boosters that were chosen are put back; the one that an advert gave is given up only after a question.
    void ClosePopup(bool playSound) override;
    void OnPopupOpenComplete() override;
    void OnBoosterAd() { freeBooster.Watch(); }
    void TooltipBannerDelegate();

    WeakRef<TextBrisklane> LevelId;
    WeakRef<BoosterRow> boostersPanel;
    // The body grows to make room for the advert panel, and shrinks where there are no boosters yet.
    WeakRef<SceneObject> baseRect;
    float rectMinHeight = 0;
    float rectMaxHeight = 0;
    float boostersHeight = 0;
    WeakRef<SceneObject> adsPanel;
    // In place of the advert panel when the configuration tries out another layout.
    WeakRef<SceneObject> abTestObj;
    WeakRef<SceneObject> XRewardPanel;
    WeakRef<Image> questItem;
    WeakRef<Image> battlePassItem;

protected:
    struct Kind {
        eGamePopups configured;  // where the configuration tells the place of the ad
        const char* reported;
        const char* screenName;
    };
    explicit LevelEntryPopup(Kind kind) : kind(kind) {}

    void ShowContents(std::span<const BoostType> boosters);
    void OfferFreeBooster();
    // The popup has closed, and no level begins.
    virtual void OnLeft() {}
    void EnterLevel();

private:
    void ShowOffer(bool shown);
    void AskBeforeLosingBooster();

    const Kind kind;
    RewardedAdOffer freeBooster{*this};
    std::shared_ptr<SceneLoading> level;  // made ready while the player looks around
};
BOOST_DESCRIBE_STRUCT(LevelEntryPopup, (BasePopup),
                      (LevelId, boostersPanel, baseRect, rectMinHeight, rectMaxHeight, boostersHeight, adsPanel,
                       abTestObj, XRewardPanel, questItem, battlePassItem, OnBoosterAd, TooltipBannerDelegate))

}  // namespace brisklane
