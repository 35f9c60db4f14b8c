#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

struct LivesInvertoryItemInfo;
class LivesRefillPopup;

// A life that a team mate gave, to be taken.
class LifeInventoryItemPanel : public Component {
public:
    void FillDetail(const LivesInvertoryItemInfo& gift, LivesRefillPopup& popup);
    void GetBtnDelegate();

    Ref<Label> senderName;
    Ref<Button> btnGet;

private:
    std::string giver;
    Ref<LivesRefillPopup> refillPopup;
};
BOOST_DESCRIBE_STRUCT(LifeInventoryItemPanel, (Component), (senderName, btnGet, GetBtnDelegate))

}  // namespace brisklane
