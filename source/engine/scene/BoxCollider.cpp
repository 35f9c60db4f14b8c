/*
 * Finds the frontmost box under a world point by searching a list that Enabled and Disabled
 * maintain, in the order in which the boxes were switched on.
 */
#include "engine/scene/BoxCollider.h"

#include "engine/scene/Describe.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_COMPONENT(BoxCollider);

namespace {
std::vector<BoxCollider*> colliders;
}  // namespace

void BoxCollider::Enabled() { colliders.push_back(this); }
void BoxCollider::Disabled() { std::erase(colliders, this); }

bool BoxCollider::Contains(Vec2 worldPoint) const {
    return !Object().WorldTransform().IsFlat() &&
           Rect{offset - size * 0.5f, size}.Contains(Object().ToLocal(worldPoint));
}

BoxCollider* ColliderAt(Vec2 worldPoint) {
    BoxCollider* front = nullptr;
    for (BoxCollider* collider : colliders) {
        if (!collider->Contains(worldPoint)) continue;
        // With `<=`, a later entry replaces one of equal depth; `<` would keep the first.
        if (!front || collider->Object().WorldDepth() <= front->Object().WorldDepth()) front = collider;
    }
    return front;
}

}  // namespace engine
