#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// The same surface of fewer triangles, for whoever sees it from afar: it strays from the original by about that much at most. Edges
// between colors and between smooth parts stay, and so do joints.
Mesh Coarsen(const Mesh& p_mesh, float p_distance);

}  // namespace engine
