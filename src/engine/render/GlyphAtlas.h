#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/maths/Rectangle.h"

namespace engine {

// An alpha-only bitmap: a glyph or an icon.
struct Mask {
    int page = 0;
    Rectangle part;  // of the atlas texture: {0, 0, 1, 1} is all of it
    int width = 0, height = 0;
};

// Packs all glyphs and icons into one texture, so that a whole screen of them is one draw call.
class GlyphAtlas {
public:
    // The pixels are given in rows, the top one first. Returns none when the atlas is full: it is then cleared before the next frame, and masks have
    // to be added again.
    static std::optional<Mask> Add(int p_width, int p_height, const std::vector<std::uint8_t>& p_pixels);
    static int generation();  // rises when the atlas is cleared, which invalidates all masks

private:
    friend class QuadBatch;
    static void MakeRoom();  // clears the atlas if it is full
    static void Use(int p_unit);
};

}  // namespace engine
