#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardRow.h"

namespace brisklane {

struct AppAnnouncementData;

// A message to all players, with an optional image and gift. Game data can switch it on.
class AppAnnouncementPopup : public BasePopup {
public:
    // Shows each version of the message once. During the first tutorials, it is postponed, or dropped if it is only for
    // older players.
    static void OpenIfNew();
    // Grants the gift at once.
    static void Open(const AppAnnouncementData& data, PopupOptions options = {});

    void InitData() override;
    void OnCollect();
    void OnContinue();
    void ClosePopup(bool playSound) override;

    WeakRef<Label> headerTxt, mainTxt;
    WeakRef<Image> infoImg;
    WeakRef<SceneObject> rewardParent;
    Template row;
    WeakRef<Button> collectBtn, continueBtn;
    // True if the back key closes the popup.
    bool closeButtonVisible = true;
    float waitTimeBetweenItems = 0.1f;

private:
    Routine Collect();
};
BOOST_DESCRIBE_STRUCT(AppAnnouncementPopup, (BasePopup),
                      (headerTxt, mainTxt, infoImg, rewardParent, row, collectBtn, continueBtn, closeButtonVisible,
                       waitTimeBetweenItems, OnCollect, OnContinue))

}  // namespace brisklane
