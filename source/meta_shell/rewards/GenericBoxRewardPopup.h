#pragma once

#include "meta_shell/rewards/RewardPopup.h"

namespace brisklane {

enum class RewardChest { Bronze, Silver, Gold };

// Shows a reward that comes out of a chest. The template's animator calls the functions for each step.
class GenericBoxRewardPopup : public RewardPopup {
public:
    struct Content {
        GrantedReward reward;
        std::function<void()> closed = {};
        RewardBonus bonus = {};
        // The closed chest of the popup below. If set, it moves into place and opens. Otherwise, a chest falls down.
        WeakRef<SceneObject> chest = nullptr;
    };
    static void Open(RewardChest chest, Content content, PopupOptions options = {});
    // Opens any popup that has this component.
    static void Open(eGamePopups popup, Content content, PopupOptions options = {});

    void InitData() override;
    void OnTap();

    // --- called by the animator's states
    void SoundBoxOpen();
    void RewardInit();
    void StayStateComplete();
    void CloseRewardPopup();

    // Covers the screen when the whole reward is visible.
    WeakRef<SceneObject> tapButton;
    WeakRef<SceneObject> spawnP;  // where the reward comes out of the chest
    float timeToReachPanel = 0.35f;

private:
    void Continue(const WeakRef<SceneObject>& chest);
    Routine Build();
    void ShowRow(SceneObject& row, Vec2 place) override;
    void Collected() override;
};
BOOST_DESCRIBE_STRUCT(GenericBoxRewardPopup, (RewardPopup),
                      (tapButton, spawnP, timeToReachPanel, OnTap, SoundBoxOpen, RewardInit, StayStateComplete,
                       CloseRewardPopup))

}  // namespace brisklane
