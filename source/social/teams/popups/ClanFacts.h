#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace brisklane {

using namespace engine;

struct ClanInfo;

// What there is to tell of a team beside its name. What is not known yet stays empty.
class ClanFacts : public Component {
public:
    void Show(const ClanInfo& clan);

    Ref<Image> clanBadge;
    Ref<Label> clanDescTxt, clanMemberCountTxt, clanScoreTxt, weeklyHelpTxt, requiredLevelTxt, clanTypeTxt;
};
BOOST_DESCRIBE_STRUCT(ClanFacts, (Component),
                      (clanBadge, clanDescTxt, clanMemberCountTxt, clanScoreTxt, weeklyHelpTxt, requiredLevelTxt,
                       clanTypeTxt))

}  // namespace brisklane
