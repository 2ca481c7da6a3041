#pragma once

#include "engine/render/Camera.h"
#include "game/core/GameConfig.h"
#include "game/world/objects/indicators/WorldIndicator.h"
#include "game/world/objects/indicators/WorldObjectEditTransformLink.h"

namespace game {

class SelectionBoxButtons;

// The frame around the object that a builder works on, green or, where the object cannot stay, red. The buttons below it choose what a drag on one of
// its faces does; while one is chosen, a knob on each face shows it.
class SelectionBoxIndicator : public WorldIndicator {
    EXPOSE(SelectionBoxIndicator, WorldIndicator, selectionBoxButtons, lineWidth, allLines, allFaces, allKnobs, colorDefault, colorError,
           effectSelection)
public:
    Ref<SelectionBoxButtons> selectionBoxButtons;             // in a template, refers to the template of the buttons
    float lineWidth = 0.05f;                                  // metres
    std::vector<Ref<SurfaceRenderer>> allLines;               // the 12 edges: those along x, y and z
    std::vector<Ref<WorldObjectEditTransformLink>> allFaces;  // X+, X-, Y+, Y-, Z+, Z-
    std::vector<Ref<SceneObject>>
        allKnobs;  // the knobs of the faces; below each is one object for every ObjectEditType that it shows, named after that
    Color colorDefault{0, 1, 0, 1}, colorError{1, 0, 0, 1};
    Ref<SceneObject> effectSelection;  // optional: shown with the box, but upright

    Ref<Camera> cam;
    float snapGrid = GameConfig::SNAP_GRID, snapScale = GameConfig::SNAP_SCALE, snapAngle = GameConfig::SNAP_ANGLE;  // metres, and degrees
    Ref<WorldObject> currentObject;
    ObjectEditType editType = ObjectEditType::NONE;
    // From the object's middle to the point that it turns about. A turn may end on another line of the grid or beside a neighbour, and about its new
    // middle the object would drift away. Other knobs, or another object, begin anew.
    Vector3 turnOffset;
    bool isBuilderModeActive = false;

    float objectRadius() const { return (size.x + size.y + size.z) * 0.333f; }
    const Vector3& halfSize() const { return half; }
    bool IsAllowed(ObjectEditType p_type) const;

    void Show(bool p_show) override;
    void SetCamera(const Ref<Camera>& p_camera) { cam = p_camera; }
    void SetSnaps(float p_grid, float p_scale, float p_angle);
    void EventBuilderModeTrigger(bool p_active);

    void SetObject(const Ref<WorldObject>& p_object, bool p_isEditable);  // null, or an object without bounds, hides the box
    void ReloadObjectSizeAfterTransform();
    void SetBoxSize(const Vector3& p_size);
    void SetLineWidth(float p_width);
    void ShowSelectionButton(bool p_show);
    void SetColor(bool p_isError);
    void Activate(ObjectEditType p_type);  // NONE hides the knobs
    void ToggleActive(ObjectEditType p_type) { Activate(editType == p_type ? ObjectEditType::NONE : p_type); }

    Ref<WorldObjectEditTransformLink> GetOppositeFace(const WorldObjectEditTransformLink& p_face) const;
    WorldObjectEditTransformLink& GetBestFaceHasSimilarDirection(const Vector3& p_direction) const;
    WorldObjectEditTransformLink& GetFaceInFrontOfCamera() const { return GetBestFaceHasSimilarDirection(-cam->object().forward()); }

    void OnCreate() override;
    void OnConstraint() override { ReloadObjectSizeAfterTransform(); }  // other code may change the object, too
    void OnDestroy() override;

private:
    void ReloadBoxSize();

    Vector3 size, half;
};

}  // namespace game
