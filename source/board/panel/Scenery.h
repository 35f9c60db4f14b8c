#pragma once

#include <boost/describe/class.hpp>

#include "engine/draw/Image.h"

namespace brisklane {

using namespace engine;

// What lies behind the board: another place every so many levels, and one for the league.
class Scenery : public Component {
public:
    Ref<Image> picture;
    std::vector<Sprite> places;
    Sprite leaguePlace;
    int levelsEach = 10;

    void Wake() override;

private:
    void Show(int level);
};
BOOST_DESCRIBE_STRUCT(Scenery, (Component), (picture, places, leaguePlace, levelsEach))

}  // namespace brisklane
