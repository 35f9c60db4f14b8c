#pragma once

#include "engine/scene/Component.h"
#include "game/rewards/RewardedAdOffer.h"

namespace brisklane {

using namespace engine;

class TextBrisklane;

// Follows a won level inside its scene: shows the stars and what the player has got, doubles coins and tickets for
// adverts, and leads home.
class LevelRewardPopup : public Component {
public:
    // The player owns everything already, and the level has moved on.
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
    // One of them is shown, behind everything.
    WeakRef<SceneObject> easyThemePanel, hardThemePanel, veryHardThemePanel, leagueThemePanel;
    // Titles for a hard and a very hard level, for any level, and for a stage of the league.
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
    RewardedAdOffer moreTickets{*this};  // after the one for coins, however that has ended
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
