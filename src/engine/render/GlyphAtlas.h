#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/maths/Rectangle.h"

namespace engine {

// An alpha-only bitmap: a glyph or an icon.
struct Mask {
    int page = 0;
    Rectangle part;  // of the page: {0, 0, 1, 1} is all of it
    int width = 0, height = 0;
};

// Packs all glyphs and icons into one texture, so that a whole screen of them is one draw call.
class GlyphAtlas {
public:
    // The pixels come row by row, the top one first. None when there is no room left: then all masks are thrown away before the
    // next picture, and whoever kept some makes them anew.
    static std::optional<Mask> Add(int p_width, int p_height, const std::vector<std::uint8_t>& p_pixels);
    static int generation();  // rises when they are thrown away

private:
    friend class QuadBatch;
    static void MakeRoom();  // if they have run out of it
    static void Use(int p_unit);
};

}  // namespace engine
