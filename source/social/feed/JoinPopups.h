#pragma once

#include "game/popups/BasePopup.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

class JoinClanPopup : public BasePopup {
public:
    void InitData() override;
    void JoinBtnDelegate();

    WeakRef<Label> bonusTxt;
};
BOOST_DESCRIBE_STRUCT(JoinClanPopup, (BasePopup), (bonusTxt, JoinBtnDelegate))

// Opens when a player without a team taps the team chest.
class JoinClanOpenChestPopup : public BasePopup {
public:
    void JoinBtnDelegate();
};
BOOST_DESCRIBE_STRUCT(JoinClanOpenChestPopup, (BasePopup), (JoinBtnDelegate))

class SwitchClanPopup : public BasePopup {
public:
    // `confirmed` is called if the player agrees, and must join the new team.
    static void Open(std::function<void()> confirmed, const ClanInfo& current, const ClanInfo& next,
                     PopupOptions options = {});

    void InitData() override;
    void YesBtnDelegate();

    WeakRef<Image> currentClanBadge, newClanBadge;
    WeakRef<Label> currentClanNameTxt, newClanNameTxt;
};
BOOST_DESCRIBE_STRUCT(SwitchClanPopup, (BasePopup),
                      (currentClanBadge, newClanBadge, currentClanNameTxt, newClanNameTxt, YesBtnDelegate))

}  // namespace brisklane
