#include "game/timers/SecondsTimer.h"

#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(SecondsTimer);

Ref<SecondsTimer> SecondsTimer::Instance;

void SecondsTimer::Init() {
    if (!Instance) SceneObject::Create("SecondsTimer").Add<SecondsTimer>();
}

void SecondsTimer::Wake() {
    if (Instance) return Object().Destroy();
    Instance = this;
    Object().KeepAcrossScenes();
}

void SecondsTimer::Start() { StartRoutine(Tick()); }

Routine SecondsTimer::Tick() {
    while (true) {
        co_await Seconds(1);
        SecondUpdate();
    }
}

void SecondsTimer::Destroyed() {
    if (Instance == this) Instance = nullptr;
}

}  // namespace brisklane
