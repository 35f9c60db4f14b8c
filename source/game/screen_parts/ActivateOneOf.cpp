#include <vector>

#include "engine/core/Random.h"
#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {

using namespace engine;

// Shows one of several objects at random whenever the scene is loaded.
class ActivateOneOf : public engine::Component {
public:
    std::vector<engine::WeakRef<engine::SceneObject>> list;

    void Start() override;
};
BOOST_DESCRIBE_STRUCT(ActivateOneOf, (engine::Component), (list))

DESCRIBE_COMPONENT(ActivateOneOf);

void ActivateOneOf::Start() {
    if (list.empty()) return;
    const auto shown = static_cast<std::size_t>(Random::Effects().Range(0, static_cast<int>(list.size())));
    for (std::size_t index = 0; index < list.size(); ++index) list[index]->SetActive(index == shown);
}

}  // namespace brisklane
