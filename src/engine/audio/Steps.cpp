/*
 * Turns a line into notes in one pass, with count as the index of the current step.
 */
#include "engine/audio/Steps.h"

#include "engine/data/Text.h"

namespace engine {

Steps::Steps(std::string_view p_line) {
    for (const std::string_view symbol : Split(p_line, " ")) {
        if (symbol.empty() || symbol == "|") continue;
        // In "C5 . E5 -", E5 starts at 2 and the dash at 3 makes its length 3 + 1 - 2 = 2.
        if (symbol != "." && symbol != "-") symbols.push_back({symbol, count, 1});
        else if (symbol == "-" && !symbols.empty()) symbols.back().length = count + 1 - symbols.back().start;
        ++count;
    }
}

}  // namespace engine
