#pragma once

#include <string>

#include "engine/render/Mesh.h"

namespace engine {

// Extruded text and icons for signs in the world. They are centered on the origin, face +z and have no back; with a thickness of 0 they are flat.
class Lettering {
public:
    // One line in the bold font. Capitals are as high as the size, or smaller when the line would be wider than it.
    static Mesh Line(const std::string& p_text, const Vector2& p_size, float p_thickness);
    static Mesh Icon(const std::string& p_name, float p_size, float p_thickness);
};

}  // namespace engine
