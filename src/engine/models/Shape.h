#pragma once

#include <optional>

#include "engine/models/Pull.h"

namespace engine {

// One of the simple forms that a model is made of, as its file has it (docs/models.md). Exactly one of the first fields is set.
struct Shape {
    EXPOSE(Shape, void, box, ball, dome, capsule, cylinder, cone, ring, lathe, tube, slab, thick, deep, round, soft, fine, at, turn, scale, pulls,
           color, bones, both, copies, step, spin, when)
public:
    std::optional<Numbers> box, ball, dome, capsule, cylinder, cone, ring;
    std::vector<Vector2> lathe, slab;
    std::vector<Vector3> tube;

    Numbers thick{{0.1f}}, deep;  // of a tube at its points, or of a slab
    std::optional<float> round;   // of its edges; of a tube 0 cuts the ends off
    bool soft = false;            // an outline that has no corners
    float fine = 1;               // more makes it smoother

    Vector3 at;
    Quaternion turn;
    Numbers scale{{1}};
    std::vector<Pull> pulls;
    Value color;  // a name or "#...", or two: top and bottom
    std::vector<std::string> bones;

    bool both = false;  // on the other side as well
    int copies = 1;     // each moved and turned on from the one before
    Vector3 step, spin;

    Table when;  // what else it is like under a blend shape

    std::optional<float> countedWidth;  // by which its sides are counted: under a blend shape there are as many as without

    float Width() const;
    Mesh Build() const;  // with all its copies, without colors

private:
    int Sides() const;
    Mesh Form() const;
    Mesh BuildDome() const;
    Mesh BuildTube() const;
};

}  // namespace engine
