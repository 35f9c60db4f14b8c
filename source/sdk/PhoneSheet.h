#pragma once

#include "engine/scene/ComponentType.h"
#include "engine/scene/SceneSingleton.h"

namespace brisklane {

using namespace engine;

// What a service of the phone lays over the whole game. It stays while scenes change below it, and the back key is its
// alone. At most one is open.
class PhoneSheet : public SceneSingleton<PhoneSheet> {
public:
    NamedCall back;

private:
    void Initialize() override;
};
BOOST_DESCRIBE_STRUCT(PhoneSheet, (Component), (back))

}  // namespace brisklane
