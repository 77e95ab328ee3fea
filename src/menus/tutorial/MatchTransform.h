#pragma once

#include "platform/object/SceneObject.h"

// The two may lie on different canvases, or in the world.

// Where a part of `target` is to be seen, in the local space of `container`: {0, 0} is its lower left corner.
Vector2 SeenFrom(const SceneObject& container, const SceneObject& target, Vector2 part = {0.5f, 0.5f});

// Lays `object` exactly over what the player sees of `model`: its position, size, rotation and scale.
void MatchTransform(SceneObject& object, const SceneObject& model);
