#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

struct LivesInvertoryItemInfo;
class LivesRefillPopup;

// A life from a teammate, and the button for taking it.
class LifeInventoryItemPanel : public Component {
public:
    void FillDetail(const LivesInvertoryItemInfo& gift, LivesRefillPopup& popup);
    void GetBtnDelegate();

    WeakRef<Label> senderName;
    WeakRef<Button> btnGet;

private:
    std::string giver;
    WeakRef<LivesRefillPopup> refillPopup;
};
BOOST_DESCRIBE_STRUCT(LifeInventoryItemPanel, (Component), (senderName, btnGet, GetBtnDelegate))

}  // namespace brisklane
