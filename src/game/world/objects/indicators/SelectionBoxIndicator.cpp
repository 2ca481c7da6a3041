/*
 * Fits a frame of lines, faces and knobs around the object being edited, and decides which kinds
 * of drag that object permits. SetObject picks the object and clears the edit type; from then on
 * the box copies the object's bounds and rotation whenever OnConstraint runs. Activate hands the
 * chosen edit type to the faces, which do the dragging themselves and call back to have the box
 * refitted. The faces read the snap steps from the box, and keep the offset of the turning point
 * in it from one drag to the next.
 */
#include "game/world/objects/indicators/SelectionBoxIndicator.h"

#include <algorithm>

#include "engine/data/Find.h"
#include "engine/data/Names.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/core/ScreenBase.h"
#include "game/world/objects/indicators/SelectionBoxButtons.h"

namespace game {

REGISTER(SelectionBoxIndicator)

// ---- Initialisation

// The buttons are part of the screen, not of the world.
void SelectionBoxIndicator::OnCreate() {
    cam = Camera::Main();
    for (WorldObjectEditTransformLink& face : LiveList(allFaces)) face.SetSelectionBox(*this);
    if (!selectionBoxButtons || !ScreenBase::current) return;
    // Until here the field refers to the template; from here on it refers to this box's own copy.
    selectionBoxButtons = selectionBoxButtons->object().Instantiate(ScreenBase::current->object()).Get<SelectionBoxButtons>();
    selectionBoxButtons->Init(*this);
}

void SelectionBoxIndicator::OnDestroy() {
    // The buttons hang below the screen's object, so they would outlive the box if it did not take
    // them along.
    if (selectionBoxButtons) selectionBoxButtons->object().Destroy();
}

void SelectionBoxIndicator::SetSnaps(float p_grid, float p_scale, float p_angle) {
    snapGrid = p_grid;
    snapScale = p_scale;
    snapAngle = p_angle;
}

void SelectionBoxIndicator::EventBuilderModeTrigger(bool p_active) {
    isBuilderModeActive = p_active;
    // Hides the buttons on entering the mode as well as on leaving it. A later SetObject with an
    // editable object shows them.
    ShowSelectionButton(false);
}

void SelectionBoxIndicator::Show(bool p_show) {
    WorldIndicator::Show(p_show);
    if (!effectSelection) return;
    effectSelection->SetActive(p_show);
    effectSelection->SetLocalPosition({});
    effectSelection->SetRotation({});
}

// ---- Size

void SelectionBoxIndicator::SetObject(const Ref<WorldObject>& p_object, bool p_isEditable) {
    Activate(ObjectEditType::NONE);  // comes first, since it undoes an unfinished drag on the previous object
    // An object without bounds counts as none, so IsAllowed may read boundInfo once currentObject
    // is set.
    currentObject = p_object && p_object->boundInfo ? p_object : nullptr;
    for (WorldObjectEditTransformLink& face : LiveList(allFaces)) face.mainObject = currentObject;
    ReloadObjectSizeAfterTransform();
    Show(bool(currentObject));  // stands the effect upright on the turned box
    ShowSelectionButton(p_isEditable && isBuilderModeActive);
}

// The box is not a child of the object, since a copy of the object would then contain the box as well.
void SelectionBoxIndicator::ReloadObjectSizeAfterTransform() {
    if (!currentObject || !currentObject->boundInfo) return Show(false);
    const WorldObjectBoundInfo& bounds = *currentObject->boundInfo;
    // The lines, faces and knobs depend on the size alone, so an object that only moves or turns
    // does not have them laid out again.
    if (size != bounds.boundScaledSize) SetBoxSize(bounds.boundScaledSize);
    object().SetPlace(bounds.boundWorldCenter(), currentObject->object().rotation());
}

void SelectionBoxIndicator::SetBoxSize(const Vector3& p_size) {
    size = p_size;
    half = size / 2;
    ReloadBoxSize();
}

void SelectionBoxIndicator::SetLineWidth(float p_width) {
    lineWidth = p_width;
    ReloadBoxSize();
}

// The size goes into the parts and not into the scale of the box, so the lines keep their width.
// With a size of (2, 1, 4) and a line width of 0.05, the edge {0, 1, 1} lies at (0, 0.5, 2) with
// the scale (2.05, 0.05, 0.05), and the face X+ at (1, 0, 0) with the scale (0.1, 1, 4). Its knob
// stands at x = 1.3.
void SelectionBoxIndicator::ReloadBoxSize() {
    constexpr float KNOB_DISTANCE = 0.3f;                                         // metres from the face
    const auto alongAxis = [](const Vector3& p_place, const Vector3& p_vector) {  // keeps the components of the vector for which the place is 0
        return Vector3{p_place.x == 0 ? p_vector.x : 0, p_place.y == 0 ? p_vector.y : 0, p_place.z == 0 ? p_vector.z : 0};
    };
    // The order must match allLines: four edges along x, then four along y, then four along z. The
    // 0 marks the axis along which the edge runs.
    static constexpr Vector3 EDGES[] = {{0, 1, 1},  {0, 1, -1},  {0, -1, 1}, {0, -1, -1}, {1, 0, 1},  {1, 0, -1},
                                        {-1, 0, 1}, {-1, 0, -1}, {1, 1, 0},  {1, -1, 0},  {-1, 1, 0}, {-1, -1, 0}};
    for (std::size_t i = 0; i < std::min(allLines.size(), std::size(EDGES)); ++i)
        allLines[i]->object().SetLocalPlace(Scale(EDGES[i], half), {}, Vector3::ONE * lineWidth + alongAxis(EDGES[i], size));
    for (std::size_t i = 0; i < allFaces.size(); ++i) {
        const Vector3 direction = allFaces[i]->direction;
        // The direction is squared so that the faces on the negative sides get a positive
        // thickness, too.
        const Vector3 thickness = Scale(direction, direction) * (2 * lineWidth);
        allFaces[i]->object().SetLocalPlace(Scale(direction, half), {}, thickness + alongAxis(direction, size));
        if (i < allKnobs.size()) allKnobs[i]->SetLocalPosition(Scale(direction, half) + direction * KNOB_DISTANCE);
    }
}

// ---- Editing

bool SelectionBoxIndicator::IsAllowed(ObjectEditType p_type) const {
    if (!currentObject) return false;
    const WorldObjectBoundInfo& bounds = *currentObject->boundInfo;
    if (p_type == ObjectEditType::SCALE && bounds.minScale == bounds.maxScale) return false;
    const bool changesSize = p_type == ObjectEditType::SCALE || p_type == ObjectEditType::CLONE_EXTEND;
    return !changesSize || !bounds.isOnlyAllowMoveRotate;
}

void SelectionBoxIndicator::ShowSelectionButton(bool p_show) {
    if (selectionBoxButtons) selectionBoxButtons->ShowButtons(p_show && currentObject);
}

void SelectionBoxIndicator::Activate(ObjectEditType p_type) {
    // A type that the object forbids falls back to NONE, as does every type while there is no
    // object.
    editType = IsAllowed(p_type) ? p_type : ObjectEditType::NONE;
    turnOffset = {};
    const bool isActive = editType != ObjectEditType::NONE;
    for (WorldObjectEditTransformLink& face : LiveList(allFaces)) {
        face.ShowRenderer(false);
        face.object().SetActive(isActive);
        if (isActive) face.editType = editType;
    }
    // Follows the loop over the faces, since isUseful depends on the edit type that was set there.
    // Knob i belongs to face i, so there must be at least as many faces as knobs.
    for (std::size_t i = 0; i < allKnobs.size(); ++i) {
        allKnobs[i]->SetActive(isActive && allFaces[i]->isUseful());  // a useless knob would cover others
        for (const auto& look : allKnobs[i]->children()) look->SetActive(look->name == NameOf(editType));
    }
    if (selectionBoxButtons) selectionBoxButtons->UpdateButtonsState();
}

// The lines take the whole colour with its alpha, while the faces keep an alpha of their own.
void SelectionBoxIndicator::SetColor(bool p_isError) {
    const Color& color = p_isError ? colorError : colorDefault;
    for (SurfaceRenderer& line : LiveList(allLines)) line.OwnMaterial().color = color;
    for (WorldObjectEditTransformLink& face : LiveList(allFaces)) face.SetColor(color);
}

// ---- Faces

Ref<WorldObjectEditTransformLink> SelectionBoxIndicator::GetOppositeFace(const WorldObjectEditTransformLink& p_face) const {
    // Compares the directions in the box's own frame, so its rotation does not matter: (1, 0, 0)
    // finds (-1, 0, 0).
    return FindWhere(allFaces, [&](const auto& p_other) { return p_other->direction == -p_face.direction; });
}

// The largest dot product belongs to the face that points most nearly that way. On an unturned
// box, (0.8, 0.6, 0) gives X+ 0.8 and Y+ 0.6, so X+ wins. The list must not be empty.
WorldObjectEditTransformLink& SelectionBoxIndicator::GetBestFaceHasSimilarDirection(const Vector3& p_direction) const {
    return **std::ranges::max_element(allFaces, {}, [&](const auto& p_face) { return Dot(p_face->worldDirection(), p_direction); });
}

}  // namespace game
