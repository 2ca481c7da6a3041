#pragma once

#include <optional>

#include "engine/models/Pull.h"

namespace engine {

// One of the simple shapes that a model consists of, as its file describes it (docs/models.md). Exactly one of the first fields is set.
struct Shape {
    EXPOSE(Shape, void, box, ball, dome, capsule, cylinder, cone, ring, lathe, tube, slab, text, icon, model, size, thick, deep, round, soft, fine,
           sides, taper, at, turn, scale, pulls, color, colors, solid, hidden, bones, both, copies, step, spin, when)
public:
    std::optional<Numbers> box, ball, dome, capsule, cylinder, cone, ring;
    std::vector<Vector2> lathe, slab;
    std::vector<Vector3> tube;
    std::string text, icon;
    std::string model;  // another model, which is merged into this mesh

    Numbers size{{1}};             // of an icon, or of the box that a text has to fit into
    Numbers thick{{0.1f}}, deep;   // thickness: of a tube at its points, of a slab or of letters
    std::optional<float> round;    // the radius of the edges; for a tube 0 means flat ends
    bool soft = false;             // smooths the outline
    float fine = 1;                // a factor for the number of triangles
    std::optional<int> sides;      // of round shapes; by default their width and `fine` determine it
    std::optional<Numbers> taper;  // the width and depth of the top, relative to the bottom

    Vector3 at;
    Quaternion turn;
    Numbers scale{{1}};
    std::vector<Pull> pulls;
    Value color;          // a name or "#..."; a list of two is a gradient from top to bottom
    Table colors;         // replaces colors of the included model
    bool solid = false;   // included in the model's collider
    bool hidden = false;  // only in the collider, not in the mesh
    std::vector<std::string> bones;

    bool both = false;  // adds a mirrored copy on the other side
    int copies = 1;     // each copy is moved by `step` and rotated by `spin` from the one before
    Vector3 step, spin;

    Table when;  // for each blend shape, the fields that differ

    std::optional<float> countedWidth;  // in place of the width, so that blend shapes have as many sides as their mesh

    float Width() const;
    Mesh Build() const { return Place(Form()); }  // without colors
    Mesh BuildCollider() const;                   // a simplified one with sharp edges and few sides
    Mesh Place(Mesh p_form) const;                // tapers, places, copies and deforms the shape

private:
    int Sides() const;
    Mesh Form() const;
    Mesh BuildDome() const;
    Mesh BuildTube() const;
};

}  // namespace engine
