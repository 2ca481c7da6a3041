/*
 * Gathers flat quads as triangles in memory and draws them with one shader that handles shapes,
 * pictures and masks. AddQuad works the current frame, clip and alpha into the vertices, so
 * changing these does not need a flush. Take flushes when the texture changes. The view and the
 * depth setting are read only in Flush, so whatever has gathered must be flushed before Begin sets
 * others. Begin resets clip and alpha but keeps the frame.
 */
#include "engine/render/Brush.h"

#include <array>
#include <cstddef>
#include <cstring>
#include <vector>

#include "engine/render/Graphics.h"

namespace engine {

namespace {

constexpr const char* VERTEX = R"(
uniform mat4 view;
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 borderColor;
layout(location = 3) in vec2 part;      // of the texture
layout(location = 4) in vec2 inside;    // from the middle of the shape
layout(location = 5) in vec4 shape;     // half its size, its radius, its border
layout(location = 6) in vec3 manner;    // kind, softness, arc
layout(location = 7) in vec4 window;    // where it lies in the clipping window, and half of that one's size
out vec4 vColor;
out vec4 vBorderColor;
out vec2 vPart;
out vec2 vInside;
out vec2 vWindow;
flat out vec4 vShape;
flat out vec3 vManner;
flat out vec2 vWindowSize;
void main() {
    gl_Position = view * vec4(place, 1.0);
    vColor = color;
    vBorderColor = borderColor;
    vPart = part;
    vInside = inside;
    vShape = shape;
    vManner = manner;
    vWindow = window.xy;
    vWindowSize = window.zw;
})";

// A shape is cut out by its distance from the edge: with a half size of {10, 5} and a radius of 2,
// the point {10, 0} gives beyond = {2, -3} and a distance of 2 - 2 = 0, just on the edge, where
// half the opacity is left. fwidth tells how much the distance changes per pixel, so edges stay
// one pixel soft at any scale. atan gets x before y, so turns start at the top and run clockwise:
// the point {1, 0} is at 0.25.
constexpr const char* FRAGMENT = R"(
uniform sampler2D picture;
in vec4 vColor;
in vec4 vBorderColor;
in vec2 vPart;
in vec2 vInside;
in vec2 vWindow;
flat in vec4 vShape;
flat in vec3 vManner;
flat in vec2 vWindowSize;
out vec4 result;

// From the edge of a rectangle with round corners, negative inside.
float distanceTo(vec2 halfSize, float radius, vec2 point) {
    vec2 beyond = abs(point) - halfSize + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

void main() {
    vec4 texel = texture(picture, vPart);  // read by all, since neighbours tell how sharp it has to be
    vec4 color = vColor;
    if (vManner.x < 0.5) {
        float edge = distanceTo(vShape.xy, vShape.z, vInside);
        float pixel = max(fwidth(edge), 1e-5);
        if (vShape.w > 0.0) color = mix(color, vBorderColor, smoothstep(-pixel, pixel, edge + vShape.w));
        float soft = vManner.y;
        color.a *= soft > 0.0 ? 1.0 - smoothstep(-soft, soft, edge) : clamp(0.5 - edge / pixel, 0.0, 1.0);
        float turn = fract(atan(vInside.x, vInside.y) / 6.2831853);
        if (turn > vManner.z) color.a = 0.0;
    } else if (vManner.x < 1.5) {
        color *= texel;
    } else {
        color.a *= texel.a;
    }
    if (vWindowSize.x > 0.0) {
        vec2 within = vWindowSize - abs(vWindow);
        vec2 pixel = max(fwidth(vWindow), vec2(1e-5));
        color.a *= clamp(within.x / pixel.x + 0.5, 0.0, 1.0) * clamp(within.y / pixel.y + 0.5, 0.0, 1.0);
    }
    if (color.a <= 0.0) discard;
    result = color;
})";

// Its fields reach the shader as bare floats. A new one needs an `add` call in State and an input
// in VERTEX at the same location.
struct Vertex {
    Vector3 place;
    Color color, borderColor;
    Vector2 part, inside;
    std::array<float, 4> shape;
    Vector3 manner;
    std::array<float, 4> window;
};

// Goes to the shader as a float, which tells the kinds apart at 0.5 and 1.5; the order therefore
// matters.
enum Kind { SHAPE, PICTURE, MASK };

}  // namespace

struct Brush::State {
    Program program{VERTEX, FRAGMENT};
    GLuint array = 0, vertexBuffer = 0;
    std::vector<Vertex> vertices;
    Shared<Texture> texture;  // of what has gathered
    // Bound when a batch holds only shapes, which leave `texture` empty.
    const Shared<Texture> white = std::make_shared<Texture>();

    Matrix view, frame, toWindow;
    std::optional<Rectangle> window;
    float alpha = 1;
    bool hasDepth = false;

    State() {
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        glGenBuffers(1, &vertexBuffer);
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        // Counts the locations up from 0 by itself, so the order of the calls below has to match
        // the locations in VERTEX.
        auto add = [place = 0u](int p_count, std::size_t p_offset) mutable {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place++, p_count, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(p_offset));
        };
        add(3, offsetof(Vertex, place));
        add(4, offsetof(Vertex, color));
        add(4, offsetof(Vertex, borderColor));
        add(2, offsetof(Vertex, part));
        add(2, offsetof(Vertex, inside));
        add(4, offsetof(Vertex, shape));
        add(3, offsetof(Vertex, manner));
        add(4, offsetof(Vertex, window));
    }

    // The corners of a rectangle, whose colours run from top to bottom.
    void AddQuad(const Rectangle& p_place, const Rectangle& p_part, const Color& p_top, const Color& p_bottom, Vertex p_vertex) {
        std::array<Vertex, 4> corners;
        // Runs from the bottom left counter-clockwise: bottom right, top right, top left.
        for (std::size_t i = 0; i < 4; ++i) {
            const bool isRight = i == 1 || i == 2, isTop = i >= 2;
            const Vector2 point{isRight ? p_place.right : p_place.left, isTop ? p_place.top : p_place.bottom};
            Vertex& vertex = corners[i] = p_vertex;
            vertex.place = frame * Vector3{point.x, point.y, 0};
            vertex.color = isTop ? p_top : p_bottom;
            // Worked in at once, so a later SetAlpha leaves what has gathered alone.
            vertex.color.a *= alpha;
            vertex.borderColor.a *= alpha;
            vertex.part = {isRight ? p_part.right : p_part.left, isTop ? p_part.top : p_part.bottom};
            // Measured in the frame's own units, as the shape's size and radius are, so turning or
            // scaling the frame does not distort the edge.
            vertex.inside = point - p_place.center();
            // The window's size then stays 0, by which the shader knows not to clip. This needs
            // p_vertex to come in zeroed.
            if (!window) continue;
            const Vector3 within = toWindow * vertex.place;
            // For a window from 0 to 100, a point at 30 gives -20 and a half size of 50; the
            // shader finds 50 - 20 = 30 left to the edge.
            vertex.window = {within.x - window->center().x, within.y - window->center().y, window->width() / 2, window->height() / 2};
        }
        // Two triangles that share the diagonal from corner 0 to corner 2.
        for (const std::size_t i : {0u, 1u, 2u, 0u, 2u, 3u}) vertices.push_back(corners[i]);
    }

    void Take(const Shared<Texture>& p_texture, Brush& p_brush) {
        // Shapes do not call Take and ignore the texel, so they join any batch, and shapes
        // gathered before the first picture go out with it in the right order.
        if (texture != p_texture && !vertices.empty() && texture) p_brush.Flush();
        texture = p_texture;
    }
};

Brush::Brush() : state(std::make_unique<State>()) {}
Brush::~Brush() = default;

void Brush::Begin(const Matrix& p_view, bool p_hasDepth) {
    state->view = p_view;
    state->hasDepth = p_hasDepth;
    state->window.reset();
    state->alpha = 1;
}

void Brush::SetFrame(const Matrix& p_toWorld) { state->frame = p_toWorld; }
void Brush::SetAlpha(float p_alpha) { state->alpha = p_alpha; }

void Brush::SetClip(const Matrix& p_frame, const std::optional<Rectangle>& p_window) {
    state->window = p_window;
    // World places go back into the window's own frame, so a turned window clips along its own
    // sides. Without a window the old matrix stays but is not read.
    if (p_window) state->toWindow = p_frame.inverse();
}

void Brush::Draw(const Shape& p_shape) {
    const Vector2 half = p_shape.place.size() / 2;
    Vertex vertex{};
    vertex.borderColor = p_shape.borderColor;
    // The radius is at most half the shorter side: 50 on a place of 40 by 20 becomes 10, which
    // gives round ends. A square becomes a circle in this way.
    vertex.shape = {half.x, half.y, std::min({p_shape.radius, half.x, half.y}), p_shape.border};
    // Turns stay within 0 to 1, so an arc of 2 cuts nothing off, not even through rounding at the
    // seam.
    vertex.manner = {SHAPE, p_shape.softness, p_shape.arc >= 1 ? 2 : p_shape.arc};
    const float reach = p_shape.softness + 1;  // the edge needs room to fade
    // Only the quad grows; the size in vertex.shape stays that of the shape. A softness of 4 adds
    // 5 units on each side.
    const Rectangle place{p_shape.place.left - reach, p_shape.place.bottom - reach, p_shape.place.right + reach, p_shape.place.top + reach};
    state->AddQuad(place, {}, p_shape.top, p_shape.bottom, vertex);
}

void Brush::Draw(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_color) {
    state->Take(p_texture, *this);
    Vertex vertex{};
    vertex.manner = {PICTURE, 0, 2};
    state->AddQuad(p_place, p_part, p_color, p_color, vertex);
}

void Brush::DrawMask(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_top, const Color& p_bottom) {
    state->Take(p_texture, *this);
    Vertex vertex{};
    vertex.manner = {MASK, 0, 2};
    state->AddQuad(p_place, p_part, p_top, p_bottom, vertex);
}

void Brush::Flush() {
    if (state->vertices.empty()) return;
    // A mirrored frame, or one seen from behind, turns the triangles around, and they must still
    // show.
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Alpha has factors of its own, so that opacity adds up in the canvas: 0.5 over 0.5 gives 0.5
    // + 0.5 * 0.5 = 0.75.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    (state->hasDepth ? glEnable : glDisable)(GL_DEPTH_TEST);
    // Depth is tested but not written, so flat things in one plane do not hide each other and the
    // order of drawing decides.
    glDepthMask(GL_FALSE);

    state->program.Use();
    state->program.Set("view", state->view);
    state->program.Set("picture", 0);
    (state->texture ? state->texture : state->white)->state().Use(0);
    glBindVertexArray(state->array);
    glBindBuffer(GL_ARRAY_BUFFER, state->vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(state->vertices.size() * sizeof(Vertex)), state->vertices.data(), GL_STREAM_DRAW);
    glDrawArrays(GL_TRIANGLES, 0, static_cast<GLsizei>(state->vertices.size()));
    // Clearing the depth buffer obeys this mask too, so it must not stay off.
    glDepthMask(GL_TRUE);
    state->vertices.clear();
    // Lets go of the texture, and the next Take starts a batch without flushing.
    state->texture = nullptr;
}

}  // namespace engine
