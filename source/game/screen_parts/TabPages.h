#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Toggle;
}

namespace brisklane {

using namespace engine;

// Shows each page while its tab, the one at the same place of the list, is on.
class TabPages : public Component {
public:
    std::vector<Ref<Toggle>> tabs;
    std::vector<Ref<SceneObject>> pages;

    void Wake() override;
};
BOOST_DESCRIBE_STRUCT(TabPages, (Component), (tabs, pages))

}  // namespace brisklane
