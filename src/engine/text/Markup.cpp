#include "engine/text/Markup.h"

#include <algorithm>

#include "engine/data/Pattern.h"
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/input/Window.h"

namespace engine {

namespace {

constexpr std::size_t LONGEST_MARK = 100;
constexpr char32_t ICON = U'\uFFFC';
constexpr char32_t NO_BREAK_SPACE = U'\u00A0';
constexpr char32_t JOINER = U'\u2060';  // the zero-width word joiner, which keeps a bracket from starting a tag

std::optional<Color> ReadColor(std::u32string_view p_digits) {
    if (p_digits.size() != 6 && p_digits.size() != 8) return std::nullopt;
    std::uint32_t number = 0;
    for (const char32_t digit : p_digits) {
        const bool isNumber = digit >= '0' && digit <= '9';
        const char32_t letter = digit | 0x20;
        if (!isNumber && (letter < 'a' || letter > 'f')) return std::nullopt;
        number = number << 4 | (isNumber ? digit - '0' : letter - 'a' + 10);
    }
    Color color = Color::FromRGB(static_cast<int>(p_digits.size() == 8 ? number >> 8 : number));
    if (p_digits.size() == 8) color.a = static_cast<float>(number & 255) / 255;
    return color;
}

bool IsLetter(char32_t p_character) { return (p_character | 0x20) >= 'a' && (p_character | 0x20) <= 'z'; }

// Whether a letter stands alone, as the name of a key does.
bool StandsAlone(const std::u32string& p_text, std::size_t p_index) {
    const bool isBegun = p_index > 0 && IsLetter(p_text[p_index - 1]), goesOn = p_index + 1 < p_text.size() && IsLetter(p_text[p_index + 1]);
    return p_text[p_index] >= 'A' && p_text[p_index] <= 'Z' && !isBegun && !goesOn;
}

char32_t PrintedOn(char32_t p_key) { return static_cast<char32_t>(Window::SymbolOf(static_cast<KeyCode>(p_key | 0x20))); }

// Returns a character of a text that names keys. Spaces between keys, as in "W A S D", become non-breaking.
char32_t NameKey(const std::u32string& p_text, std::size_t p_index) {
    const auto isKey = [&p_text](std::size_t p_at) { return p_at < p_text.size() && StandsAlone(p_text, p_at); };
    if (isKey(p_index)) return PrintedOn(p_text[p_index]);
    return p_text[p_index] == ' ' && isKey(p_index - 1) && isKey(p_index + 1) ? NO_BREAK_SPACE : p_text[p_index];
}

class MarkReader {
public:
    std::vector<StyledCharacter> Read(const std::u32string& p_text) {
        for (std::size_t i = 0; i < p_text.size();) {
            const char32_t character = p_text[i], closing = character == '[' ? U']' : character == '<' ? U'>' : 0;
            const std::u32string_view rest = std::u32string_view(p_text).substr(i, LONGEST_MARK);
            const std::size_t end = closing ? rest.find(closing) : rest.npos;
            if (end != rest.npos && Take(character, rest.substr(1, end - 1))) {
                i += end + 1;
                continue;
            }
            if (character != JOINER) Add({isNamingKeys ? NameKey(p_text, i) : character});
            ++i;
        }
        return std::move(characters);
    }

private:
    // Applies a tag. Returns false when the text between the brackets is no tag, and has to be shown.
    bool Take(char32_t p_opening, std::u32string_view p_inside) {
        if (p_opening == '[') return p_inside == U"-" ? CloseColor() : OpenColor(p_inside);
        const std::string inside = FromCharacters(p_inside);
        if (inside == "keys" || inside == "key" || inside == "/keys" || inside == "/key") {
            isNamingKeys = inside.front() != '/';
            isLeftOut = inside == "keys" && !Input::isMouseHovering();
            return true;
        }
        if (inside == "/color") return CloseColor();
        if (inside.starts_with("color=")) {
            const std::size_t first = p_inside.find_first_not_of(U"'\"#", 6), end = p_inside.find_last_not_of(U"'\"") + 1;
            return first < end && OpenColor(p_inside.substr(first, end - first));
        }
        if (inside == "/size") {
            scale = 1;
            return true;
        }
        if (inside.starts_with("sprite=")) {
            Add({ICON, std::nullopt, 1, inside.substr(7)});
            return true;
        }
        return inside.starts_with("size=") && inside.ends_with("%") && ReadScale(inside.substr(5, inside.size() - 6));
    }

    bool OpenColor(std::u32string_view p_digits) {
        const std::optional<Color> color = ReadColor(p_digits);
        if (color) colors.push_back(*color);
        return color.has_value();
    }

    bool CloseColor() {
        if (!colors.empty()) colors.pop_back();
        return true;
    }

    bool ReadScale(const std::string& p_percent) {
        if (p_percent.empty() || p_percent.size() > 3 || p_percent.find_first_not_of("0123456789") != p_percent.npos) return false;
        scale = std::max(0.1f, FromText<float>(p_percent) / 100);
        return true;
    }

    void Add(StyledCharacter p_character) {
        if (isLeftOut) return;
        if (!colors.empty()) p_character.color = colors.back();
        p_character.scale = scale;
        characters.push_back(std::move(p_character));
    }

    std::vector<StyledCharacter> characters;
    std::vector<Color> colors;
    float scale = 1;
    bool isNamingKeys = false, isLeftOut = false;  // inside <key> or <keys>; inside <keys>, for a player without a keyboard
};

}  // namespace

std::vector<StyledCharacter> ReadMarks(std::string_view p_text) { return MarkReader().Read(ToCharacters(p_text)); }

std::string EscapeMarks(std::string_view p_text) {
    std::string text;
    for (const char letter : p_text) {
        text += letter;
        if (letter == '[' || letter == '<') text += FromCharacters({&JOINER, 1});
    }
    return text;
}

// Whether a letter belongs to Hebrew, Arabic or another script that is read from right to left.
static bool IsRightToLeft(char32_t p_letter) { return p_letter >= 0x590 && p_letter <= 0x8FF; }

// Whether a character sets the direction of everything after it, which would reverse the sentence around a name.
static bool IsDirectionOverride(char32_t p_character) {
    return (p_character >= 0x202A && p_character <= 0x202E) || (p_character >= 0x2066 && p_character <= 0x2069);
}

std::string WithoutMarks(std::string_view p_text) {
    constexpr const char *ISOLATE = "\u2068", *END_ISOLATE = "\u2069";
    // More marks on a letter than any language needs would cover the lines above and below.
    static const Pattern PILE(R"((?<=[\p{M}\p{Default_Ignorable_Code_Point}]{5})[\p{M}\p{Default_Ignorable_Code_Point}]+)");
    std::u32string characters = ToCharacters(PILE.Replace(p_text, ""));
    std::erase_if(characters, IsDirectionOverride);
    const std::string text = EscapeMarks(FromCharacters(characters));
    return std::ranges::any_of(characters, IsRightToLeft) ? ISOLATE + text + END_ISOLATE : text;
}

}  // namespace engine
