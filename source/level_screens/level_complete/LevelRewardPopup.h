#pragma once

#include "engine/scene/Component.h"
#include "game/rewards/RewardedAdOffer.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Appears after a won level, in the level's own scene. Shows the stars and the reward, doubles coins and tickets for
// ads, and leads home.
class LevelRewardPopup : public Component {
public:
    // Call this after the reward was saved and the player's level was raised.
    void InitRewards();

    // --- called by the clips and buttons
    void HideRelevantStars();
    void PlayStarSfx(int starNum);
    void EnableBattlePassDoubler();
    void OnAdWatch();
    void BattlePassAdWatchDelegate() { moreTickets.Watch(); }
    void OnLike() { Rate(1); }
    void OnDislike() { Rate(0); }
    void OnCollectButton();

    WeakRef<SceneObject> starsPanel;
    WeakRef<Label> coinReward;
    WeakRef<TextBrisklane> levelText;
    WeakRef<SceneObject> easyThemePanel, hardThemePanel, veryHardThemePanel, leagueThemePanel;
    // Has four titles: for hard levels, for very hard levels, for all levels, and for stages of the league.
    WeakRef<SceneObject> textParent;
    WeakRef<SceneObject> defaultTrophy, leagueTrophy;
    WeakRef<SceneObject> adBtnObj;
    WeakRef<SceneObject> battlePassTicketReward;
    WeakRef<Image> battlePassIcon;
    WeakRef<Label> battlePassRewardText;
    WeakRef<Label> battlePassDoublerEffect;
    WeakRef<SceneObject> battlePassAdBtnObj;
    WeakRef<Image> battlePassAdIcon;
    WeakRef<SceneObject> like, dislike;

private:
    void ShowTheme(bool league);
    void OfferCoins();
    void OfferTickets();
    void ShowDoubledTickets(int before);
    void Rate(int rating);

    RewardedAdOffer moreCoins{*this};
    RewardedAdOffer moreTickets{*this};  // offered after `moreCoins`
    int starsCollected = 0;
    int coinsCollected = 0;
    bool leaving = false;
};
BOOST_DESCRIBE_STRUCT(LevelRewardPopup, (Component),
                      (starsPanel, coinReward, levelText, easyThemePanel, hardThemePanel, veryHardThemePanel,
                       leagueThemePanel, textParent, defaultTrophy, leagueTrophy, adBtnObj, battlePassTicketReward,
                       battlePassIcon, battlePassRewardText, battlePassDoublerEffect, battlePassAdBtnObj,
                       battlePassAdIcon, like, dislike, HideRelevantStars, PlayStarSfx, EnableBattlePassDoubler,
                       OnAdWatch, BattlePassAdWatchDelegate, OnLike, OnDislike, OnCollectButton))

}  // namespace brisklane
