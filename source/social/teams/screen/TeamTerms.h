#pragma once

#include "engine/scene/Component.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

// Lets the owner of a team choose who may join.
class TeamTerms : public Component {
public:
    void Show(eClanType type, int requiredLevel);
    eClanType ClanType() const { return clanType; }
    int RequiredLevel() const { return requiredLevel; }

    void ChangeClanTypeDelegate();
    // The required level can't exceed the owner's own level.
    void IncreaseRequiredLevelDelegate();
    void DecreaseRequiredLevelDelegate();

    WeakRef<Label> clanTypeTxt, requiredLevelTxt;

    void Wake() override { Show(clanType, requiredLevel); }

private:
    eClanType clanType = eClanType::Open;
    int requiredLevel = 0;
};
BOOST_DESCRIBE_STRUCT(TeamTerms, (Component),
                      (clanTypeTxt, requiredLevelTxt, ChangeClanTypeDelegate, IncreaseRequiredLevelDelegate,
                       DecreaseRequiredLevelDelegate))

}  // namespace brisklane
