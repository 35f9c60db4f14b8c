#pragma once

#include <boost/describe/class.hpp>

#include "engine/scene/Component.h"

namespace brisklane {

// Opens the pages behind the links of the label on its object, which has TextLinks. The first is the terms of use, the
// second the privacy policy.
class OpenHyperlinks : public engine::Component {
public:
    void Start() override;
};
BOOST_DESCRIBE_STRUCT(OpenHyperlinks, (engine::Component), ())

}  // namespace brisklane
