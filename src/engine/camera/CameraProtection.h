#pragma once

#include <optional>

#include "engine/object/Layers.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Camera collision: pulls the virtual camera in when something solid hides its target, and eases it back out. Narrow obstacles, such as a tree
// that the target runs past, and corners may hide it for a moment.
class CameraProtection final : public Component {
    EXPOSE(CameraProtection, Component, layers, radius, damping, liftLayers, clearance)
public:
    LayerMask layers{LAYER_DEFAULT};
    float radius = 0.2f;  // metres kept free around the camera; less than the radius of the object that it shows
    float damping = 1;
    Ref<SceneObject> body;   // the body, when the camera shows a part of it that may reach into walls, such as a head; none: the shown object itself
    LayerMask liftLayers{};  // obstacles that the camera rises over before it comes nearer, such as the wall of a pit
    float clearance = 0;     // metres in front of the camera that it tries to keep clear by rising; 0: it neither rises nor stays below roofs
    bool rises = true;       // false: it only stays below roofs, if there is a clearance
    bool leavesGaps = true;  // also rises where the target stands between two things, such as an aquarium and the wall
    std::optional<float> ceiling;  // the highest place for the camera, such as the surface over a diver; steep views ignore it

    LayerMask walls() const { return layers & ~liftLayers; }  // obstacles that the camera cannot rise over

    // Swings the camera upwards around the point that it looks at, until it sees the object below that point, too, and lowers it to the ceiling.
    Vector3 Lift(const SceneObject& p_shown, const Vector3& p_seen, const Vector3& p_position, float p_seconds);

    // Returns where the camera has to be to see a point of an object.
    Vector3 Protect(const SceneObject& p_shown, const Vector3& p_seen, const Vector3& p_position, float p_seconds);
    Vector3 KeepInSight(const Vector3& p_position) const;  // the same without easing, for other camera positions in the same frame

    // The least turn around the shown object, in degrees, that would take the camera past an obstacle; 0 without one, and for wide ones such as
    // walls.
    float detour() const { return detourAngle; }

private:
    static constexpr float PATIENCE = 0.5f;  // seconds

    float FindRise(const Vector3& p_waist, const Vector3& p_seen, const Vector3& p_offset, float p_seconds);
    bool IsRoofLow(const Vector3& p_waist) const;
    bool IsInGap(const Vector3& p_seen, const Vector3& p_offset, float p_seconds);
    std::optional<float> FindCeiling(const Vector3& p_waist, const Vector3& p_position);
    Vector3 FindStart(const SceneObject& p_body, const Vector3& p_seen, float p_left);
    float FindHiddenPart(const Vector3& p_position) const;
    bool IsFree(const Vector3& p_from, const Vector3& p_to) const;
    float FindDetour(const Vector3& p_position, float p_hidden) const;
    bool CanMoveTo(const Vector3& p_position) const;

    Vector3 start;     // where the sweep towards the camera begins
    float hidden = 0;  // the fraction of the distance by which the camera is pulled in
    float detourAngle = 0;
    float patience = PATIENCE;  // seconds for which an obstacle with a detour may still hide the object
    bool isInGap = false, isBelowRoof = false;
    float passing = 0;  // seconds since the target has entered the gap or left it, until that counts
    float lifted = 0;   // how far the camera has swung towards straight above, 0 to 1
    float ducked = 0;   // metres by which the start is lowered because of a ceiling
};

}  // namespace engine
