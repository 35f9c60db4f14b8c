#pragma once

#include "meta_shell/rewards/RewardPopup.h"

namespace brisklane {

enum class RewardChest { Bronze, Silver, Gold };

// Lets a reward jump out of a chest. The template's animator sets the pace, by calling the steps below.
class GenericBoxRewardPopup : public RewardPopup {
public:
    struct Content {
        GrantedReward reward;
        std::function<void()> closed = {};
        RewardBonus bonus = {};
    };
    static void Open(RewardChest chest, Content content, PopupOptions options = {});
    // The same with another popup that has this component.
    static void Open(eGamePopups popup, Content content, PopupOptions options = {});

    void InitData() override;
    void OnTap();

    // --- called by the animator's states
    void SoundBoxOpen();
    void RewardInit();
    void StayStateComplete();
    void CloseRewardPopup();

    // Covers the screen once all has come out.
    WeakRef<SceneObject> tapButton;
    WeakRef<SceneObject> spawnP;  // the chest's mouth
    float timeToReachPanel = 0.35f;

private:
    Routine Build();
    void Appear(SceneObject& row, Vec2 place) override;
    void Collected() override;
};
BOOST_DESCRIBE_STRUCT(GenericBoxRewardPopup, (RewardPopup),
                      (tapButton, spawnP, timeToReachPanel, OnTap, SoundBoxOpen, RewardInit, StayStateComplete,
                       CloseRewardPopup))

}  // namespace brisklane
