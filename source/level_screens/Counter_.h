#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace brisklane {

using namespace engine;

// Keeps a number of the level on its label; the name of its object says which.
class Counter_ : public Component {
public:
    void Start() override;
    void Update() override;

private:
    Ref<Label> txt;
    std::string (*read)(const std::string& shown) = nullptr;
};
BOOST_DESCRIBE_STRUCT(Counter_, (Component), ())

}  // namespace brisklane
