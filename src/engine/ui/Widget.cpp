/*
 * Keeps a list of the enabled widgets and draws them with the alpha, clipping and rotation they
 * take from their ancestors. Enabling or disabling a widget raises a shared version, and a move
 * resets the widget's own; either makes it search for its ancestors again when next asked. Drawing
 * goes from Draw, which settles the order, to DrawAlone, which sets up the batch, and on to the
 * subclass's Paint.
 */
#include "engine/ui/Widget.h"

#include <algorithm>

#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Scrolling.h"

namespace engine {

REGISTER(Widget)

static auto& widgets = *new std::vector<Widget*>;
// Starts at 1, because 0 in knownAround means that the ancestors are unknown.
static int version = 1;  // rises when the list changes

const std::vector<Widget*>& Widget::All() { return widgets; }

void Widget::OnEnable() {
    FlatRenderer::OnEnable();
    listIndex = widgets.size();
    widgets.push_back(this);
    const Vector2 measured = Measure();
    arrangedSize = measured == size ? size : Vector2();  // a text may have changed while the widget was disabled
    ++version;
    ArrangeLater(object());
}

void Widget::OnDisable() {
    FlatRenderer::OnDisable();
    // The last widget fills the gap, so removal takes constant time but the list keeps no lasting
    // order.
    widgets[listIndex] = widgets.back();
    widgets[listIndex]->listIndex = listIndex;
    widgets.pop_back();
    ++version;
    ArrangeLater(object());
}

void Widget::SetWidth(float p_width) {
    // The height is scaled while the old width is still known: 200 by 100 set to a width of 300
    // becomes 300 by 150. A width of 0 gives no ratio, so the height stays.
    if (aspect == Aspect::HEIGHT_FOLLOWS && size.x > 0) size.y *= p_width / size.x;
    size.x = p_width;
}

void Widget::SetHeight(float p_height) {
    if (aspect == Aspect::WIDTH_FOLLOWS && size.y > 0) size.x *= p_height / size.y;
    size.y = p_height;
}

Rectangle Widget::place() const {
    const Vector2 measured = Measure();
    return {leftEdge(), -measured.y / 2, leftEdge() + measured.x, measured.y / 2};
}

// Reads the world transform, so that the next move calls OnMove.
const Widget::Around& Widget::around() const {
    if (knownAround.version == version) return knownAround;
    object().position();
    const Ref<SceneObject> parent = object().parent();
    if (!parent) return knownAround = {nullptr, nullptr, version};
    return knownAround = {parent->GetInParents<Widget>(), parent->GetInParents<ClipPanel>(), version};
}

Ref<ClipPanel> Widget::clipPanel() const {
    // A remembered panel may have its clipping off, so that is checked anew on each call.
    Ref<ClipPanel> panel = around().panel;
    while (panel && !panel->isClipping()) panel = panel->around().panel;
    return panel;
}

float Widget::shownAlpha() const {
    float shown = alpha;
    // The widget's own alphaBelow is left out, as it fades only what is below: 0.5 under a parent
    // with alpha 0.8 and alphaBelow 0.5 shows at 0.2.
    for (Ref<Widget> widget = above(); widget; widget = widget->above()) shown *= widget->alpha * widget->alphaBelow;
    return shown;
}

Bounds Widget::bounds() const {
    const Rectangle own = place();
    const Vector3 corner = object().ToWorld({own.left, own.bottom, 0});
    Bounds box{corner, corner};
    for (const Vector3& other : {Vector3{own.right, own.bottom, 0}, Vector3{own.right, own.top, 0}, Vector3{own.left, own.top, 0}})
        box.Include(object().ToWorld(other));
    return box;
}

Color Widget::shownColor() const {
    const Color shaded = Lerp(color, shade, shade.a);
    return {shaded.r, shaded.g, shaded.b, color.a};
}

// Finds the widget that faces the camera, which rotates the widgets below it as well.
static const Widget* FindTurned(const Widget& p_widget) {
    const Widget* turned = p_widget.isFacingCamera ? &p_widget : nullptr;
    // Goes on up to the root, so the highest such widget wins over nearer ones.
    for (Ref<Widget> widget = p_widget.above(); widget; widget = widget->above())
        if (widget->isFacingCamera) turned = widget.Get();
    return turned;
}

Matrix Widget::FindFrame(const Quaternion& p_facing) const {
    const Widget* turned = FindTurned(*this);
    if (!turned) return object().matrix();
    const SceneObject& pivot = turned->object();
    // Takes the object's place relative to the pivot and puts it back on a pivot turned to the
    // camera, so the whole group turns as one.
    return Matrix::Of(pivot.position(), p_facing, pivot.scale()) * pivot.matrix().inverse() * object().matrix();
}

// In the world, the topmost widget draws everything below it, so that widgets overlap in tree order and not by distance.
void Widget::Draw(QuadBatch& p_batch) const {
    if (!p_batch.isInWorld()) return DrawAlone(p_batch);
    // Left to the topmost widget above, or this one would be drawn twice.
    if (above()) return;
    std::vector<Component*> parts;
    for (const Ref<Widget>& widget : object().GetAllInChildren<Widget>())
        if (widget->isOn()) parts.push_back(widget.Get());
    SortFromBottom(parts);
    for (const Component* part : parts) static_cast<const Widget*>(part)->DrawAlone(p_batch);
}

// Whether a widget, including its shadow, is outside the clipped window of its panel.
static bool IsOutside(const Widget& p_widget, const ClipPanel& p_panel) {
    constexpr float SHADOW = 60;
    const Rectangle place = p_widget.place(), window = p_panel.shownWindow();
    const Vector2 middle = place.center();
    const Vector3 at = p_panel.object().ToLocal(p_widget.object().ToWorld({middle.x, middle.y, 0}));
    // Half the diagonal covers the widget at any rotation. One of 80 by 60 at the panel's scale
    // reaches 50 + 60 = 110 from its middle.
    const float reach = place.size().length() / 2 * std::abs(p_widget.object().scale().x / p_panel.object().scale().x) + SHADOW;
    return at.x + reach < window.left || at.x - reach > window.right || at.y + reach < window.bottom || at.y - reach > window.top;
}

// Fades out names and speech bubbles near the camera, which would cover the view.
static float FindNearFade(const Widget& p_widget) {
    constexpr float GONE = 1.2f, WHOLE = 2.6f;  // metres
    const Widget* sign = FindTurned(p_widget);
    const Ref<Camera> camera = sign ? Camera::Of(sign->object().layer) : nullptr;
    if (!camera || camera->isOrthographic) return 1;
    // At 1.9 metres this is 0.7 / 1.4, so half faded.
    return std::clamp((Distance(camera->object().position(), sign->object().position()) - GONE) / (WHOLE - GONE), 0.f, 1.f);
}

void Widget::DrawAlone(QuadBatch& p_batch) const {
    const float shown = shownAlpha() * (p_batch.isInWorld() ? FindNearFade(*this) : 1);
    const Ref<ClipPanel> panel = clipPanel();
    if (shown <= 0 || (panel && IsOutside(*this, *panel))) return;
    p_batch.SetFrame(FindFrame(p_batch.facing()));
    // Without a panel the clip is cleared explicitly, as the widgets share one batch.
    p_batch.SetClip(panel ? panel->object().matrix() : Matrix(), panel ? std::optional(panel->shownWindow()) : std::nullopt);
    p_batch.SetAlpha(shown);
    Paint(p_batch);
}

}  // namespace engine
