#include "engine/text/Paragraph.h"

#include <fribidi.h>

#include <algorithm>

#include "engine/text/Markup.h"

namespace engine {

static constexpr float LINE_HEIGHT = 1.25f, ICON_SIZE = 1.15f, ICON_ROOM = 1.35f;  // relative to the font size
static constexpr float UNKNOWN = -1;
static constexpr std::u32string_view OPENING = U"「『（《〈【", CLOSING = U"、。，．！？：；」』）》〉】ー…,.!?:;)";  // these end and begin no line
static constexpr std::size_t LONGEST = 8000;  // characters; the rest is cut off, since laying out a million takes half a minute

// A shaped glyph or an icon, before the text is broken into lines.
struct Paragraph::Step {
    const Font* font = nullptr;  // nullptr for an icon
    int glyph = 0;
    int character = 0;
    float size = 0, advance = 0;
    Vector2 offset;
    std::string icon;
    std::optional<Color> color;
    bool isBlank = false, endsWord = false;
    int level = 0;  // of embedding: odd for what is read from right to left

    bool isRightToLeft() const { return level % 2 == 1; }
};

struct Paragraph::Line {
    std::vector<Step> steps;

    float width() const {
        float width = 0;
        for (const Step& step : steps) width += step.advance;
        return width;
    }
    float height(const Form& p_form) const {
        float size = steps.empty() ? p_form.size : 0;
        for (const Step& step : steps) size = std::max(size, step.size);
        return size * LINE_HEIGHT;
    }

    // The steps from left to right. Where directions are mixed, those of each level are reversed together with all that is embedded in them.
    std::vector<const Step*> ordered() const {
        std::vector<const Step*> ordered;
        int highest = 0;
        for (const Step& step : steps) {
            ordered.push_back(&step);
            highest = std::max(highest, step.level);
        }
        for (int level = highest; level > 0; --level) {
            const auto isEmbedded = [level](const Step* p_step) { return p_step->level >= level; };
            for (auto first = ordered.begin(); first != ordered.end();) {
                const auto end = std::find_if_not(first, ordered.end(), isEmbedded);
                std::reverse(first, end);
                first = std::find_if(end, ordered.end(), isEmbedded);
            }
        }
        return ordered;
    }
};

static const std::vector<std::unique_ptr<const Font>>& FontsOf(TextWeight p_weight) {
    return Font::Find(p_weight == TextWeight::BOLD ? "bold" : "normal");
}

// Letters that share a glyph, as in "ff" and "ffi", get equal parts of it, so that the caret moves past each of them.
static void DivideLigatures(const std::u32string& p_characters, std::vector<float>& p_edges) {
    constexpr std::u32string_view LETTERS = U"fijlt";
    for (std::size_t i = 1; i < p_characters.size(); ++i) {
        if (p_edges[i] != UNKNOWN || p_edges[i - 1] == UNKNOWN || LETTERS.find(p_characters[i]) == LETTERS.npos) continue;
        const std::size_t end = p_edges[i + 1] == UNKNOWN ? i + 2 : i + 1;
        if (end < p_edges.size() && p_edges[end] != UNKNOWN) p_edges[i] = Lerp(p_edges[i - 1], p_edges[end], 1 / static_cast<float>(end - i + 1));
    }
}

Paragraph::Paragraph(std::string_view p_text, const Form& p_form) {
    std::vector<StyledCharacter> marked = ReadMarks(p_text.substr(0, 4 * LONGEST));  // a character has up to four bytes
    marked.resize(std::min(marked.size(), LONGEST));
    std::vector<std::vector<Step>> parts;  // for each line of the source text
    for (std::size_t first = 0; first <= marked.size();) {
        std::size_t end = first;
        while (end < marked.size() && marked[end].code != '\n') ++end;
        parts.push_back(Shape(marked, first, end, p_form));
        first = end + 1;
    }
    std::vector<Line> lines = Break(parts, p_form.width);
    if (p_form.align == TextAlign::CENTER && lines.size() > parts.size()) Balance(parts, p_form.width, lines);
    if (p_form.maxLines > 0 && lines.size() > static_cast<std::size_t>(p_form.maxLines)) {
        lines.resize(static_cast<std::size_t>(p_form.maxLines));
        Shorten(lines.back(), p_form);
    }

    for (const Line& line : lines) size.x = std::max(size.x, line.width());
    for (const StyledCharacter& character : marked) characters += character.code;
    edges.assign(characters.size() + 1, UNKNOWN);
    for (const Line& line : lines) {
        Place(line, p_form, p_form.width > 0 ? p_form.width : size.x, -size.y);
        size.y += line.height(p_form);
    }
    DivideLigatures(characters, edges);
    for (std::size_t i = characters.size(); i-- > 0;)  // characters without a glyph of their own, as in emoji
        if (edges[i] == UNKNOWN) edges[i] = edges[i + 1];
}

// The embedding level of each character by the Unicode Bidirectional Algorithm. The first letter tells the direction of the whole.
static std::vector<FriBidiLevel> FindLevels(const std::vector<StyledCharacter>& p_characters, std::size_t p_first, std::size_t p_end) {
    std::vector<FriBidiChar> codes;
    for (std::size_t i = p_first; i < p_end; ++i) codes.push_back(p_characters[i].code);
    const auto count = static_cast<FriBidiStrIndex>(codes.size());
    std::vector<FriBidiCharType> types(codes.size());
    std::vector<FriBidiBracketType> brackets(codes.size());
    std::vector<FriBidiLevel> levels(codes.size());
    FriBidiParType direction = FRIBIDI_PAR_ON;
    fribidi_get_bidi_types(codes.data(), count, types.data());
    fribidi_get_bracket_types(codes.data(), count, types.data(), brackets.data());
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, levels.data()) == 0) throw std::bad_alloc();
    return levels;
}

// Emoji have the color of the text, and a skin tone would only be a patch beside them.
static constexpr char32_t INVISIBLE = 0x200D;
static bool IsSkinTone(char32_t p_character) { return p_character >= 0x1F3FB && p_character <= 0x1F3FF; }

// Shapes the runs of characters with the same font, size and direction, so that kerning and ligatures apply.
std::vector<Paragraph::Step> Paragraph::Shape(const std::vector<StyledCharacter>& p_characters, std::size_t p_first, std::size_t p_end,
                                              const Form& p_form) const {
    const auto& fonts = FontsOf(p_form.weight);
    const auto fontOf = [&fonts](char32_t p_character) {
        const auto found = std::ranges::find_if(fonts, [p_character](const auto& p_font) { return p_font->NumberOf(p_character) != 0; });
        return (found == fonts.end() ? fonts.front() : *found).get();
    };
    const std::vector<FriBidiLevel> levels = FindLevels(p_characters, p_first, p_end);
    std::vector<Step> steps;
    for (std::size_t i = p_first; i < p_end;) {
        const int level = levels[i - p_first];
        const StyledCharacter& first = p_characters[i];
        const float size = p_form.size * first.scale;
        if (!first.icon.empty()) {
            steps.push_back({nullptr, 0, static_cast<int>(i), size, size * ICON_ROOM, {}, first.icon, first.color, false, true, level});
            ++i;
            continue;
        }
        const Font* font = fontOf(first.code);
        std::u32string run;
        for (std::size_t next = i; next < p_end && p_characters[next].icon.empty() && p_characters[next].scale == first.scale; ++next) {
            const char32_t code = p_characters[next].code;
            const bool isJoiner = code == 0x200C || code == 0x200D;  // belongs to the letters around it, whatever font has it
            if ((!isJoiner && fontOf(code) != font) || levels[next - p_first] != level) break;
            run += IsSkinTone(p_characters[next].code) ? INVISIBLE : p_characters[next].code;
        }
        for (const Font::Glyph& glyph : font->Shape(run, level % 2 == 1)) {
            const std::size_t at = i + static_cast<std::size_t>(glyph.character);
            const char32_t character = p_characters[at].code;
            const bool isBlank = character == ' ' || character == '\t', isWide = character >= 0x2E80;  // for scripts without spaces
            const bool isOpening = OPENING.find(character) != OPENING.npos, isClosing = CLOSING.find(character) != CLOSING.npos;
            if (isClosing && !steps.empty() && !steps.back().isBlank) steps.back().endsWord = false;
            steps.push_back({font, glyph.number, static_cast<int>(at), size, glyph.advance * size, glyph.offset * size, "", p_characters[at].color,
                             isBlank, isBlank || (isWide && !isOpening) || character == '-', level});
        }
        i += run.size();
    }
    return steps;
}

// Breaks lines between words if possible. A word that is wider than the line is split.
std::vector<Paragraph::Line> Paragraph::Break(const std::vector<std::vector<Step>>& p_parts, float p_width) {
    std::vector<Line> lines;
    isWhole = true;
    for (const std::vector<Step>& steps : p_parts) {
        const auto take = [&](std::size_t p_first, std::size_t p_end) {
            std::vector<Step>& taken = lines.emplace_back().steps;
            taken.assign(steps.begin() + static_cast<std::ptrdiff_t>(p_first), steps.begin() + static_cast<std::ptrdiff_t>(p_end));
            while (p_end < steps.size() && !taken.empty() && taken.back().isBlank) taken.pop_back();
        };
        std::size_t first = 0, wordEnd = 0;
        float x = 0;
        for (std::size_t i = 0; i < steps.size(); ++i) {
            x += steps[i].advance;
            if (p_width > 0 && x > p_width + 0.01f && i > first && !steps[i].isBlank) {
                const bool isParted = wordEnd <= first;
                isWhole &= !isParted;
                const std::size_t end = isParted ? i : wordEnd;
                take(first, end);
                first = i = end;
                x = steps[i].advance;
            }
            if (steps[i].endsWord) wordEnd = i + 1;
        }
        take(first, steps.size());
    }
    return lines;
}

// Avoids a single short word on the last line, if others can join it.
void Paragraph::Balance(const std::vector<std::vector<Step>>& p_parts, float p_width, std::vector<Line>& p_lines) {
    const bool wasWhole = isWhole;
    for (float width = p_width * 0.95f; width > p_width / 2; width *= 0.95f) {
        std::vector<Line> narrower = Break(p_parts, width);
        if (!isWhole || narrower.size() > p_lines.size()) break;
        p_lines = std::move(narrower);
    }
    isWhole = wasWhole;
}

void Paragraph::Shorten(Line& p_line, const Form& p_form) {
    isWhole = false;
    const Font& font = *FontsOf(p_form.weight).front();
    const std::vector<Font::Glyph> dots = font.Shape(U"...");
    float width = 0;
    for (const Font::Glyph& dot : dots) width += dot.advance * p_form.size;
    std::vector<Step>& steps = p_line.steps;
    while (!steps.empty() && (steps.back().isBlank || (p_form.width > 0 && p_line.width() + width > p_form.width))) steps.pop_back();
    const Step last = steps.empty() ? Step() : steps.back();
    for (const Font::Glyph& dot : dots)
        steps.push_back({&font, dot.number, last.character, p_form.size, dot.advance * p_form.size, {}, "", last.color, false, false, last.level});
}

void Paragraph::Place(const Line& p_line, const Form& p_form, float p_width, float p_top) {
    const float spare = p_width - p_line.width(), middle = p_top - p_line.height(p_form) / 2;
    float x = p_form.align == TextAlign::LEFT ? 0 : p_form.align == TextAlign::RIGHT ? spare : spare / 2;
    edges.back() = x;
    for (const Step* placed : p_line.ordered()) {
        const Step& step = *placed;
        const float right = x + step.advance;
        float& edge = edges[static_cast<std::size_t>(step.character)];
        if (step.isRightToLeft()) edge = right;
        else if (edge == UNKNOWN) edge = x;  // accents follow their letter
        if (placed == &p_line.steps.back()) edges.back() = step.isRightToLeft() ? x : right;
        if (!step.font) icons.push_back({step.icon, {x + step.advance / 2, middle}, step.size * ICON_SIZE, step.character, step.color});
        else if (!step.isBlank) {
            const float baseline = middle - step.font->capitalHeight() * step.size / 2;
            letters.push_back({step.font, step.glyph, Vector2{x, baseline} + step.offset, step.size, step.character, step.color});
        }
        x = right;
    }
}

float Paragraph::PlaceOf(int p_character) const {
    return edges[static_cast<std::size_t>(std::clamp(p_character, 0, static_cast<int>(characters.size())))];
}

// The characters of an emoji share a place. The last one counts, so that a tap behind it puts the caret there.
int Paragraph::CharacterAt(float p_x) const {
    const auto nearest = std::ranges::min_element(edges.rbegin(), edges.rend(), {}, [p_x](float p_edge) { return std::abs(p_edge - p_x); });
    return static_cast<int>(edges.rend() - nearest) - 1;
}

}  // namespace engine
