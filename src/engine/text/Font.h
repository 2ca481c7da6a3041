#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/render/GlyphAtlas.h"

namespace engine {

// A font file: text shaping, and glyph bitmaps. Metrics are in ems.
class Font {
public:
    // A shaped letter or icon, or a ligature of several characters.
    struct Glyph {
        int number = 0;
        int character = 0;  // the index in the text of its first character
        float advance = 0;
        Vector2 offset;
    };

    // A rasterised glyph.
    struct Picture {
        Mask mask;
        Vector2 corner;  // its lower left corner, in pixels from the pen position
    };

    // Returns the fonts of a name in assets/Style.json. The later ones are fallbacks for missing characters.
    static const std::vector<std::unique_ptr<const Font>>& Find(std::string_view p_name);

    // The outlines can be widened by a round pen. Throws when the file cannot be read.
    explicit Font(const std::string& p_file, float p_penWidth = 0);
    ~Font();

    int NumberOf(char32_t p_character) const;  // the glyph's number; 0 when the font lacks the character
    int NumberOf(const std::string& p_name) const;

    float capitalHeight() const;
    std::vector<Glyph> Shape(std::u32string_view p_text, bool p_isRightToLeft = false) const;  // in reading order
    std::vector<std::vector<Vector2>> Outline(int p_number) const;  // the contours as polygons: clockwise, and holes counter-clockwise

    // Larger glyphs are rasterised at this size and scaled up. Otherwise a sign right in front of the camera would fill the atlas.
    static constexpr float LARGEST = 384;  // in pixels

    // Rasterises a glyph for a size in pixels, shifted to the right by a fraction of a pixel. The result is empty for a space.
    const Picture& Draw(int p_number, float p_pixels, float p_part = 0) const;

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace engine
