#pragma once

#include <string_view>
#include <vector>

namespace engine {

// What happens step by step, as a line of text: "C5 . E5 - | G5 -". A sign begins something, each dash draws it out by a step, a
// dot is a step of silence, and bars are only for the eye.
struct Steps {
    struct Sign {
        std::string_view text;
        int start, length;
    };

    explicit Steps(std::string_view p_line);  // whose text must outlast this

    std::vector<Sign> signs;
    int count = 0;
};

}  // namespace engine
