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
    static inline Color color;   // for everything that is drawn afterwards
    static inline Matrix frame;  // the transform to world space for lines that are drawn afterwards
    static inline Vector2 textScale{1, 1};

    // Draws text in pixels, with the upper left corner of the screen at {0, 0} and y downwards. Long lines do not wrap.
    static void Text(const Vector2& p_corner, const std::string& p_text, float p_height = 20);

    // Draws a line in the world, as seen by the main camera.
    static void Line(const Vector3& p_from, const Vector3& p_to);
    static void Ray(const Vector3& p_from, const Vector3& p_direction) { Line(p_from, p_from + p_direction); }
    static void Box(const Vector3& p_center, const Vector3& p_size);
    static void Sphere(const Vector3& p_center, float p_radius);

    static void Draw();  // calls all OnOverlay steps
};

}  // namespace engine
