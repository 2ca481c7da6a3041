#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Overlay.h"
#include "game/Engine.h"

namespace game::editor_tool {

// Wire shapes for the debug overlay: paths, arrows, circles, arcs. They are drawn from a component's OnOverlay with Overlay::color. Angles and steps
// are in degrees. Circles and arcs without an axis are horizontal; a dotted one leaves out the segments at odd angles.
class CustomGizmos {
public:
    static inline void (*drawLine)(const Vector3& p_from, const Vector3& p_to) = &Overlay::Line;

    // ---- Paths and arrows
    static void EditorDrawPath(const Vector3& p_from, const Vector3& p_to, bool p_arrow);
    static void EditorDrawVectorArrow(const Vector3& p_from, const Vector3& p_vector) { Arrow(p_from, p_vector, 0.5f, 15); }
    static void OffsetPath(const Vector3& p_pos1, float p_offset1, const Vector3& p_pos2, float p_offset2, bool p_arrow, bool p_useLevel);
    static Vector3 GetPathSection(const Vector3& p_pos1, const Vector3& p_pos2, float p_length, bool p_inverse);
    static void Arrow(const Vector3& p_position, const Vector3& p_direction, float p_headLength, float p_headAngle);
    static void ArrowHead(const Vector3& p_position, const Vector3& p_direction, float p_headLength, float p_headAngle);
    static constexpr auto Triangle = ArrowHead;

    // ---- Circles
    static void Circle(const Vector3& p_position, const Vector3& p_up, float p_radius);
    static void Circle(const Vector3& p_center, float p_radius, float p_degrees, bool p_dotted);
    static void ZickZackCircle(const Vector3& p_center, float p_radius);
    static void TriCircle(const Vector3& p_center, float p_radius, bool p_inverse);
    static void BeamCircle(const Vector3& p_center, float p_radius, float p_degrees, bool p_dotted, float p_length, bool p_inverse);
    // A spiral from the creature's bearing outwards to p_max or inwards to p_min, depending on the sign of p_shift, and a dotted circle at its end.
    static void Orbit(const Vector3& p_creature, const Vector3& p_center, float p_radius, float p_degrees, float p_shift, float p_min, float p_max,
                      float p_level);
    static float GetCircleDegrees(float p_radius);               // the step of the decorated circles
    static float GetBestDegrees(float p_radius, float p_angle);  // a step that divides twice the angle evenly

    // ---- Around an object, from its bearing p_left to p_right
    static void Arc(const Ref<SceneObject>& p_target, float p_radius, float p_degrees, float p_left, float p_right, float p_level, bool p_dotted);
    static void ArrowArc(const Ref<SceneObject>& p_target, float p_radius, float p_degree, float p_left, float p_right, float p_level, bool p_invert);

    // ---- In an object's frame, without its scale
    static void Capsule(const SceneObject& p_transform, const Vector3& p_start, const Vector3& p_end, float p_radius);
    static void Box(const SceneObject& p_transform, const Vector3& p_size, const Vector3& p_center);

private:
    static void DrawPathArrows(const Vector3& p_from, const Vector3& p_to, std::initializer_list<float> p_parts);
    static void DrawTooth(const Vector3& p_center, float p_radius, float p_angle, float p_outwards, bool p_isClosed);
};

}  // namespace game::editor_tool
