#pragma once

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

using namespace engine;

// Tells what a reward holds, or another message, until the next tap anywhere has ended. Its object must be active in
// the scene: it hides itself.
class RewardTooltipPanel : public Component {
public:
    // Supplies are not listed.
    void Show(const GenericRewardData& rewards);
    void Show(const std::string& message);
    void Close() { Object().SetActive(false); }

    WeakRef<Label> messageText;
    WeakRef<SceneObject> rewardParent;
    Template row;

    void Wake() override { Close(); }
    void Update() override;

private:
    void Appear(bool withRewards);
};
BOOST_DESCRIBE_STRUCT(RewardTooltipPanel, (Component), (messageText, rewardParent, row, Close))

}  // namespace brisklane
