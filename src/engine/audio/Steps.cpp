#include "engine/audio/Steps.h"

#include "engine/data/Text.h"

namespace engine {

Steps::Steps(std::string_view p_line) {
    for (const std::string_view sign : Split(p_line, " ")) {
        if (sign.empty() || sign == "|") continue;
        if (sign != "." && sign != "-") signs.push_back({sign, count, 1});
        else if (sign == "-" && !signs.empty()) signs.back().length = count + 1 - signs.back().start;
        ++count;
    }
}

}  // namespace engine
