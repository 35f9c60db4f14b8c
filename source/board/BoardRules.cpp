/*
 * Hands out the scene's own rules if it has a SceneRules, otherwise shared defaults.
 */
#include "board/BoardRules.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(SceneRules);

const BoardRules& BoardRules::Now() {
    static const BoardRules usual;
    return SceneRules::Instance() ? *SceneRules::Instance() : usual;
}

}  // namespace brisklane
