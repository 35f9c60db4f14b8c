#pragma once

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Keeps a number of the level on its label; the name of its object says which.
class Counter_ : public Component {
public:
    // The place of the goal that it tells about, among those of the level.
    int targetIndx = 0;

    void Start() override;
    void Update() override;

    WeakRef<Label> txt;

private:
    std::string (*read)(const Counter_& counter) = nullptr;
};
BOOST_DESCRIBE_STRUCT(Counter_, (Component), (targetIndx))

}  // namespace brisklane
