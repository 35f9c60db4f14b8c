/*
 * Declares the popup's parts and button handlers, which the scene fills in, and the private state
 * behind them. The argument, the ad offer and the gift rows live as long as the popup, while the
 * visible parts are held weakly.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardedAdOffer.h"

namespace brisklane {

// Offers more lives: all of them for coins, one for an ad, and those that teammates have given.
class LivesRefillPopup : public BasePopup {
public:
    static void Open(PopupOptions options = {}, bool fromRetry = false);

    void InitData() override;
    void Start() override;
    void OnRefill();
    void OnAdButton() { life.Watch(); }
    void GetFreeLivesDelegate();  // opens the team's screen
    void UpdateLivesPanel();

    // The popup's body, whose height fits its contents.
    WeakRef<SceneObject> baseRect;
    // Start makes exactly one of these visible.
    WeakRef<SceneObject> nextLifePanel, fullLifePanel, infiniteLifePanel;
    WeakRef<SceneObject> bottomInfo;
    WeakRef<SceneObject> bottomButton;
    WeakRef<Label> refillValue;
    WeakRef<Label> LiveCount;
    WeakRef<SceneObject> nextLifeCaption;
    WeakRef<Label> LiveTimer;
    WeakRef<SceneObject> AdsButton;
    WeakRef<SceneObject> livesListContents;
    Template lifeInventoryItemPanelPrefab;
    // Never both visible, and both hidden while there are gifts.
    WeakRef<SceneObject> askLivesPanel, joinClanPanel;
    // Hidden after a failed level, which turns the ask panel into a hint.
    WeakRef<SceneObject> askLivesBtn;

private:
    void UpdateUI();
    void FitFrame();
    void OfferLife();

    RewardedAdOffer life{*this};
    bool openFromRetryLevel = false;
    // Rows made by UpdateLivesPanel, which destroys them before it builds new ones.
    std::vector<WeakRef<SceneObject>> gifts;
};
// Reflection finds just the members listed here, so add new parts and handlers.
BOOST_DESCRIBE_STRUCT(LivesRefillPopup, (BasePopup),
                      (baseRect, nextLifePanel, fullLifePanel, infiniteLifePanel, bottomInfo, bottomButton, refillValue,
                       LiveCount, nextLifeCaption, LiveTimer, AdsButton, livesListContents,
                       lifeInventoryItemPanelPrefab, askLivesPanel, joinClanPanel, askLivesBtn, OnRefill, OnAdButton,
                       GetFreeLivesDelegate))

}  // namespace brisklane
