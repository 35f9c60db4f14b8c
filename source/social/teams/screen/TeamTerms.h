#pragma once

#include "engine/scene/Component.h"
#include "social/teams/ClanInfo.h"

namespace brisklane {

using namespace engine;

// Whom a team takes, as its owner chooses it.
class TeamTerms : public Component {
public:
    void Show(eClanType type, int requiredLevel);
    eClanType ClanType() const { return clanType; }
    int RequiredLevel() const { return requiredLevel; }

    void ChangeClanTypeDelegate();
    // No owner asks for more than the own level.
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
