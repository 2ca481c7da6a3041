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
    // One letter or icon of a text, or several that are written as one.
    struct Glyph {
        int number = 0;
        int character = 0;  // in the text, the first that it stands for
        float advance = 0;
        Vector2 offset;
    };

    // One as it is drawn.
    struct Picture {
        Mask mask;
        Vector2 corner;  // the lower left one, in pixels from the pen
    };

    // The files of a name in assets/Style.json. What the first one lacks is looked for in the others.
    static const std::vector<std::unique_ptr<const Font>>& Find(std::string_view p_name);

    // Its outlines may be drawn with a round pen of some width. Throws when the file cannot be read.
    explicit Font(const std::string& p_file, float p_penWidth = 0);
    ~Font();

    int NumberOf(char32_t p_character) const;  // 0 when it has none
    int NumberOf(const std::string& p_name) const;
    std::vector<std::string> names() const;  // sorted

    float capitalHeight() const;
    std::vector<Glyph> Shape(std::u32string_view p_text) const;
    std::vector<std::vector<Vector2>> Outline(int p_number) const;  // its contours as polygons: clockwise, and holes the other way

    // What is shown larger is drawn in this size and scaled up. Otherwise a sign right before a camera would take the room of all
    // other letters.
    static constexpr float LARGEST = 384;  // in pixels

    // For letters of so many pixels, a part of a pixel to the right of where the pen is. Empty for a blank.
    const Picture& Draw(int p_number, float p_pixels, float p_part = 0) const;

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace engine
