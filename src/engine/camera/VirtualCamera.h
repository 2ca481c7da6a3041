#pragma once

#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"

namespace engine {

class CameraProtection;

// A camera's pose and lens.
struct View {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60;
};

// How a camera tracks its look-at target. Damping is the time in seconds to nearly catch up.
struct Aim {
    EXPOSE(Aim, void, offset, horizontalDamping, verticalDamping)
public:
    Vector3 offset;  // from the target, in the target's frame
    float horizontalDamping = 0.1f, verticalDamping = 0.1f;
};

// A viewpoint. The real camera's CameraBrain blends to the one that was enabled last. This base stays in place and turns to its target.
class VirtualCamera : public Component {
    EXPOSE(VirtualCamera, Component, follow, lookAt, fieldOfView, priority)
public:
    Ref<SceneObject> follow;  // none: it stays where it is
    Ref<SceneObject> lookAt;  // none: it does not turn
    float fieldOfView = 60;   // from bottom to top, in degrees
    int priority = 0;         // a lower one is shown only when no higher one is on

    virtual void ForcePlace(const Vector3& p_position, const Quaternion& p_rotation);  // moves the camera there at once; it continues from that place

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void Begin() {}  // called when the camera has been enabled
    virtual Vector3 Move(float) { return object().position(); }
    virtual Quaternion Turn(const Vector3& p_position, float p_seconds);
    virtual Vector3 FindMotif() const;         // the point to keep in sight; needs a target
    Ref<CameraProtection> protection() const;  // the enabled one on its object; none without a target
    Quaternion TurnTo(const Vector3& p_point, const Vector3& p_position, const Aim& p_aim, float p_seconds) const;

private:
    friend class CameraBrain;
    static Ref<VirtualCamera> FindActive(LayerMask p_layers);
    View Step(float p_seconds);

    bool isNew = true;  // the first step jumps to the target without damping
};

// The fraction of a distance that is covered in p_seconds, if covering nearly all of it takes p_damping seconds.
float DampingPart(float p_damping, float p_seconds);

// Keeps a fixed offset in its target's space: behind a vehicle, above a player.
class FollowCamera final : public VirtualCamera {
    EXPOSE(FollowCamera, VirtualCamera, offset, damping, isLevel, aim)
public:
    Vector3 offset{0, 2, -5};
    float damping = 0.2f;
    bool isLevel = true;  // follows only the heading of the target, not its tilt
    Aim aim;

private:
    Vector3 Move(float p_seconds) override;
    Quaternion Turn(const Vector3& p_position, float p_seconds) override;
    Vector3 FindMotif() const override;
};

// Keeps its target in the middle of the picture at a fixed distance, and looks in the direction of its own object.
class FramingCamera final : public VirtualCamera {
    EXPOSE(FramingCamera, VirtualCamera, distance, offset, damping)
public:
    float distance = 10;
    Vector3 offset;  // from the target, in the target's frame
    float damping = 0.2f;

    void ForcePlace(const Vector3& p_position, const Quaternion& p_rotation) override;

private:
    void Begin() override;
    Vector3 Move(float p_seconds) override;
    Quaternion Turn(const Vector3&, float) override { return object().rotation(); }

    Vector3 middle;  // the point that is in the middle of the picture
};

}  // namespace engine
