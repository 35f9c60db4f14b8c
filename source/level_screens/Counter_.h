#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Shows a value of the level on its label. The name of its object says which one.
class Counter_ : public Component {
public:
    // The index of the goal to describe.
    int targetIndx = 0;

    void Start() override;
    void Update() override;

    WeakRef<Label> txt;

private:
    std::string (*read)(const Counter_& counter) = nullptr;
};
BOOST_DESCRIBE_STRUCT(Counter_, (Component), (targetIndx))

}  // namespace brisklane
