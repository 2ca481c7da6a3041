/*
 * Turns a drag on a handle of the selection box into a move, a stretch or a turn of the object.
 * InitProcessTransform must come first: it stores the object's place, scale and rotation, and
 * ProccessTransform then applies the whole drag to that stored state each time, so that rounding
 * does not add up. EndProcessTransform keeps the result or restores the stored state. For
 * CLONE_EXTEND only the amounts are measured here, and the object itself is left as it is.
 */
#include "game/world/objects/indicators/WorldObjectEditTransformLink.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "game/character/input/InputController.h"
#include "game/core/LayerHelper.h"
#include "game/world/WorldHelper.h"
#include "game/world/objects/indicators/SelectionBoxIndicator.h"

namespace game {

REGISTER(WorldObjectEditTransformLink)

static constexpr float LEAST_CHANGE = 0.005f;  // metres or degrees that count as a movement

void WorldObjectEditTransformLink::SetSelectionBox(SelectionBoxIndicator& p_box) { selectionBox = &p_box; }

void WorldObjectEditTransformLink::ShowRenderer(bool p_show) {
    if (render) render->enabled = p_show;
}

void WorldObjectEditTransformLink::SetColor(const Color& p_color) {
    if (!render) return;
    Color& color = render->OwnMaterial().color;
    color = {p_color.r, p_color.g, p_color.b, color.a};
}

float WorldObjectEditTransformLink::ObjectLength() const {
    const float grid = selectionBox->snapGrid, length = std::abs(Dot(mainObject->boundInfo->boundScaledSize, direction));
    // Rounds up to whole steps, but forgives a tiny excess. With a grid of 0.5, a length of 1.001
    // gives ceil(2.002 - 0.005) = 2 steps, or 1 metre, while 1.2 gives 3 steps, or 1.5 metres. A
    // flat object still counts as one step.
    return std::max(grid, std::ceil(length / grid - LEAST_CHANGE) * grid);
}

bool WorldObjectEditTransformLink::isUseful() const {
    if (editType != ObjectEditType::SCALE || !mainObject) return true;
    const WorldObjectBoundInfo& bounds = *mainObject->boundInfo;
    return Scale(bounds.maxScale - bounds.minScale, direction) != Vector3();
}

// ---- Dragging

void WorldObjectEditTransformLink::InitProcessTransform(const Camera& p_camera) {
    if (!mainObject) return;
    isProcessing = true;
    if (editType != ObjectEditType::CLONE_EXTEND) mainObject->SwitchLayer(LayerHelper::LAYER_DRAG);
    editDelta = editDeltaScale = lastEditDelta = 0;
    // EndProcessTransform takes this back, so each drag that begins here must also end there.
    InputController::inputScheme().SetHasActiveObject(true);
    InputController::inputScheme().CleanUpInput();
    const SceneObject& edited = mainObject->object();
    storedInitPosition = edited.position();
    storedInitScale = edited.localScale();
    storedInitRotation = edited.rotation();
    turnCenter = mainObject->boundInfo->boundWorldCenter() + selectionBox->turnOffset;
    // Kept from the start of the drag, since the handle itself moves on with the object.
    distToCam = Distance(p_camera.object().position(), object().position());
    rotationScreenAxis = FindRotationAxis(p_camera, rotateDirection);
    rotationScreenAxis2 = FindRotationAxis(p_camera, rotateDirection2);
    // Both axes are blended halfway towards the horizontal and the vertical, since that is how people drag.
    const bool isFirstUpright = std::abs(rotationScreenAxis.y) > std::abs(rotationScreenAxis2.y);
    // (0.6, 0.8) becomes (0.3, 0.9), and (0.6, -0.8) becomes (0.3, -0.9). The sign is kept, or the
    // object would turn against the finger.
    const auto upright = [](const Vector2& p_axis) { return Lerp(p_axis, {0, p_axis.y < 0 ? -1.f : 1.f}, 0.5f); };
    const auto level = [](const Vector2& p_axis) { return Lerp(p_axis, {p_axis.x < 0 ? -1.f : 1.f, 0}, 0.5f); };
    rotationScreenAxis = isFirstUpright ? upright(rotationScreenAxis) : level(rotationScreenAxis);
    rotationScreenAxis2 = isFirstUpright ? level(rotationScreenAxis2) : upright(rotationScreenAxis2);
}

// The direction in which the handle moves on the screen when the object turns.
Vector2 WorldObjectEditTransformLink::FindRotationAxis(const Camera& p_camera, const Vector3& p_rotateDirection) const {
    // The cross product is the way the handle sets off in a turn: about (0, 1, 0), a handle at (1,
    // 0, 0) moves towards (0, 0, -1).
    const Vector3 position = mainObject->object().position(), offset = object().rotation() * Cross(p_rotateDirection, direction);
    const Vector3 seen = p_camera.WorldToScreen(position + offset) - p_camera.WorldToScreen(position);
    return Vector2{seen.x, seen.y}.normalized();
}

// Returns how far the handle has to move along its axis to stay under the finger. Where the axis points almost at the camera, a few pixels would be
// metres, so the handle falls behind.
float WorldObjectEditTransformLink::GetEditDelta(const Drag& p_drag) const {
    constexpr float LEAST_SINE = 0.4f;  // of the angle between the axis and the line of sight
    const Ray from = p_drag.camera.ScreenToRay(p_drag.start), to = p_drag.camera.ScreenToRay(p_drag.start + p_drag.direction);
    const Vector3 axis = worldDirection(), touched = from.origin + from.direction * distToCam;
    // Lies in the plane of the first ray and the axis, at right angles to the finger's present
    // ray. Movement of the finger out of that plane therefore hardly counts.
    const Vector3 along = Cross(Cross(from.direction, axis).normalized(), to.direction);  // the axis as the camera sees it
    // Without the limit, the point touched + axis * result would meet the finger's ray within that
    // plane. If the finger is 0.2 metres off and the sine is 0.1, the result is 0.2 / 0.4 = 0.5
    // metres instead of 2.
    return Dot(to.origin - touched, along) / std::max(Dot(axis, along), LEAST_SINE);
}

float WorldObjectEditTransformLink::GetEditDeltaRotation(const Drag& p_drag, const Vector2& p_screenAxis) const {
    const float along = p_screenAxis.x * p_drag.direction.x + p_screenAxis.y * p_drag.direction.y;
    const Ray to = p_drag.camera.ScreenToRay(p_drag.start + p_screenAxis * along), from = p_drag.camera.ScreenToRay(p_drag.start);
    const bool isOrthographic = p_drag.camera.isOrthographic;
    // The rays of an orthographic camera are parallel, so their origins are compared instead of
    // their directions. Directions that differ by 0.1 give 36 degrees. The distance has no sign,
    // so the next line takes it from the drag.
    const float moved = isOrthographic ? Distance(to.origin, from.origin) / p_drag.camera.halfHeight : Distance(to.direction, from.direction);
    return std::copysign(moved * 360, along);
}

bool WorldObjectEditTransformLink::Accept(float p_amount) {
    editDelta = p_amount;
    // Compares with the last accepted amount and not the last measured one, so a slow drag adds up
    // until it counts. After 1.0, an amount of 1.003 is refused; 1.25 is accepted, and
    // editDeltaScale becomes 1.0.
    if (std::abs(p_amount - lastEditDelta) < LEAST_CHANGE) return false;
    editDeltaScale = std::exchange(lastEditDelta, p_amount);
    return true;
}

bool WorldObjectEditTransformLink::ProccessTransform(const Camera& p_camera, const Vector2& p_currentPos, const Vector2& p_startPos) {
    if (!isProcessing || !mainObject || !isUseful()) return false;
    const Drag drag{p_camera, p_startPos, p_currentPos - p_startPos};
    if (editType == ObjectEditType::ROTATION) return ProccessTransformRotate(drag);
    if (!Accept(GetEditDelta(drag))) return false;
    if (editType == ObjectEditType::LIFT) ProccessTransformLift();
    if (editType == ObjectEditType::SCALE) ProccessTransformScale();
    return true;
}

void WorldObjectEditTransformLink::ProccessTransformLift() {
    // The movement is snapped and not the place, so an object that stands off the grid keeps its
    // offset: from 0.2, a drag of 0.6 on a grid of 0.5 leads to 0.7.
    mainObject->object().SetPosition(storedInitPosition + WorldHelper::SnapVector(worldDirection() * editDelta, selectionBox->snapGrid));
}

// Scales the object. The opposite face stays in place, or the middle while the left shift key is held.
void WorldObjectEditTransformLink::ProccessTransformScale() {
    WorldObjectBoundInfo& bounds = *mainObject->boundInfo;
    // Turns the step from metres into scale. For a bound size of 2 and a snapScale of 0.5 the step
    // is 0.25, so a drag of 0.6 metres from scale 1 wants 1.3 and gets 1.25. The absolute
    // direction makes an outward pull enlarge the object on the negative sides, too.
    const Vector3 absDirection = Max(direction, -direction), steps = Divide(Vector3::ONE * selectionBox->snapScale, bounds.boundSize());
    const Vector3 wanted = storedInitScale + Divide(absDirection * editDelta, bounds.boundSize());
    Vector3 scale = storedInitScale;
    for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z})
        if (absDirection.*axis != 0)
            scale.*axis = std::clamp(WorldHelper::SnapNumber(wanted.*axis, steps.*axis), bounds.minScale.*axis, bounds.maxScale.*axis);
    if (scale == mainObject->object().localScale()) return;
    mainObject->object().SetLocalScale(scale);
    bounds.ReloadBound();
    const bool isEven = Input::IsHeld(KeyCode::LEFT_SHIFT);
    PlaceBy(isEven ? bounds.bound.center() : bounds.bound.center() - Scale(direction, bounds.bound.halfSize()));
    selectionBox->ReloadObjectSizeAfterTransform();
}

bool WorldObjectEditTransformLink::ProccessTransformRotate(const Drag& p_drag) {
    const float first = GetEditDeltaRotation(p_drag, rotationScreenAxis);
    const float second = rotateDirection2 == Vector3() ? 0 : GetEditDeltaRotation(p_drag, rotationScreenAxis2);
    // Only the stronger of the two turns is applied. Without a second axis its amount is 0, which
    // never wins.
    const bool isSecond = std::abs(first) < std::abs(second);
    if (!Accept(isSecond ? second : first)) return false;
    // Snapped only after Accept, which compares the raw angles. With a snapAngle of 15, a turn of
    // 47 degrees becomes 45.
    editDelta = WorldHelper::SnapNumber(editDelta, selectionBox->snapAngle);
    const Vector3 axis = isSecond ? rotateDirection2 : rotateDirection;
    mainObject->object().SetRotation(storedInitRotation * Quaternion::FromEuler(axis * editDelta));
    // Comes after the rotation, which VectorToWorld uses. It brings the middle of the bounds to
    // turnCenter, so the object does not swing about its own origin.
    mainObject->object().SetPosition(turnCenter - mainObject->object().VectorToWorld(mainObject->boundInfo->bound.center()));
    return true;
}

// Moves the object so that a point of it, in its own frame, is where it was when the drag began.
void WorldObjectEditTransformLink::PlaceBy(const Vector3& p_fixedPoint) {
    const Vector3 before = storedInitPosition + storedInitRotation * Scale(storedInitScale, p_fixedPoint);
    // VectorToWorld already uses the new scale. If the object stood at 0 and its point -1 is to
    // stay, a scale of 1.5 puts the object at -1 + 1.5 = 0.5.
    mainObject->object().SetPosition(before - mainObject->object().VectorToWorld(p_fixedPoint));
}

void WorldObjectEditTransformLink::EndProcessTransform(bool p_reverse) {
    // Makes a second call harmless: OnDisable also ends the drag with p_reverse, and must not undo
    // one that was already finished.
    if (!std::exchange(isProcessing, false)) return;
    if (mainObject) mainObject->SwitchLayer(LayerHelper::LAYER_DYNAMIC_BUILDING);
    if (mainObject && p_reverse) {
        mainObject->object().SetPlace(storedInitPosition, storedInitRotation);
        mainObject->object().SetLocalScale(storedInitScale);
        // The bounds follow the scale, so they are renewed after it is restored and before the box
        // is fitted to them.
        if (mainObject->boundInfo) mainObject->boundInfo->ReloadBound();
        selectionBox->ReloadObjectSizeAfterTransform();
    } else if (mainObject && editType == ObjectEditType::ROTATION) {
        // If the turn was about x = 1 and the object ended with its middle at 1.25, the offset is
        // -0.25, and the next turn is again about 1.25 - 0.25 = 1.
        selectionBox->turnOffset = turnCenter - mainObject->boundInfo->boundWorldCenter();
    }
    if (!InputController::instance) return;  // the realm is being unloaded
    InputController::inputScheme().SetHasActiveObject(false);
    InputController::inputScheme().CleanUpInput();
}

}  // namespace game
