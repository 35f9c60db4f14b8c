#include "game/screen_parts/AutoDestroy.h"

#include "engine/core/Clock.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(AutoDestroy);

void AutoDestroy::Start() { end = Clock::GameTime() + inSecs; }

void AutoDestroy::Update() {
    if (Clock::GameTime() >= end) Object().Destroy();
}

}  // namespace brisklane
