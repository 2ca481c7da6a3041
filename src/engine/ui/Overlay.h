#pragma once

#include <string>

#include "engine/maths/Color.h"
#include "engine/maths/Matrix.h"
#include "engine/maths/Rectangle.h"

namespace engine {

// An immediate-mode debug overlay: texts and lines over everything, for one frame. Call it from a component's OnOverlay; anywhere else it does
// nothing.
class Overlay {
public:
    static inline Color color;   // of all that is drawn from then on
    static inline Matrix frame;  // likewise, from its own space to the world, for lines
    static inline Vector2 textScale{1, 1};

    // In pixels, with the upper left corner of the screen at {0, 0} and y downwards.
    static void Text(const Vector2& p_corner, const Vector2& p_size, const std::string& p_text, float p_height = 20);

    // As the main camera sees them.
    static void Line(const Vector3& p_from, const Vector3& p_to);
    static void Ray(const Vector3& p_from, const Vector3& p_direction) { Line(p_from, p_from + p_direction); }
    static void Box(const Vector3& p_center, const Vector3& p_size);
    static void Sphere(const Vector3& p_center, float p_radius);

    static void Draw();  // calls all the steps
};

}  // namespace engine
