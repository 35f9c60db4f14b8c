#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// A rank in a table. The first three are shown on a medal, unless the player hasn't earned anything yet.
class RankBadge : public Component {
public:
    void Show(int place, bool hasEarned = true);

    WeakRef<Image> medal;
    WeakRef<Label> medalNumber;
    WeakRef<Label> number;
};
BOOST_DESCRIBE_STRUCT(RankBadge, (Component), (medal, medalNumber, number))

}  // namespace brisklane
