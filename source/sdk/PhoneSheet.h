#pragma once

#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// What a service of the phone lays over the whole game. It stays while scenes change below it. At most one is open.
class PhoneSheet : public SceneSingleton<PhoneSheet> {};
BOOST_DESCRIBE_STRUCT(PhoneSheet, (Component), ())

}  // namespace brisklane
