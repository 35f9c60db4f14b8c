#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Label.h"

namespace brisklane {

using namespace engine;

// A place in a table: on a medal for the first three.
class PlaceMark : public Component {
public:
    void Show(int place);

    Ref<Image> medal;
    Ref<Label> medalNumber;
    Ref<Label> number;
};
BOOST_DESCRIBE_STRUCT(PlaceMark, (Component), (medal, medalNumber, number))

}  // namespace brisklane
