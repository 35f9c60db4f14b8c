#pragma once

#include "level_screens/GoalList.h"

namespace brisklane {

// The goals of the level that is about to be played, each with a few words on it.
class PrePlay : public GoalList {
public:
    void InitTargets();
    void Enabled() override { InitTargets(); }
};
BOOST_DESCRIBE_STRUCT(PrePlay, (GoalList), ())

}  // namespace brisklane
