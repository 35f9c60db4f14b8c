#include "meta_shell/Greeter.h"

#include "engine/core/Random.h"
#include "engine/scene/Describe.h"

namespace brisklane {

DESCRIBE_COMPONENT(Greeter);

void Greeter::Greet() {
    if (figure->Current() != greeting || figure->IsComplete()) figure->Play(greeting);
}

void Greeter::Update() {
    if (figure->IsComplete() && !rests.empty()) figure->Play(PickAny(Random::Effects(), rests));
}

}  // namespace brisklane
