#pragma once

class SceneObject;

// The draw order: true when `a` comes before `b` in the hierarchy, parents before their children, so that `b`
// is drawn on top.
bool IsBehind(const SceneObject* a, const SceneObject* b);
