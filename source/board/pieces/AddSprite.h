/*
 * Builds a child object that shows one sprite with its place, scale and draw order set, and
 * returns it so that the caller can go on, for example by rotating it.
 */
#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

namespace brisklane {
using namespace engine;

inline SceneObject& AddSprite(SceneObject& parent, Sprite sprite, int order, Vec2 place = {}, float scale = 1,
                              std::string_view name = "Part") {
    SceneObject& part = SceneObject::Create(name, &parent);
    part.SetPosition(place);
    part.SetScale(scale);
    auto& renderer = part.Add<SpriteRenderer>();
    renderer.sprite = std::move(sprite);
    renderer.order = order;
    return part;
}

}  // namespace brisklane
