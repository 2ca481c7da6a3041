/*
 * Draws a fixed set of shapes whenever OnOverlay runs, in three groups of colour. Overlay::color
 * is shared state: each assignment holds for the calls after it until the next one, so a call
 * moved across an assignment changes its colour. The first four shapes take the object, the others
 * only coordinates.
 */
#include "engine/object/Register.h"
#include "game/tools/geometry/CustomGizmos.h"

namespace game {

// Draws one of each gizmo around its object, for the scene Tests/Gizmos.
class GizmoShowcase : public Component {
    EXPOSE(GizmoShowcase, Component)
public:
    void OnOverlay() override {
        using Gizmos = editor_tool::CustomGizmos;
        Overlay::color = Color::FromRGB(0x26335D);
        Gizmos::Capsule(object(), {}, {0, 1.8f, 0}, 0.45f);
        Gizmos::Box(object(), {1, 1, 1}, {0, 0.5f, 5});
        Gizmos::Arc(&object(), 2, 5, -60, 60, 0, false);
        Gizmos::ArrowArc(&object(), 2, 30, -60, 60, 0, false);
        Overlay::color = Color::FromRGB(0xDE4A58);
        Gizmos::ZickZackCircle({-11, 0, 8}, 5);
        Gizmos::TriCircle({0, 0, 14}, 5, false);
        Gizmos::BeamCircle({11, 0, 8}, 4, 15, false, 1, false);
        Overlay::color = Color::FromRGB(0x2C7BE8);
        Gizmos::Orbit({-8, 0, -1}, {-8, 0, -2}, 1, 10, 1, 1, 3, 0);
        Gizmos::EditorDrawPath({4, 0, -5}, {12, 0, 1}, true);
    }
};
REGISTER(GizmoShowcase)

}  // namespace game
