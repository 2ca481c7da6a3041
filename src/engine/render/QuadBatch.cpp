/*
 * Collects quads on the CPU and hands them to OpenGL in a single call when Flush runs. Begin has
 * to come first, since it takes the view and the canvas size. SetFrame, SetAlpha, SetClip and
 * SetFill only change state that AddQuad bakes into the vertices of later quads, so they never end
 * a batch. The view, the depth scale and the texture apply to the batch as a whole and are read at
 * Flush, so collected quads must be flushed before the next Begin replaces the view.
 */
#include "engine/render/QuadBatch.h"

#include <array>
#include <cstddef>
#include <vector>

#include "engine/data/Files.h"
#include "engine/object/Register.h"
#include "engine/render/Graphics.h"

namespace engine {

REGISTER(Gradient)

Gradient Gradient::Part(const Rectangle& p_part) const {
    // Interpolates along the bottom and top edges first, then between them, with y counting up
    // from the bottom. For the left half, {0, 0, 0.5, 1}, the new top right corner is halfway
    // between topLeft and topRight.
    const auto at = [this](float p_x, float p_y) { return Lerp(Lerp(bottomLeft, bottomRight, p_x), Lerp(topLeft, topRight, p_x), p_y); };
    return {at(p_part.left, p_part.top), at(p_part.right, p_part.top), at(p_part.left, p_part.bottom), at(p_part.right, p_part.bottom)};
}

namespace {

struct Bytes {
    std::array<std::uint8_t, 4> channels{};

    Bytes() = default;
    Bytes(const Color& p_color, float p_alpha) {
        // Clamps first, because converting a float outside the byte's range is undefined, then
        // rounds to the nearest: 0.5 becomes 127.5 + 0.5 = 128.
        const auto toByte = [](float p_channel) { return static_cast<std::uint8_t>(std::clamp(p_channel, 0.f, 1.f) * 255 + 0.5f); };
        channels = {toByte(p_color.r), toByte(p_color.g), toByte(p_color.b), toByte(p_color.a * p_alpha)};
    }
};

// The vertex format of assets/Shaders/Quad.vert.
struct QuadVertex {
    Vector3 place;
    Bytes color, borderColor;
    Vector3 part;
    Vector2 inside;
    std::array<float, 4> shape;
    Vector2 manner;
    std::array<float, 4> fill;
    std::array<float, 4> window;
};

// Goes to the shader as a float, in the first component of manner, so that all kinds can share a
// draw call.
enum Kind { SHAPE, PICTURE, MASK };

// Shared by all batches.
int callCount = 0;

// Each variant is compiled when it is first needed and never deleted, so the references stay valid
// for every batch.
const Program& QuadProgram(bool p_isOverUpscaled) {
    const auto make = [](const std::string& p_settings) {
        return new Program("Quad", Files::Read("assets/Shaders/Quad.vert"), p_settings + Files::Read("assets/Shaders/Quad.frag"));
    };
    if (p_isOverUpscaled) {
        static const Program& upscaled = *make("#define UPSCALED\n");
        return upscaled;
    }
    static const Program& plain = *make("");
    return plain;
}

}  // namespace

struct QuadBatch::State {
    std::optional<Vector2> depthScale;  // set when quads are drawn over an upscaled world
    GLuint array = 0, vertexBuffer = 0, indexBuffer = 0;
    std::vector<QuadVertex> vertices;  // four for each quad
    std::vector<std::uint32_t> indices;
    Shared<Texture> texture;  // of the quads that wait to be drawn
    // Bound when no waiting quad has brought a texture, so that unit 0 always has one.
    const Shared<Texture> white = std::make_shared<Texture>();

    Matrix view;
    bool hasDepth = false;
    Quaternion facing;
    Vector2 pixels;  // the size of the canvas

    // Maps the plane of the quads to the world; toWindow is the inverse of clipFrame and leads
    // from the world to the plane of the clip window.
    Matrix frame, clipFrame, toWindow;
    std::optional<Rectangle> window;
    Rectangle fillWhole;
    float alpha = 1, fillPart = 1;
    bool isFillRadial = false;

    // Needs a current OpenGL context. The vertex array remembers the index buffer and the buffer
    // behind each attribute, but not the GL_ARRAY_BUFFER binding itself, so Flush binds only that
    // one again.
    State() {
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        glGenBuffers(1, &vertexBuffer);
        glGenBuffers(1, &indexBuffer);
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        // Numbers the attributes from 0 in the order of the calls below, which therefore must
        // match the shader's inputs. Bytes are normalized, so 255 arrives as 1.
        auto add = [place = 0u](int p_count, std::size_t p_offset, GLenum p_type = GL_FLOAT) mutable {
            glEnableVertexAttribArray(place);
            glVertexAttribPointer(place++, p_count, p_type, p_type == GL_UNSIGNED_BYTE, sizeof(QuadVertex), reinterpret_cast<const void*>(p_offset));
        };
        add(3, offsetof(QuadVertex, place));
        add(4, offsetof(QuadVertex, color), GL_UNSIGNED_BYTE);
        add(4, offsetof(QuadVertex, borderColor), GL_UNSIGNED_BYTE);
        add(3, offsetof(QuadVertex, part));
        add(2, offsetof(QuadVertex, inside));
        add(4, offsetof(QuadVertex, shape));
        add(2, offsetof(QuadVertex, manner));
        add(4, offsetof(QuadVertex, fill));
        add(4, offsetof(QuadVertex, window));
    }

    // Corners run bottom left, bottom right, top right, top left. p_vertex brings the values that
    // all four share, and the rest is filled in here.
    void AddQuad(const Rectangle& p_place, const Rectangle& p_part, int p_page, const Gradient& p_colors, QuadVertex p_vertex) {
        const auto first = static_cast<std::uint32_t>(vertices.size());
        for (int i = 0; i < 4; ++i) {
            const bool isRight = i == 1 || i == 2, isTop = i >= 2;
            const Vector2 point{isRight ? p_place.right : p_place.left, isTop ? p_place.top : p_place.bottom};
            QuadVertex& vertex = vertices.emplace_back(p_vertex);
            // Transforming here rather than in the shader lets quads with different frames share a
            // draw call.
            vertex.place = frame * Vector3{point.x, point.y, 0};
            vertex.color = {isTop ? isRight ? p_colors.topRight : p_colors.topLeft : isRight ? p_colors.bottomRight : p_colors.bottomLeft, alpha};
            vertex.part = {isRight ? p_part.right : p_part.left, isTop ? p_part.top : p_part.bottom, static_cast<float>(p_page)};
            vertex.inside = point - p_place.center();
            vertex.fill = FillAt(point);
            if (!window) continue;
            // The window may lie in another frame than the quad, so the corner goes through the
            // world into the window's plane. What is stored is its offset from the window's
            // center, then the window's half size.
            const Vector3 within = toWindow * vertex.place;
            vertex.window = {within.x - window->center().x, within.y - window->center().y, window->width() / 2, window->height() / 2};
        }
        // Two triangles that share the diagonal from corner 0 to corner 2. The second quad of a
        // batch starts at vertex 4 and gets 4, 5, 6, 4, 6, 7.
        for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(first + corner);
    }

    // For a radial fill the offset from the center, which determines the angle; otherwise the distance from the end of the filled part.
    std::array<float, 4> FillAt(const Vector2& p_point) const {
        // A full fill puts every point far inside the filled part, so nothing is cut off.
        if (fillPart >= 1) return {-1e6f, 0, 1, 0};
        // Negative inside the filled part. With a left edge of -100, a width of 200 and a part of
        // 0.25, x = -100 gives -50, x = -50 gives 0 and x = 100 gives 150.
        if (!isFillRadial) return {p_point.x - fillWhole.left - fillPart * fillWhole.width(), 0, fillPart, 0};
        const Vector2 offset = p_point - fillWhole.center();
        return {offset.x, offset.y, fillPart, 1};
    }

    // Maps -1 to 1 on the canvas to 0 up to its size in pixels: 0 on a canvas 1920 wide becomes
    // 960.
    Vector2 ToPixels(const Vector2& p_point) const {
        const Vector3 seen = view * (frame * Vector3{p_point.x, p_point.y, 0});
        return {(seen.x + 1) / 2 * pixels.x, (seen.y + 1) / 2 * pixels.y};
    }
};

QuadBatch::QuadBatch() : state(std::make_unique<State>()) {}
// Defined here because the unique_ptr can only delete State where that type is complete.
QuadBatch::~QuadBatch() = default;

int QuadBatch::drawCalls() { return callCount; }

// Reads the canvas size from the current viewport, which must be set before. The frame is not
// reset and stays as it was last set.
void QuadBatch::Begin(const Matrix& p_view, bool p_hasDepth) {
    GlyphAtlas::MakeRoom();
    std::array<GLint, 4> viewport{};
    glGetIntegerv(GL_VIEWPORT, viewport.data());
    state->view = p_view;
    state->hasDepth = p_hasDepth;
    state->depthScale.reset();
    state->pixels = {static_cast<float>(viewport[2]), static_cast<float>(viewport[3])};
    // The first two rows of the view matrix point along the camera's right and up, with lengths
    // that come from the projection.
    const auto& cells = p_view.cells;
    const Vector3 right{cells[0], cells[4], cells[8]}, up{cells[1], cells[5], cells[9]};
    state->facing = Quaternion::Looking(Cross(right, up), up);
    state->window.reset();
    state->alpha = state->fillPart = 1;
}

void QuadBatch::BeginOverUpscaled(const Matrix& p_view, const Vector2& p_depthScale) {
    // Has to come before the scale is stored, since Begin clears it.
    Begin(p_view, true);
    state->depthScale = p_depthScale;
}

void QuadBatch::SetFrame(const Matrix& p_toWorld) { state->frame = p_toWorld; }
void QuadBatch::SetAlpha(float p_alpha) { state->alpha = p_alpha; }

void QuadBatch::SetClip(const Matrix& p_frame, const std::optional<Rectangle>& p_window) {
    // The inverse is computed only when the frame changes or no window was set before. The second
    // case matters because a call without a window stores its frame but leaves toWindow as it was.
    if (p_window && (!state->window || state->clipFrame.cells != p_frame.cells)) state->toWindow = p_frame.inverse();
    state->clipFrame = p_frame;
    state->window = p_window;
}

void QuadBatch::SetFill(const Rectangle& p_whole, float p_part, bool p_isRadial) {
    state->fillWhole = p_whole;
    state->fillPart = p_part;
    state->isFillRadial = p_isRadial;
}

bool QuadBatch::isInWorld() const { return state->hasDepth; }
const Quaternion& QuadBatch::facing() const { return state->facing; }

float QuadBatch::pixelsPerUnit() const { return (state->ToPixels({0, 1}) - state->ToPixels({})).length(); }

Vector2 QuadBatch::Snap(const Vector2& p_point) const {
    const Vector2 right = state->ToPixels({1, 0}) - state->ToPixels({});
    // Leaves the point alone unless the frame's x axis runs level to the right; this also keeps
    // the division below away from zero.
    if (std::abs(right.y) > 1e-3f || right.x <= 0) return p_point;
    const Vector2 pixel = state->ToPixels(p_point);
    // Converts the pixel correction back to units with the horizontal scale for both axes. At 2
    // pixels per unit, a point at pixel 10.3 moves by -0.3 / 2 = -0.15 units.
    return p_point + Vector2{std::floor(pixel.x + 0.5f) - pixel.x, std::floor(pixel.y + 0.5f) - pixel.y} / right.x;
}

void QuadBatch::Draw(const Shape& p_shape) {
    const Vector2 half = p_shape.place.size() / 2;
    if (half.x <= 0 || half.y <= 0) return;
    QuadVertex vertex{};
    vertex.borderColor = {p_shape.borderColor, state->alpha};
    // A radius beyond the shorter half side is cut to it, so a 40 by 20 shape with radius 100 gets
    // 10 and round ends.
    vertex.shape = {half.x, half.y, std::min({p_shape.radius, half.x, half.y}), p_shape.border};
    vertex.manner = {SHAPE, p_shape.softness};
    const float reach = p_shape.softness + 1;  // the shape needs a margin for its soft edge
    const Rectangle place{p_shape.place.left - reach, p_shape.place.bottom - reach, p_shape.place.right + reach, p_shape.place.top + reach};
    state->AddQuad(place, {}, 0, Gradient::Down(p_shape.top, p_shape.bottom), vertex);
}

void QuadBatch::Draw(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_color, float p_radius) {
    // Only one texture can be bound per call, so a different one draws the waiting quads first,
    // which also keeps their order. Shapes and glyphs set none, so the first picture can join
    // them.
    if (state->texture && state->texture != p_texture) Flush();
    state->texture = p_texture;
    const Vector2 half = p_place.size() / 2;
    QuadVertex vertex{};
    vertex.shape = {half.x, half.y, std::min({p_radius, half.x, half.y}), 0};
    vertex.manner = {PICTURE, 0};
    state->AddQuad(p_place, p_part, 0, Gradient::Down(p_color, p_color), vertex);
}

void QuadBatch::Draw(const Mask& p_mask, const Rectangle& p_place, const Gradient& p_colors) {
    QuadVertex vertex{};
    vertex.manner = {MASK, 0};
    state->AddQuad(p_place, p_mask.part, p_mask.page, p_colors, vertex);
}

void QuadBatch::Flush() {
    // An empty batch costs no draw call and is not counted.
    if (state->indices.empty()) return;
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // Alpha has its own factors so that coverage adds up: half over half gives 0.5 + 0.5 * 0.5 =
    // 0.75.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    (state->hasDepth && !state->depthScale ? glEnable : glDisable)(GL_DEPTH_TEST);
    // Blended quads must not hide each other by depth, as their order in the batch decides what is
    // on top.
    glDepthMask(GL_FALSE);

    const Program& program = QuadProgram(state->depthScale.has_value());
    program.Use();
    program.Set("toPicture", state->view);
    program.Set("picture", 0);
    program.Set("masks", 1);
    if (state->depthScale) program.Set("depthScale", *state->depthScale);
    GlyphAtlas::Use(1);
    (state->texture ? state->texture : state->white)->state().Use(0);
    glBindVertexArray(state->array);
    glBindBuffer(GL_ARRAY_BUFFER, state->vertexBuffer);
    const auto hand = [](GLenum p_buffer, const auto& p_list) {
        // Allocates new storage at each flush, so the driver need not wait for an earlier draw
        // that still reads the old one.
        glBufferData(p_buffer, static_cast<GLsizeiptr>(p_list.size() * sizeof(p_list[0])), p_list.data(), GL_STREAM_DRAW);
    };
    hand(GL_ARRAY_BUFFER, state->vertices);
    hand(GL_ELEMENT_ARRAY_BUFFER, state->indices);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(state->indices.size()), GL_UNSIGNED_INT, nullptr);
    // The mask also governs glClear, so leaving it off would keep the depth buffer from being
    // cleared.
    glDepthMask(GL_TRUE);
    ++callCount;
    // Clearing keeps the memory of both lists for the next batch.
    state->vertices.clear();
    state->indices.clear();
    state->texture = nullptr;
}

}  // namespace engine
