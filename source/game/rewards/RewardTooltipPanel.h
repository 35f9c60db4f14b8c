#pragma once

#include "engine/scene/SceneFile.h"
#include "engine/scene/SceneObject.h"
#include "game/rewards/GenericRewardData.h"

namespace brisklane {

using namespace engine;

// Shows the contents of a reward, or another message, until the next tap anywhere. Leave its object active in the
// scene: the component hides it at the start.
class RewardTooltipPanel : public Component {
public:
    // Leaves out supplies.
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
