#pragma once

#include "platform/object/SceneObject.h"

// The two may lie on different canvases, or in the world.

// Where the middle of `target` is to be seen, in the local space of `container`.
Vector2 SeenFrom(const SceneObject& container, const SceneObject& target);

// Lays `object` exactly over what the player sees of `model`: its place, size, turn and scale.
void PlaceLike(SceneObject& object, const SceneObject& model);
