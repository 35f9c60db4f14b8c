#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// A place in a table: a medal for the first three, the number for all.
class PlaceMark : public Component {
public:
    void Show(int place);

    Ref<Image> medal;
    Ref<Label> number;
};
BOOST_DESCRIBE_STRUCT(PlaceMark, (Component), (medal, number))

}  // namespace brisklane
