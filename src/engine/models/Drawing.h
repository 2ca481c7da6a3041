#pragma once

#include "engine/data/Table.h"
#include "engine/render/Image.h"

namespace engine {

// A vector drawing, written as layers of strokes and fills: "FacePaints/Fox" is assets/Pictures/FacePaints/Fox.json (docs/rendering.md).
class Drawing {
public:
    static Image Make(const Table& p_content);
};

}  // namespace engine
