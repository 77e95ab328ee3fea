#pragma once

class SceneObject;

// True when `a` comes before `b` in the hierarchy, parents before their children: `b` is drawn on top.
bool IsBehind(const SceneObject* a, const SceneObject* b);
