#pragma once

#include <boost/describe/class.hpp>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"

namespace brisklane {

using namespace engine;

// Lets pictures rise slowly over its object's rectangle, the larger, the faster; what leaves at the top comes again
// from below.
class DriftingPictures : public Component {
public:
    std::vector<Sprite> pictures;
    int count = 14;
    Vec2 sizes{70, 170};
    float speed = 0.5f;  // of its own size, a second

    void Start() override;
    void Update() override;

private:
    struct Piece {
        Ref<SceneObject> object;
        float size;
        float turn;    // degrees a second
        float phase;   // of its swaying
        float across;  // 0 to 1 of the width
    };
    std::vector<Piece> pieces;
};
BOOST_DESCRIBE_STRUCT(DriftingPictures, (Component), (pictures, count, sizes, speed))

}  // namespace brisklane
