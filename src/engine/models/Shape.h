#pragma once

#include <optional>

#include "engine/models/Pull.h"

namespace engine {

// One of the simple forms that a model is made of, as its file has it (docs/models.md). Exactly one of the first fields is set.
struct Shape {
    EXPOSE(Shape, void, box, ball, dome, capsule, cylinder, cone, ring, lathe, tube, slab, text, icon, model, size, thick, deep, round, soft, fine,
           sides, taper, at, turn, scale, pulls, color, colors, solid, hidden, bones, both, copies, step, spin, when)
public:
    std::optional<Numbers> box, ball, dome, capsule, cylinder, cone, ring;
    std::vector<Vector2> lathe, slab;
    std::vector<Vector3> tube;
    std::string text, icon;
    std::string model;  // another one, which becomes a part of this mesh

    Numbers size{{1}};             // of an icon, or the box that a text fits into
    Numbers thick{{0.1f}}, deep;   // of a tube at its points, or of a slab or letters
    std::optional<float> round;    // of its edges; of a tube 0 cuts the ends off
    bool soft = false;             // an outline that has no corners
    float fine = 1;                // more makes it smoother
    std::optional<int> sides;      // of something round, in place of those that its width and `fine` give it
    std::optional<Numbers> taper;  // how wide and deep its top is, as parts of its bottom

    Vector3 at;
    Quaternion turn;
    Numbers scale{{1}};
    std::vector<Pull> pulls;
    Value color;          // a name or "#...", or two: top and bottom
    Table colors;         // in place of those of its model
    bool solid = false;   // it is in the model's collider
    bool hidden = false;  // it is only there
    std::vector<std::string> bones;

    bool both = false;  // on the other side as well
    int copies = 1;     // each moved and turned on from the one before
    Vector3 step, spin;

    Table when;  // what else it is like under a blend shape

    std::optional<float> countedWidth;  // by which its sides are counted: under a blend shape there are as many as without

    float Width() const;
    Mesh Build() const { return Place(Form()); }  // without colors
    Mesh BuildCollider() const;                   // with sharp edges and few sides
    Mesh Place(Mesh p_form) const;                // tapered, placed, copied and pulled

private:
    int Sides() const;
    Mesh Form() const;
    Mesh BuildDome() const;
    Mesh BuildTube() const;
};

}  // namespace engine
