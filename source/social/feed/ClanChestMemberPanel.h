#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace brisklane {

using namespace engine;

struct ClanMemberInfo;
class PlaceMark;

// What a member has won for the team chest.
class ClanChestMemberPanel : public Component {
public:
    void FillDetail(const ClanMemberInfo& member);

    Ref<Image> panelBg;
    Sprite usual, highlighted;  // the second is the player's
    Ref<PlaceMark> place;
    Ref<Label> nameTxt, starsTxt;
};
BOOST_DESCRIBE_STRUCT(ClanChestMemberPanel, (Component), (panelBg, usual, highlighted, place, nameTxt, starsTxt))

}  // namespace brisklane
