#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"

namespace brisklane {

using namespace engine;

struct ExtraMoveBooster;

// Shows what the player gets for continuing: moves or seconds, and boosters.
class ContinuePanel : public Component {
public:
    void Show(int extra, bool timed, const std::vector<ExtraMoveBooster>& boosters);

    WeakRef<Label> amount;
    WeakRef<Label> unit;
    WeakRef<SceneObject> boosterRow;
    Template powerUpPrefab;
};
BOOST_DESCRIBE_STRUCT(ContinuePanel, (Component), (amount, unit, boosterRow, powerUpPrefab))

}  // namespace brisklane
