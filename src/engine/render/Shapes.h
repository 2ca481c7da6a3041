#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// Mesh primitives, centered on the origin and upright along y, with smooth normals where they are round. More steps or sides make them rounder.
class Shapes {
public:
    static Mesh Box(const Vector3& p_size, float p_radius = 0, int p_steps = 1);  // with round edges 44 triangles, then 92, 156 ...
    static Mesh Ball(const Vector3& p_size, int p_steps = 4);                     // 8 * steps * steps triangles
    static Mesh Capsule(float p_radius, float p_height, int p_sides = 12);        // the height includes the round ends
    static Mesh Cylinder(float p_radius, float p_height, float p_edge = 0, int p_sides = 16);
    static Mesh Cone(float p_radius, float p_height, float p_topRadius = 0, int p_sides = 16);
    static Mesh Torus(float p_radius, float p_thickness, int p_sides = 20);  // horizontal; the radius is that of the center line
    static Mesh Plane(const Vector2& p_size, int p_cells = 1);               // horizontal and facing up; a texture covers it once

    // Revolves an outline about the y axis. Its points are {distance from the axis, height}, from bottom to top for a surface that faces outwards.
    // Bends of more than 50 degrees become sharp edges. An outline that ends where it began is a ring.
    static Mesh Lathe(const std::vector<Vector2>& p_outline, int p_sides);

    static void Paint(Mesh& p_mesh, const Color& p_color);  // sets the vertex colors, a little darker towards the bottom
    static void Paint(Mesh& p_mesh, const Color& p_top, const Color& p_bottom);
    static void Join(Mesh& p_mesh, const Mesh& p_part, const Matrix& p_place);  // adds a transformed copy of the part
};

// A primitive as a template writes it in place of a model: "mesh": { "form": "BOX", "size": [2, 1, 1], "round": 0.1, "color": "wood" }. Equal ones
// share a mesh.
struct SimpleShape {
    EXPOSE(SimpleShape, void, form, size, round, color, steps)
public:
    enum class Form { BOX, BALL, CAPSULE, CYLINDER, CONE, TORUS, PLANE };

    Form form = Form::BOX;
    Vector3 size = Vector3::ONE;
    float round = 0;  // the radius of its edges
    Color color;
    int steps = 0;  // segments in a quarter of a circle; large shapes need more than the default of 4, or of 1 for the edges of boxes

    Mesh Make() const;
};

}  // namespace engine
