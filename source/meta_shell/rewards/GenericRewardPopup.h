/*
 * Declares a reward popup with a banner, an animated character and a next button. Callers describe
 * it with a Content, in which everything but the reward has a default, and several popup templates
 * can share the component.
 */
#pragma once

#include "meta_shell/rewards/RewardPopup.h"

namespace brisklane {

class GenericRewardPopup : public RewardPopup {
public:
    // The values are used as indices into characterAnimNames, so a new mood goes at the end and
    // needs a name there.
    enum class Mood { Cheers, Greets };
    struct Content {
        GrantedReward reward;
        std::string title;  // a text, not an id
        Mood mood = Mood::Cheers;
        std::function<void()> closed = {};
        RewardBonus bonus = {};
        // Can be any popup that has this component.
        eGamePopups popup = eGamePopups::GENERIC_REWARD_POPUP;
    };
    static void Open(Content content, PopupOptions options = {});

    void InitData() override;
    void OnPopupOpenComplete() override;
    void OnNext();

    WeakRef<Label> bannerTxt;
    WeakRef<Skeleton> dervoCharacter;
    std::vector<std::string> characterAnimNames;  // one for each mood
    WeakRef<SceneObject> confetti;                // optional, only for `Mood::Cheers`
    WeakRef<Button> nextBtn;

protected:
    // Empty until InitData has run.
    GrantedReward reward;
    std::function<void()> closed;

private:
    void HideHubGardener();
    void ShowHubGardener() const;
    Routine Build();
    void Collected() override;
    // Two boosters read "x2" here. Bonus rows don't use this format.
    std::string_view BoosterCount() const override { return "x{0}"; }

    // Set only if this popup has hidden her itself.
    WeakRef<SceneObject> hubGardener;
};
BOOST_DESCRIBE_STRUCT(GenericRewardPopup, (RewardPopup),
                      (bannerTxt, dervoCharacter, characterAnimNames, confetti, nextBtn, OnNext))

}  // namespace brisklane
