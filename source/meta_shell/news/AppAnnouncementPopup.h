#pragma once

#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "game/rewards/RewardRow.h"

namespace brisklane {

struct AppAnnouncementData;

// A message to all players, with a picture and perhaps a gift, that the game data can switch on.
class AppAnnouncementPopup : public BasePopup {
public:
    // Shows each version of the message once. Players in the tutorial see it later, or never when it is for older
    // players only.
    static void OpenIfNew();
    // Grants the gift now.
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
    // Whether the back key closes it.
    bool closeButtonVisible = true;
    float waitTimeBetweenItems = 0.1f;

private:
    Routine Collect();
};
BOOST_DESCRIBE_STRUCT(AppAnnouncementPopup, (BasePopup),
                      (headerTxt, mainTxt, infoImg, rewardParent, row, collectBtn, continueBtn, closeButtonVisible,
                       waitTimeBetweenItems, OnCollect, OnContinue))

}  // namespace brisklane
