#pragma once

#include <vector>

#include "platform/assets/Asset.h"
#include "platform/base/Vector.h"

// The shape of a solid thing, from content/meshes/NAME.obj.
class Mesh : public Asset {
public:
    static constexpr const char* AssetType = "Mesh";
    std::vector<Vector3> vertices;  // three a triangle, clockwise for those who see it from outside
    void Destroy() override;
};
