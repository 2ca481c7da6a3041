#include "engine/render/QuadBatch.h"

#include <array>
#include <cstddef>
#include <vector>

#include "engine/object/Register.h"
#include "engine/render/Graphics.h"

namespace engine {

REGISTER(Gradient)

Gradient Gradient::Part(const Rectangle& p_part) const {
    const auto at = [this](float p_x, float p_y) { return Lerp(Lerp(bottomLeft, bottomRight, p_x), Lerp(topLeft, topRight, p_x), p_y); };
    return {at(p_part.left, p_part.top), at(p_part.right, p_part.top), at(p_part.left, p_part.bottom), at(p_part.right, p_part.bottom)};
}

namespace {

constexpr const char* VERTEX = R"(
uniform mat4 view;
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 borderColor;
layout(location = 3) in vec3 part;    // of the texture, or of a page of masks
layout(location = 4) in vec2 inside;  // from the middle of the shape
layout(location = 5) in vec4 shape;   // half its size, its radius, its border
layout(location = 6) in vec2 manner;  // kind, softness
layout(location = 7) in vec4 fill;    // from the middle of the whole, how much shows, whether clockwise
layout(location = 8) in vec4 window;  // where it lies in the clipping window, and half of that one's size
out vec4 vColor;
out vec4 vBorderColor;
out vec3 vPart;
out vec2 vInside;
out vec2 vFill;
out vec2 vWindow;
flat out vec4 vShape;
flat out vec2 vManner;
flat out vec2 vFillManner;
flat out vec2 vWindowSize;
void main() {
    gl_Position = view * vec4(place, 1.0);
    vColor = color;
    vBorderColor = borderColor;
    vPart = part;
    vInside = inside;
    vShape = shape;
    vManner = manner;
    vFill = fill.xy;
    vFillManner = fill.zw;
    vWindow = window.xy;
    vWindowSize = window.zw;
})";

constexpr const char* FRAGMENT = R"(
precision highp sampler2DArray;
uniform sampler2D picture;
uniform sampler2DArray masks;
in vec4 vColor;
in vec4 vBorderColor;
in vec3 vPart;
in vec2 vInside;
in vec2 vFill;
in vec2 vWindow;
flat in vec4 vShape;
flat in vec2 vManner;
flat in vec2 vFillManner;
flat in vec2 vWindowSize;
out vec4 result;

// From the edge of a rectangle with round corners, negative inside.
float distanceTo(vec2 halfSize, float radius, vec2 point) {
    vec2 beyond = abs(point) - halfSize + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

// How much of a pixel lies inside an edge at a distance.
float cover(float edge, float pixel) { return clamp(0.5 - edge / pixel, 0.0, 1.0); }

#ifdef UPSCALED
uniform sampler2D depths;
uniform vec2 depthScale;

// The farthest of the four texels around the pixel counts, so that a sign does not z-fight with the wall that it hangs on.
bool isOccluded() {
    vec2 at = gl_FragCoord.xy * depthScale - 0.5;
    ivec2 low = max(ivec2(floor(at)), 0), high = min(ivec2(floor(at)) + 1, textureSize(depths, 0) - 1);
    float lower = max(texelFetch(depths, low, 0).x, texelFetch(depths, ivec2(high.x, low.y), 0).x);
    float upper = max(texelFetch(depths, high, 0).x, texelFetch(depths, ivec2(low.x, high.y), 0).x);
    return gl_FragCoord.z > max(lower, upper);
}
#else
bool isOccluded() { return false; }
#endif

void main() {
    vec2 acrossX = dFdx(vPart.xy), acrossY = dFdy(vPart.xy);
    vec2 pixel = max(fwidth(vInside), vec2(1e-5)), windowPixel = max(fwidth(vWindow), vec2(1e-5));
    vec4 color = vColor;
    bool isClockwise = vFillManner.y > 0.5;
    float missing = 1.0 - vFillManner.x;

    if (vManner.x > 1.5) {
        color.a *= textureLod(masks, vPart, 0.0).r;
    } else {
        float edge = distanceTo(vShape.xy, vShape.z, vInside);
        // A shape that is filled in part keeps its round end.
        if (missing > 0.0 && !isClockwise) edge = max(edge, distanceTo(vShape.xy, vShape.z, vInside + vec2(missing * 2.0 * vShape.x, 0.0)));
        float width = (pixel.x + pixel.y) * 0.5, soft = vManner.y;
        if (vShape.w > 0.0) color = mix(vBorderColor, color, cover(edge + vShape.w, width));
        color.a *= soft > 0.0 ? 1.0 - smoothstep(-soft, soft, edge) : cover(edge, width);
        if (vManner.x > 0.5) color *= textureGrad(picture, vPart.xy, acrossX, acrossY);
    }

    if (isClockwise) {
        float turn = fract(atan(vFill.x, vFill.y) / 6.2831853);
        float width = pixel.x / (6.2831853 * max(length(vFill), 1e-3));
        if (missing > 0.0) color.a *= cover(turn - vFillManner.x, width) * cover(-turn, width);
    } else if (vManner.x > 1.5) {
        color.a *= cover(vFill.x, pixel.x);
    }
    if (vWindowSize.x > 0.0) {
        vec2 beyond = abs(vWindow) - vWindowSize;
        color.a *= cover(beyond.x, windowPixel.x) * cover(beyond.y, windowPixel.y);
    }
    if (color.a <= 0.0 || isOccluded()) discard;
    result = color;
})";

struct Bytes {
    std::array<std::uint8_t, 4> channels{};

    Bytes() = default;
    Bytes(const Color& p_color, float p_alpha) {
        const auto toByte = [](float p_channel) { return static_cast<std::uint8_t>(std::clamp(p_channel, 0.f, 1.f) * 255 + 0.5f); };
        channels = {toByte(p_color.r), toByte(p_color.g), toByte(p_color.b), toByte(p_color.a * p_alpha)};
    }
};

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

enum Kind { SHAPE, PICTURE, MASK };

int callCount = 0;

}  // namespace

static const Program& UpscaledProgram() {
    static const auto& program = *new Program(VERTEX, std::string("#define UPSCALED\n") + FRAGMENT);
    return program;
}

struct QuadBatch::State {
    std::optional<Vector2> depthScale;  // only over an upscaled world
    Program program{VERTEX, FRAGMENT};
    GLuint array = 0, vertexBuffer = 0, indexBuffer = 0;
    std::vector<QuadVertex> vertices;  // four for each
    std::vector<std::uint32_t> indices;
    Shared<Texture> texture;  // of what has gathered
    const Shared<Texture> white = std::make_shared<Texture>();

    Matrix view;
    bool hasDepth = false;
    Quaternion facing;
    Vector2 pixels;  // size of the picture

    Matrix frame, clipFrame, toWindow;
    std::optional<Rectangle> window;
    Rectangle fillWhole;
    float alpha = 1, fillPart = 1;
    bool isFillRadial = false;

    State() {
        glGenVertexArrays(1, &array);
        glBindVertexArray(array);
        glGenBuffers(1, &vertexBuffer);
        glGenBuffers(1, &indexBuffer);
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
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

    void AddQuad(const Rectangle& p_place, const Rectangle& p_part, int p_page, const Gradient& p_colors, QuadVertex p_vertex) {
        const auto first = static_cast<std::uint32_t>(vertices.size());
        for (int i = 0; i < 4; ++i) {
            const bool isRight = i == 1 || i == 2, isTop = i >= 2;
            const Vector2 point{isRight ? p_place.right : p_place.left, isTop ? p_place.top : p_place.bottom};
            QuadVertex& vertex = vertices.emplace_back(p_vertex);
            vertex.place = frame * Vector3{point.x, point.y, 0};
            vertex.color = {isTop ? isRight ? p_colors.topRight : p_colors.topLeft : isRight ? p_colors.bottomRight : p_colors.bottomLeft, alpha};
            vertex.part = {isRight ? p_part.right : p_part.left, isTop ? p_part.top : p_part.bottom, static_cast<float>(p_page)};
            vertex.inside = point - p_place.center();
            vertex.fill = FillAt(point);
            if (!window) continue;
            const Vector3 within = toWindow * vertex.place;
            vertex.window = {within.x - window->center().x, within.y - window->center().y, window->width() / 2, window->height() / 2};
        }
        for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(first + corner);
    }

    // Clockwise it is the way from the middle, which tells the angle, and otherwise that from the end of what shows.
    std::array<float, 4> FillAt(const Vector2& p_point) const {
        if (fillPart >= 1) return {-1e6f, 0, 1, 0};
        if (!isFillRadial) return {p_point.x - fillWhole.left - fillPart * fillWhole.width(), 0, fillPart, 0};
        const Vector2 offset = p_point - fillWhole.center();
        return {offset.x, offset.y, fillPart, 1};
    }

    Vector2 ToPixels(const Vector2& p_point) const {
        const Vector3 seen = view * (frame * Vector3{p_point.x, p_point.y, 0});
        return {(seen.x + 1) / 2 * pixels.x, (seen.y + 1) / 2 * pixels.y};
    }
};

QuadBatch::QuadBatch() : state(std::make_unique<State>()) {}
QuadBatch::~QuadBatch() = default;

int QuadBatch::drawCalls() { return callCount; }

void QuadBatch::Begin(const Matrix& p_view, bool p_hasDepth) {
    GlyphAtlas::MakeRoom();
    std::array<GLint, 4> viewport{};
    glGetIntegerv(GL_VIEWPORT, viewport.data());
    state->view = p_view;
    state->hasDepth = p_hasDepth;
    state->depthScale.reset();
    state->pixels = {static_cast<float>(viewport[2]), static_cast<float>(viewport[3])};
    const auto& cells = p_view.cells;
    const Vector3 right{cells[0], cells[4], cells[8]}, up{cells[1], cells[5], cells[9]};
    state->facing = Quaternion::Looking(Cross(right, up), up);
    state->window.reset();
    state->alpha = state->fillPart = 1;
}

void QuadBatch::BeginOverUpscaled(const Matrix& p_view, const Vector2& p_depthScale) {
    Begin(p_view, true);
    state->depthScale = p_depthScale;
}

void QuadBatch::SetFrame(const Matrix& p_toWorld) { state->frame = p_toWorld; }
void QuadBatch::SetAlpha(float p_alpha) { state->alpha = p_alpha; }

void QuadBatch::SetClip(const Matrix& p_frame, const std::optional<Rectangle>& p_window) {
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
    if (std::abs(right.y) > 1e-3f || right.x <= 0) return p_point;
    const Vector2 pixel = state->ToPixels(p_point);
    return p_point + Vector2{std::floor(pixel.x + 0.5f) - pixel.x, std::floor(pixel.y + 0.5f) - pixel.y} / right.x;
}

void QuadBatch::Draw(const Shape& p_shape) {
    const Vector2 half = p_shape.place.size() / 2;
    if (half.x <= 0 || half.y <= 0) return;
    QuadVertex vertex{};
    vertex.borderColor = {p_shape.borderColor, state->alpha};
    vertex.shape = {half.x, half.y, std::min({p_shape.radius, half.x, half.y}), p_shape.border};
    vertex.manner = {SHAPE, p_shape.softness};
    const float reach = p_shape.softness + 1;  // the edge needs room to fade
    const Rectangle place{p_shape.place.left - reach, p_shape.place.bottom - reach, p_shape.place.right + reach, p_shape.place.top + reach};
    state->AddQuad(place, {}, 0, Gradient::Down(p_shape.top, p_shape.bottom), vertex);
}

void QuadBatch::Draw(const Shared<Texture>& p_texture, const Rectangle& p_place, const Rectangle& p_part, const Color& p_color, float p_radius) {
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
    if (state->indices.empty()) return;
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    (state->hasDepth && !state->depthScale ? glEnable : glDisable)(GL_DEPTH_TEST);
    glDepthMask(GL_FALSE);

    const Program& program = state->depthScale ? UpscaledProgram() : state->program;
    program.Use();
    program.Set("view", state->view);
    program.Set("picture", 0);
    program.Set("masks", 1);
    if (state->depthScale) program.Set("depthScale", *state->depthScale);
    GlyphAtlas::Use(1);
    (state->texture ? state->texture : state->white)->state().Use(0);
    glBindVertexArray(state->array);
    glBindBuffer(GL_ARRAY_BUFFER, state->vertexBuffer);
    const auto hand = [](GLenum p_buffer, const auto& p_list) {
        glBufferData(p_buffer, static_cast<GLsizeiptr>(p_list.size() * sizeof(p_list[0])), p_list.data(), GL_STREAM_DRAW);
    };
    hand(GL_ARRAY_BUFFER, state->vertices);
    hand(GL_ELEMENT_ARRAY_BUFFER, state->indices);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(state->indices.size()), GL_UNSIGNED_INT, nullptr);
    glDepthMask(GL_TRUE);
    ++callCount;
    state->vertices.clear();
    state->indices.clear();
    state->texture = nullptr;
}

}  // namespace engine
