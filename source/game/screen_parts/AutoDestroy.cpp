/*
 * Destroys its object once a set span of game time has passed since Start.
 */
#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

class AutoDestroy : public engine::Component {
public:
    float inSecs = 1;  // game time

    void Start() override;
    void Update() override;

private:
    double end = 0;
};
BOOST_DESCRIBE_STRUCT(AutoDestroy, (engine::Component), (inSecs))

DESCRIBE_COMPONENT(AutoDestroy);

// The end is fixed here, so later changes to inSecs have no effect. Starting at 12.0 with 1 second
// gives 13.0.
void AutoDestroy::Start() { end = Clock::GameTime() + inSecs; }

void AutoDestroy::Update() {
    if (Clock::GameTime() >= end) Object().Destroy();
}

}  // namespace brisklane
