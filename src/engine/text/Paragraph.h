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
        float size = 28;  // of the letters; lines are a quarter further apart
        TextWeight weight = TextWeight::NORMAL;
        TextAlign align = TextAlign::LEFT;
        float width = 0;   // lines break there; 0: only where the text has line breaks
        int maxLines = 0;  // 0: as many as it takes; otherwise the last one ends in "..." when there are more
    };

    // Places are measured from the upper left corner: x is right and y up.
    struct Letter {
        const Font* font = nullptr;
        int glyph = 0;
        Vector2 pen;
        float size = 0;
        int character = 0;  // which one of the text, marks not counted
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
    std::u32string characters;  // the text without its marks
    Vector2 size;
    bool isWhole = true;  // every word stands on one line, and nothing is left out

    float PlaceOf(int p_character) const;  // its left edge in a text of one line; that of the end for the number of characters
    int CharacterAt(float p_x) const;      // before which a line would be parted there

private:
    struct Step;
    struct Line;

    std::vector<Step> Shape(const std::vector<StyledCharacter>& p_characters, std::size_t p_first, std::size_t p_end, const Form& p_form) const;
    std::vector<Line> Break(const std::vector<std::vector<Step>>& p_parts, float p_width);
    void Balance(const std::vector<std::vector<Step>>& p_parts, float p_width, std::vector<Line>& p_lines);
    void Shorten(Line& p_line, const Form& p_form);
    void Place(const Line& p_line, const Form& p_form, float p_width, float p_top);

    std::vector<float> edges;  // of each character, and the end
};

}  // namespace engine
