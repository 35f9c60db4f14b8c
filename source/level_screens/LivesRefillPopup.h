#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/AdvertOffer.h"

namespace brisklane {

// More lives: all of them for coins, one for an advert, or those that team mates gave.
class LivesRefillPopup : public BasePopup {
public:
    static void Open(PopupOptions options = {}, bool fromRetry = false);

    void InitData() override;
    void Start() override;
    void OnRefill();
    void OnAdButton() { life.Watch(); }
    void GetFreeLivesDelegate();  // leads to the team
    // The gifts have changed.
    void UpdateLivesPanel();

    // The popup's body: as high as what it holds.
    Ref<SceneObject> baseRect;
    // One of these is shown.
    Ref<SceneObject> nextLifePanel, fullLifePanel, infiniteLifePanel;
    Ref<SceneObject> bottomInfo;
    Ref<SceneObject> bottomButton;
    Ref<Label> refillValue;
    Ref<Label> LiveCount;
    Ref<SceneObject> nextLifeCaption;  // above the time
    Ref<Label> LiveTimer;
    Ref<SceneObject> AdsButton;
    Ref<SceneObject> livesListContents;
    Template lifeInventoryItemPanelPrefab;
    // Shown while there are no gifts.
    Ref<SceneObject> askLivesPanel, joinClanPanel;
    Ref<SceneObject> askLivesBtn;

private:
    void UpdateUI();
    void FitFrame();
    void OfferLife();

    AdvertOffer life{*this};
    bool openFromRetryLevel = false;
    std::vector<Ref<SceneObject>> gifts;
};
BOOST_DESCRIBE_STRUCT(LivesRefillPopup, (BasePopup),
                      (baseRect, nextLifePanel, fullLifePanel, infiniteLifePanel, bottomInfo, bottomButton, refillValue,
                       LiveCount, nextLifeCaption, LiveTimer, AdsButton, livesListContents,
                       lifeInventoryItemPanelPrefab, askLivesPanel, joinClanPanel, askLivesBtn, OnRefill, OnAdButton,
                       GetFreeLivesDelegate))

}  // namespace brisklane
