#pragma once

#include <memory>
#include <optional>

#include "engine/maths/Matrix.h"
#include "engine/maths/Rectangle.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/Texture.h"

namespace engine {

// The corner colors of a quad, interpolated between them.
struct Gradient {
    EXPOSE(Gradient, void, topLeft, topRight, bottomLeft, bottomRight)
public:
    Color topLeft, topRight, bottomLeft, bottomRight;

    static Gradient Down(const Color& p_top, const Color& p_bottom) { return {p_top, p_top, p_bottom, p_bottom}; }
    Gradient Part(const Rectangle& p_part) const;  // {0, 0, 1, 1} is all of it
};

// Batches 2D quads for a camera; later ones lie on top. Shapes, glyphs and icons share one draw call, which only a change of texture ends.
class QuadBatch {
public:
    // A rectangle with round corners, or a circle, with a vertical gradient.
    struct Shape {
        Rectangle place;
        float radius = 0;
        Color top, bottom;
        float border = 0;  // the width of an outline, inside the edge
        Color borderColor;
        float softness = 0;  // the width over which the edge fades out, for shadows and glows
    };

    QuadBatch();
    ~QuadBatch();

    // The state for the next quads.
    void SetFrame(const Matrix& p_toWorld);
    void SetClip(const Matrix& p_frame, const std::optional<Rectangle>& p_window);  // without a window nothing is clipped
    void SetAlpha(float p_alpha);
    void SetFill(const Rectangle& p_whole, float p_part, bool p_isRadial);  // shows only a part, from the left or clockwise from the top

    void Draw(const Shape& p_shape);
    // Draws a part of a texture: {0, 0, 1, 1} is all of it.
    void Draw(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_color, float p_radius = 0);
    void Draw(const Mask& p_mask, const Rectangle& p_place, const Gradient& p_colors);

    bool isInWorld() const;                      // whether it draws into the world rather than the interface
    const Quaternion& facing() const;            // the rotation of the camera
    float pixelsPerUnit() const;                 // at the origin of the current frame
    Vector2 Snap(const Vector2& p_point) const;  // rounds to whole pixels, unless the frame is rotated

    void Begin(const Matrix& p_view, bool p_hasDepth);  // called by the camera, once its canvas has been chosen
    // The same over a world that was drawn at a lower resolution, whose depth texture hides quads. The scale converts pixels to texels of that
    // texture.
    void BeginOverUpscaled(const Matrix& p_view, const Vector2& p_depthScale);
    void Flush();            // draws the quads that have been collected
    static int drawCalls();  // the number of draw calls since the program started

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace engine
