/*
 * Declares the popup for the team chest and the row that shows one member in it. The popup works
 * on its own copy of a chest, taken in `InitData`, and hands the members one by one to rows made
 * from `clanMemberPanelPrefab`. The countdown's end leads back to `UpdateTimer`, so the choice of
 * panel is made in one place.
 */
#pragma once

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneFile.h"
#include "game/popups/BasePopup.h"
#include "social/feed/ClanChestEventInfo.h"

namespace brisklane {

class RankBadge;
class RewardTooltipPanel;

class ClanChestMemberPanel : public Component {
public:
    void FillDetail(const ClanMemberInfo& member);

    WeakRef<Image> panelBg;
    // `highlighted` is the background of the player's own row, and `usual` that of the others.
    Sprite usual, highlighted;
    WeakRef<RankBadge> place;
    WeakRef<Label> nameTxt, starsTxt;
};
BOOST_DESCRIBE_STRUCT(ClanChestMemberPanel, (Component), (panelBg, usual, highlighted, place, nameTxt, starsTxt))

class ClanChestEventPopup : public BasePopup {
public:
    // Call this before the player leaves the team. A team without members is deleted with its chests.
    static void OpenFullChests();

    void InitData() override;
    void OpenChestDelegate();
    void ChestIconClick();

    WeakRef<Image> clanBadge;
    WeakRef<Label> clanNameTxt;
    WeakRef<Slider> starsBar;
    WeakRef<Label> starsCountTxt, clanChestStatusTxt;
    WeakRef<CountDownTimer> timer;
    // `Show` keeps exactly one of these active at a time.
    WeakRef<SceneObject> timerPanel, finishPanel, openBtnObj;
    WeakRef<RecyclingList> members;
    Template clanMemberPanelPrefab;
    WeakRef<SceneObject> rewards;
    Template rewardPrefab;
    WeakRef<RewardTooltipPanel> tooltip;

private:
    void UpdateTimer();
    void Timeup() { UpdateTimer(); }
    void AddMembers();
    void Show(const SceneObject& panel, const std::string& status);

    std::optional<ClanChestEventInfo> chest;  // a copy, because the manager may load others while this popup is open
};
// The two click handlers are listed along with the fields, so that they can be found by name too.
BOOST_DESCRIBE_STRUCT(ClanChestEventPopup, (BasePopup),
                      (clanBadge, clanNameTxt, starsBar, starsCountTxt, clanChestStatusTxt, timer, timerPanel,
                       finishPanel, openBtnObj, members, clanMemberPanelPrefab, rewards, rewardPrefab, tooltip,
                       OpenChestDelegate, ChestIconClick))

}  // namespace brisklane
