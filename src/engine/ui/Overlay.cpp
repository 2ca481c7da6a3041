/*
 * Draws texts and lines over the finished picture while the overlay steps run. Draw opens this
 * period, and calls to Text or Line outside it do nothing. The first call that draws opens a batch
 * in screen pixels, the following ones share it, and Draw flushes it at the end. Boxes and spheres
 * are made of lines, which are projected by the main camera.
 */
#include "engine/ui/Overlay.h"

#include "engine/object/Scheduler.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Label.h"

namespace engine {

static bool isDrawing = false;      // whether the OnOverlay steps are running
static QuadBatch* batch = nullptr;  // created when the first step draws something

// Returns the batch, whose coordinates are pixels from the lower left corner.
static QuadBatch& OpenBatch() {
    // Created once and never destroyed, so its destructor does not run at exit.
    static auto& own = *new QuadBatch;
    if (batch) return own;
    const Vector2 size{static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
    // Moves the origin from the middle of the screen to the lower left corner.
    const Matrix middle = Matrix::Of({-size.x / 2, -size.y / 2, 0}, {});
    own.Begin(Matrix::Orthographic(size.y / 2, size.x / size.y, -1, 1) * middle, false);
    return *(batch = &own);
}

void Overlay::Draw() {
    isDrawing = true;
    // Settings made by a step last for the later steps of this frame, but not into the next one.
    color = {};
    frame = {};
    textScale = {1, 1};
    Scheduler::RunSteps(Step::OVERLAY);
    isDrawing = false;
    if (batch) std::exchange(batch, nullptr)->Flush();
}

void Overlay::Text(const Vector2& p_corner, const std::string& p_text, float p_height) {
    if (!isDrawing) return;
    // One label serves all texts, so each call must set everything that an earlier one may have
    // changed. The empty size lets it measure the text without wrapping.
    static Label& label = SceneObject::Make("Overlay", SceneObject::Templates()).Add<Label>();
    label.text = WithoutMarks(p_text);
    label.size = {};
    label.height.height = p_height;
    label.align = TextAlign::LEFT;
    label.color = color;
    // The given corner is the upper left one, with y down. The label is centered on its position,
    // hence half its height below: on a screen 1000 high, y = 20 at scale 2 gives a top of 960.
    const float top = static_cast<float>(Screen::height()) - p_corner.y * textScale.y;
    label.object().SetLocalScale({textScale.x, textScale.y, 1});
    label.object().SetLocalPosition({p_corner.x * textScale.x, top - label.Measure().y * textScale.y / 2, 0});
    label.Draw(OpenBatch());
}

void Overlay::Line(const Vector3& p_from, const Vector3& p_to) {
    const Ref<Camera> camera = Camera::Main();
    if (!isDrawing || !camera) return;
    Vector3 from = frame * p_from, to = frame * p_to;
    const float fromRange = camera->WorldToViewport(from).z - camera->nearest, toRange = camera->WorldToViewport(to).z - camera->nearest;
    if (fromRange <= 0 && toRange <= 0) return;
    // Cuts the line just beyond the near plane, since points behind the camera would be projected
    // to wrong places. Ranges of -1 and 3 move the start a quarter of the way.
    if (fromRange < 0) from = Lerp(from, to, fromRange / (fromRange - toRange) + 1e-4f);
    if (toRange < 0) to = Lerp(to, from, toRange / (toRange - fromRange) + 1e-4f);

    const Vector3 start = camera->WorldToScreen(from), end = camera->WorldToScreen(to);
    const Vector3 offset = Vector3{end.x - start.x, end.y - start.y, 0};
    const Vector3 middle = Vector3{start.x, start.y, 0} + offset / 2;
    QuadBatch& own = OpenBatch();
    // The line is a flat quad, 2 pixels thick, turned about its middle. Texts use the same batch,
    // so frame, clip and alpha are set anew.
    own.SetFrame(Matrix::Of(middle, Quaternion::About(Vector3::FORWARD, std::atan2(offset.y, offset.x) * DEGREES)));
    own.SetClip({}, std::nullopt);
    own.SetAlpha(1);
    own.Draw({.place = Rectangle::Around({}, {offset.length(), 2}), .top = color, .bottom = color});
}

void Overlay::Box(const Vector3& p_center, const Vector3& p_size) {
    // The bits of the number choose the sides: 1 for x, 2 for y, 4 for z.
    const auto corner = [&](int p_number) {
        const Vector3 side{p_number & 1 ? 0.5f : -0.5f, p_number & 2 ? 0.5f : -0.5f, p_number & 4 ? 0.5f : -0.5f};
        return p_center + Scale(side, p_size);
    };
    // Connects corners that differ in one bit, starting where it is clear, so the 12 edges are
    // drawn once each.
    for (int i = 0; i < 8; ++i)
        for (const int axis : {1, 2, 4})
            if (!(i & axis)) Line(corner(i), corner(i | axis));
}

void Overlay::Sphere(const Vector3& p_center, float p_radius) {
    constexpr int PARTS = 32;
    // Three circles at right angles to each other suggest the sphere. The last part ends at 360
    // degrees and closes the circle.
    for (const auto& [right, up] :
         {std::pair(Vector3::RIGHT, Vector3::UP), std::pair(Vector3::UP, Vector3::FORWARD), std::pair(Vector3::FORWARD, Vector3::RIGHT)}) {
        const auto at = [&, &right = right, &up = up](int p_part) {
            const float angle = 360 / DEGREES * static_cast<float>(p_part) / PARTS;
            return p_center + (right * std::cos(angle) + up * std::sin(angle)) * p_radius;
        };
        for (int i = 0; i < PARTS; ++i) Line(at(i), at(i + 1));
    }
}

}  // namespace engine
