#pragma once

#include "engine/maths/Vector.h"
#include "game/world/objects/WorldObject.h"

namespace engine {
class Camera;
}

namespace game {

class SelectionBoxIndicator;

// What a drag on a handle does to the object. POSITION and LIFT move it.
enum class ObjectEditType { NONE, POSITION, LIFT, SCALE, ROTATION, CLONE_EXTEND };
enum class TransformLinkType { LINE, FACE };

// A handle of the selection box. A drag on it is measured on the screen along the handle's axis, turned into metres or degrees, snapped, and applied
// to the object's state at the start of the drag.
class WorldObjectEditTransformLink : public WorldObject {
    EXPOSE(WorldObjectEditTransformLink, WorldObject, render, direction, rotateDirection, rotateDirection2, type)
public:
    Ref<SurfaceRenderer> render;
    Vector3 direction;                          // the axis, in the handle's own frame
    Vector3 rotateDirection, rotateDirection2;  // the axes of the object that the handle turns it about; the second is optional
    TransformLinkType type = TransformLinkType::LINE;

    Ref<WorldObject> mainObject;  // the object that is being edited
    Ref<SelectionBoxIndicator> selectionBox;
    ObjectEditType editType = ObjectEditType::NONE;
    bool isProcessing = false;
    float editDelta = 0;       // the amount of this drag, in metres or degrees
    float editDeltaScale = 0;  // while scaling: the amount before the last accepted change

    Vector3 worldDirection() const { return object().rotation() * direction; }
    float ObjectLength() const;  // the object's length along the axis, in whole steps of the grid
    bool isUseful() const;       // false if a drag would change nothing, since the object cannot be stretched along the axis
    void SetSelectionBox(SelectionBoxIndicator& p_box);
    void ShowRenderer(bool p_show);
    void SetColor(const Color& p_color) override;

    void InitProcessTransform(const Camera& p_camera);
    // Returns whether it has placed the object anew. The positions are those on the screen, in pixels.
    bool ProccessTransform(const Camera& p_camera, const Vector2& p_currentPos, const Vector2& p_startPos);
    void EndProcessTransform(bool p_reverse);  // p_reverse restores the object as it was before the drag

    // On a screen without fingers, the face under the mouse lights up.
    void EventOnOver() override { ShowRenderer(isUseful()); }
    void EventOnOut() override { ShowRenderer(false); }
    void EventOnPress() override {}
    void EventOnRelease(bool) override {}
    void OnDisable() override { EndProcessTransform(true); }

private:
    struct Drag {
        const Camera& camera;
        Vector2 start, direction;
    };
    Vector2 FindRotationAxis(const Camera& p_camera, const Vector3& p_rotateDirection) const;
    float GetEditDelta(const Drag& p_drag) const;
    float GetEditDeltaRotation(const Drag& p_drag, const Vector2& p_screenAxis) const;  // in degrees
    bool Accept(float p_amount);
    void ProccessTransformLift();
    void ProccessTransformScale();
    bool ProccessTransformRotate(const Drag& p_drag);
    void PlaceBy(const Vector3& p_fixedPoint);

    float lastEditDelta = 0, distToCam = 0;
    Vector2 rotationScreenAxis, rotationScreenAxis2;
    Vector3 storedInitPosition, storedInitScale = Vector3::ONE, turnCenter;
    Quaternion storedInitRotation;
};

}  // namespace game
