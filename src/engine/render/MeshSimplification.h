#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// Returns a simplified mesh for viewing from afar, which differs from the original by about that distance at most. Edges between colors and between
// smooth parts are kept, and so are joints.
Mesh Coarsen(const Mesh& p_mesh, float p_distance);

}  // namespace engine
