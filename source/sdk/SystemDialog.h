#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// A simulated system dialog that covers the whole game. It stays when scenes change. Only one can be open at a time.
class SystemDialog : public SceneSingleton<SystemDialog> {};
BOOST_DESCRIBE_STRUCT(SystemDialog, (Component), ())

}  // namespace brisklane
