#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// Levels of detail (LOD) of skinned meshes may differ from the original by this factor less than those of others, or skin would show through clothes.
// DrawList selects them accordingly.
constexpr float SKINNED_DETAIL = 2;

// Returns a simplified mesh for viewing from afar, which differs from the original by about that distance at most. Edges between colors and between
// smooth parts are kept, and so are joints.
Mesh Coarsen(const Mesh& p_mesh, float p_distance);

}  // namespace engine
