// The small popups that lead into a team.
#pragma once

#include "game/popups/BasePopup.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

// Tells a player without a team what joining one brings.
class JoinClanPopup : public BasePopup {
public:
    void InitData() override;
    void JoinBtnDelegate();

    WeakRef<Label> bonusTxt;
};
BOOST_DESCRIBE_STRUCT(JoinClanPopup, (BasePopup), (bonusTxt, JoinBtnDelegate))

// Tells it to a player without a team who wants to see the team chest.
class JoinClanOpenChestPopup : public BasePopup {
public:
    void JoinBtnDelegate();
};
BOOST_DESCRIBE_STRUCT(JoinClanOpenChestPopup, (BasePopup), (JoinBtnDelegate))

// Asks whether to leave one team for another.
class SwitchClanPopup : public BasePopup {
public:
    // `confirmed` joins the other.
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
