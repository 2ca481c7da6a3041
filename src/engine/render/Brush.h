#pragma once

#include <memory>
#include <optional>

#include "engine/maths/Matrix.h"
#include "engine/maths/Rectangle.h"
#include "engine/render/Texture.h"

namespace engine {

// Draws flat things for a camera; later ones lie on top. Everything that shares a texture, and every shape, goes to the graphics
// library at once.
class Brush {
public:
    // A rectangle with round corners, or a circle. Its colour runs from the top to the bottom one.
    struct Shape {
        Rectangle place;
        float radius = 0;
        Color top, bottom;
        float border = 0;  // its width, inside the edge
        Color borderColor;
        float softness = 0;  // how far the edge fades out, for shadows and glows
        float arc = 1;       // how much of it shows, clockwise from the top
    };

    Brush();
    ~Brush();

    void SetFrame(const Matrix& p_toWorld);                                         // of what is drawn next
    void SetClip(const Matrix& p_frame, const std::optional<Rectangle>& p_window);  // none: all of it shows
    void SetAlpha(float p_alpha);

    void Draw(const Shape& p_shape);
    // A part of a texture: {0, 0, 1, 1} is all of it.
    void Draw(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_color);
    // Likewise, but of the texture only counts how opaque it is: letters and icons.
    void DrawMask(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_top, const Color& p_bottom);

    void Begin(const Matrix& p_view, bool p_hasDepth);  // by the camera
    void Flush();                                       // draws what has gathered

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace engine
