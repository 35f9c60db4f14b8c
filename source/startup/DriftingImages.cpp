#include <cmath>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Describe.h"

namespace brisklane {

using namespace engine;

// Lets images rise slowly through its object's rectangle. Larger ones are faster. Images that leave at the top return
// at the bottom.
class DriftingImages : public Component {
public:
    std::vector<Sprite> pictures;
    int count = 14;
    Vec2 sizes{70, 170};
    float speed = 0.5f;  // multiples of the image's size, per second

    void Start() override;
    void Update() override;

private:
    struct Piece {
        WeakRef<SceneObject> object;
        float size;
        float turn;    // degrees per second
        float phase;   // of the sideways movement
        float across;  // from 0 at the left edge to 1 at the right
    };
    std::vector<Piece> pieces;
};
BOOST_DESCRIBE_STRUCT(DriftingImages, (Component), (pictures, count, sizes, speed))

DESCRIBE_COMPONENT(DriftingImages);

constexpr float sway = 24;
constexpr float maxRotationSpeed = 25;

void DriftingImages::Start() {
    if (pictures.empty()) return;
    Random& random = Random::Effects();
    const Vec2 room = Object().LocalRect().size;
    for (int index = 0; index < count; ++index) {
        // Begin with the small ones, so that the large ones are drawn in front.
        const float part = count > 1 ? static_cast<float>(index) / static_cast<float>(count - 1) : 1;
        const float size = sizes.x + (sizes.y - sizes.x) * part;
        SceneObject& object = SceneObject::Create("Piece", &Object());
        object.SetRect({.size = {size, size}});
        object.SetRotation(random.Range(-30.0f, 30.0f));
        auto& image = object.Add<Image>();
        image.sprite = pictures[static_cast<std::size_t>(index) % pictures.size()];
        image.catchesTouches = false;
        // Place the images in columns, to keep them apart.
        const float across =
            (static_cast<float>(index * 5 % count) + random.Range(0.2f, 0.8f)) / static_cast<float>(count);
        pieces.push_back(
            {&object, size, random.Range(-maxRotationSpeed, maxRotationSpeed), random.Range(0.0f, 6.0f), across});
        object.SetPosition({(across - 0.5f) * room.x, random.Range(-0.5f, 0.5f) * room.y});
    }
}

void DriftingImages::Update() {
    const float seconds = Clock::UnscaledFrameTime();
    const Vec2 room = Object().LocalRect().size;
    for (Piece& piece : pieces) {
        float height = piece.object->Position().y + piece.size * speed * seconds;
        if (height > room.y / 2 + piece.size) height = -room.y / 2 - piece.size;
        piece.phase += seconds;
        piece.object->SetPosition({(piece.across - 0.5f) * room.x + sway * std::sin(piece.phase), height});
        piece.object->SetRotation(piece.object->Rotation() + piece.turn * seconds);
    }
}

}  // namespace brisklane
