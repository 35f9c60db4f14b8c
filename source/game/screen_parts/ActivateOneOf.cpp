#include "game/screen_parts/ActivateOneOf.h"

#include "engine/core/Random.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

DESCRIBE_COMPONENT(ActivateOneOf);

void ActivateOneOf::Start() {
    if (list.empty()) return;
    const auto shown = static_cast<std::size_t>(Random::Effects().Range(0, static_cast<int>(list.size())));
    for (std::size_t index = 0; index < list.size(); ++index) list[index]->SetActive(index == shown);
}

}  // namespace brisklane
