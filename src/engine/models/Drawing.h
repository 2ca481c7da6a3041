#pragma once

#include "engine/data/Table.h"
#include "engine/render/Image.h"

namespace engine {

// Pictures written as text, of lines and areas one over the other: "FacePaints/Fox" is assets/Pictures/FacePaints/Fox.json
// (docs/rendering.md).
class Drawing {
public:
    static Image Make(const Table& p_content);
};

}  // namespace engine
