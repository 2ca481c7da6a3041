#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Color.h"

namespace engine {

// Rich-text markup: "[FF0000]only 3[-] left" and "<color=#FF0000>...</color>" color a span, "<size=300%>...</size>" scales one, and "<sprite=2>" or
// "<sprite=check>" is an inline icon. "<keys> or W A S D</keys>" is left out for players without a keyboard; single letters in it, and in
// "<key>W</key>", become what is printed on those keys. Anything else is shown literally.
struct StyledCharacter {
    char32_t code = 0;
    std::optional<Color> color;  // none: the color of the whole text
    float scale = 1;
    std::string icon;  // in place of a character
};

std::vector<StyledCharacter> ReadMarks(std::string_view p_text);

// Escapes a text, so that nothing in it acts as a tag.
std::string EscapeMarks(std::string_view p_text);

// The same for what players have written, and isolates it: a name in Hebrew or Arabic does not reverse the sentence that it stands in.
std::string WithoutMarks(std::string_view p_text);

}  // namespace engine
