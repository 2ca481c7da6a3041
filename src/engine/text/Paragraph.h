#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/maths/Vector.h"
#include "engine/text/Font.h"

namespace engine {

struct StyledCharacter;

enum class TextAlign { CENTER, LEFT, RIGHT };
enum class TextWeight { NORMAL, BOLD };

// Text layout: breaks rich text into lines and positions its glyphs and icons.
class Paragraph {
public:
    struct Form {
        float size = 28;  // the font size; lines are 1.25 times as high
        TextWeight weight = TextWeight::NORMAL;
        TextAlign align = TextAlign::LEFT;
        float width = 0;   // wraps at this width; 0: only at line breaks in the text
        int maxLines = 0;  // 0: no limit; otherwise longer texts end in "..."
    };

    // Positions are measured from the upper left corner, with x to the right and y up.
    struct Letter {
        const Font* font = nullptr;
        int glyph = 0;
        Vector2 pen;
        float size = 0;
        int character = 0;  // the index of the character, without tags
        std::optional<Color> color;
    };
    struct Icon {
        std::string name;
        Vector2 center;
        float size = 0;
        int character = 0;
        std::optional<Color> color;
    };

    Paragraph() = default;
    Paragraph(std::string_view p_text, const Form& p_form);

    std::vector<Letter> letters;
    std::vector<Icon> icons;
    std::u32string characters;  // the text without tags
    Vector2 size;
    bool isWhole = true;  // whether no word is split and nothing is cut off

    // Where a character of a single line begins: at its left edge, or at the right one in Hebrew and Arabic. The index after the last character tells
    // where the text ends.
    float PlaceOf(int p_character) const;
    int CharacterAt(float p_x) const;  // the index of the character that begins nearest to x

private:
    struct Step;
    struct Line;

    std::vector<Step> Shape(const std::vector<StyledCharacter>& p_characters, std::size_t p_first, std::size_t p_end, const Form& p_form) const;
    std::vector<Line> Break(const std::vector<std::vector<Step>>& p_parts, float p_width);
    void Balance(const std::vector<std::vector<Step>>& p_parts, float p_width, std::vector<Line>& p_lines);
    void Shorten(Line& p_line, const Form& p_form);
    void Place(const Line& p_line, const Form& p_form, float p_width, float p_top);

    std::vector<float> edges;  // where each character begins, and the last one ends
};

}  // namespace engine
