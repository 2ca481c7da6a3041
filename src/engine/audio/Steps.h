#pragma once

#include <string_view>
#include <vector>

namespace engine {

// A step-sequencer line: "C5 . E5 - | G5 -". A word starts a note, each dash holds it for a step, a dot is a rest, and bars are ignored.
struct Steps {
    struct Symbol {
        std::string_view text;
        int start, length;
    };

    explicit Steps(std::string_view p_line);  // keeps views into the text, which has to outlive this object

    std::vector<Symbol> symbols;
    int count = 0;
};

}  // namespace engine
