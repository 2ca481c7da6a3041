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
    std::optional<int> sides;      // of something round; by default its width and `fine` decide
    std::optional<Numbers> taper;  // the width and depth of its top, as parts of those of its bottom

    Vector3 at;
    Quaternion turn;
    Numbers scale{{1}};
    std::vector<Pull> pulls;
    Value color;          // a name or "#...", or two: top and bottom
    Table colors;         // in place of those of its model
    bool solid = false;   // it is part of the model's collider
    bool hidden = false;  // it is part of nothing but the collider
    std::vector<std::string> bones;

    bool both = false;  // mirrored to the other side as well
    int copies = 1;     // each is moved by `step` and turned by `spin` from the one before
    Vector3 step, spin;

    Table when;  // by blend shape: the fields that differ under it

    std::optional<float> countedWidth;  // decides about the number of sides in place of the width, since blend shapes may not change that number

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
