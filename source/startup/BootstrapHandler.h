#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Starts everything that the game needs behind the splash overlay, and loads the home scene at its end.
class BootstrapHandler : public Component {
public:
    void Start() override;

private:
    void Begin();
    void AskAboutUnreadProgress();
};
BOOST_DESCRIBE_STRUCT(BootstrapHandler, (Component), ())

}  // namespace brisklane
