#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// Mesh primitives, centered on the origin and upright along y, with smooth normals where they are round. More steps or sides make them rounder.
class Shapes {
public:
    static Mesh Box(const Vector3& p_size, float p_radius = 0, int p_steps = 1);  // with round edges 44 triangles, then 92, 156 ...
    static Mesh Ball(const Vector3& p_size, int p_steps = 4);                     // 8 * steps * steps triangles
    static Mesh Capsule(float p_radius, float p_height, int p_sides = 12);        // as high as with its round ends
    static Mesh Cylinder(float p_radius, float p_height, float p_edge = 0, int p_sides = 16);
    static Mesh Cone(float p_radius, float p_height, float p_topRadius = 0, int p_sides = 16);
    static Mesh Torus(float p_radius, float p_thickness, int p_sides = 20);  // lying; the radius is that of its middle line
    static Mesh Plane(const Vector2& p_size, int p_cells = 1);               // lying, seen from above; a texture covers it once

    // An outline turned about the y axis. Its points are {distance from the axis, height}, from the bottom to the top of what is seen
    // from outside; bends of more than 50 degrees are edges. One that ends where it began is a ring.
    static Mesh Lathe(const std::vector<Vector2>& p_outline, int p_sides);

    static void Paint(Mesh& p_mesh, const Color& p_color);  // a little darker towards the bottom
    static void Paint(Mesh& p_mesh, const Color& p_top, const Color& p_bottom);
    static void Join(Mesh& p_mesh, const Mesh& p_part, const Matrix& p_place);  // adds a copy of the part in that place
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
    int steps = 0;  // in a quarter of a circle; large things need more than the usual 4, or 1 at the edges of boxes

    Mesh Make() const;
};

}  // namespace engine
