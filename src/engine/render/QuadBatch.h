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
    // A rectangle with round corners, or a circle. Its color runs from the top to the bottom one.
    struct Shape {
        Rectangle place;
        float radius = 0;
        Color top, bottom;
        float border = 0;  // its width, inside the edge
        Color borderColor;
        float softness = 0;  // how far the edge fades out, for shadows and glows
    };

    QuadBatch();
    ~QuadBatch();

    // These hold for what is drawn next.
    void SetFrame(const Matrix& p_toWorld);
    void SetClip(const Matrix& p_frame, const std::optional<Rectangle>& p_window);  // none: all of it shows
    void SetAlpha(float p_alpha);
    void SetFill(const Rectangle& p_whole, float p_part, bool p_isRadial);  // shows so much from the left, or clockwise from the top

    void Draw(const Shape& p_shape);
    // A part of a texture: {0, 0, 1, 1} is all of it.
    void Draw(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_color, float p_radius = 0);
    void Draw(const Mask& p_mask, const Rectangle& p_place, const Gradient& p_colors);

    bool isInWorld() const;                      // rather than on the interface
    const Quaternion& facing() const;            // of the camera
    float pixelsPerUnit() const;                 // of the present frame, at its origin
    Vector2 Snap(const Vector2& p_point) const;  // to whole pixels, if the frame stands upright

    void Begin(const Matrix& p_view, bool p_hasDepth);  // by the camera, once it is known what is drawn into
    // Likewise, over a world that was drawn at a lower resolution: its depth texture hides quads. The scale is from our pixels to its texels.
    void BeginOverUpscaled(const Matrix& p_view, const Vector2& p_depthScale);
    void Flush();            // draws what has gathered
    static int drawCalls();  // since the program started

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace engine
