#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/data/Pattern.h"

namespace engine {

// Finds bad words in names and chat. "Leet" undoes disguises ("b4d"), "black" holds the alternatives of a regular expression for what then stands
// there (the name "bad1" may read "badi"), and "white" their harmless matches. Unicode's own letter styles ("𝐛𝐚𝐝") need no line in "leet".
class WordFilter {
public:
    // Each replaces a list, which has one entry on each line, and returns the number of lines. An empty text changes nothing.
    std::size_t LoadLeet(std::string_view p_text);
    std::size_t LoadBlack(std::string_view p_text);  // throws a DataError, and changes nothing, if an expression is faulty
    std::size_t LoadWhite(std::string_view p_text);

    std::vector<std::string> FindAll(std::string_view p_text) const;  // the distinct matches in the text after ReplaceLeet
    std::string ReplaceLeet(std::string_view p_text) const;

    static std::string ClearSpaces(std::string_view p_text);  // leaves one blank between words, and none at the ends

private:
    std::vector<std::pair<std::string, std::string>> leets;
    std::optional<Pattern> blacks;
    std::set<std::string, std::less<>> whites;
};

}  // namespace engine
