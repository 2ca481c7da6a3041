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
// to how the object was when the drag began.
class WorldObjectEditTransformLink : public WorldObject {
    EXPOSE(WorldObjectEditTransformLink, WorldObject, render, direction, rotateDirection, rotateDirection2, type)
public:
    Ref<SurfaceRenderer> render;
    Vector3 direction;                          // the axis, in the handle's own frame
    Vector3 rotateDirection, rotateDirection2;  // the object's axes that it turns about; the second may be missing
    TransformLinkType type = TransformLinkType::LINE;

    Ref<WorldObject> mainObject;  // that is being edited
    Ref<SelectionBoxIndicator> selectionBox;
    ObjectEditType editType = ObjectEditType::NONE;
    bool isProcessing = false;
    float editDelta = 0;       // of this drag, in metres or degrees
    float editDeltaScale = 0;  // the amount before the last one that was accepted, while scaling

    Vector3 worldDirection() const { return object().rotation() * direction; }
    void Init(SelectionBoxIndicator& p_box);
    void ShowRenderer(bool p_show);
    void SetHandleColor(const Color& p_color);

    void InitProcessTransform(const Camera& p_camera);
    void ProccessTransform(const Camera& p_camera, const Vector2& p_currentPos, const Vector2& p_startPos);  // in pixels
    void EndProcessTransform(bool p_reverse);

    void EventOnOver() override;
    void EventOnOut() override;
    void EventOnPress() override {}
    void EventOnRelease(bool) override {}
    void OnDisable() override { EndProcessTransform(true); }

private:
    void InitRotation(const Camera& p_camera);
    float GetEditDelta(const Camera& p_camera, const Vector2& p_way, const Vector2& p_startPos) const;
    bool Accept(float p_amount);
    void ProccessTransformLift();
    void ProccessTransformScale();
    void ProccessTransformRotate(const Camera& p_camera, const Vector2& p_way, const Vector2& p_startPos);

    float lastEditDelta = 0, distToCam = 0;
    Vector3 worldEditAxis, absDirection;
    Vector3 screenAxis;  // in pixels, and in depth
    Vector2 rotationScreenAxis, rotationScreenAxis2;
    Vector3 storedInitPosition, storedInitScale;
    Quaternion storedInitRotation;
    Ref<WorldObjectEditTransformLink> oppositeFace;
    Vector3 oppositeFaceInitPosition;
};

}  // namespace game
