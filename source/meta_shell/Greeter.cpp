#include "engine/core/Random.h"
#include "engine/motion/Skeleton.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

// A character that waves when it appears or is tapped. In between, it plays random animations.
class Greeter : public Component {
public:
    WeakRef<Skeleton> figure;
    std::string greeting;
    std::vector<std::string> rests;

    void Enabled() override { Greet(); }
    void Update() override;
    void Greet();
};
BOOST_DESCRIBE_STRUCT(Greeter, (Component), (figure, greeting, rests, Greet))

DESCRIBE_COMPONENT(Greeter);

void Greeter::Greet() {
    if (figure->Current() != greeting || figure->IsComplete()) figure->Play(greeting);
}

void Greeter::Update() {
    if (figure->IsComplete() && !rests.empty()) figure->Play(PickAny(Random::Effects(), rests));
}

}  // namespace brisklane
