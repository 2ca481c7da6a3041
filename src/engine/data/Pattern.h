#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A regular expression over UTF-8 text, in the usual Perl form. Matches are looked for from left to right without overlap, and an
// empty one is none.
class Pattern {
public:
    enum class Letters { EXACT, ANY_CASE };

    explicit Pattern(std::string_view p_expression, Letters p_letters = Letters::EXACT);  // a faulty one throws a DataError

    // A text that would take forever throws a DataError.
    std::vector<std::string> FindAll(std::string_view p_text) const;
    std::string Replace(std::string_view p_text, std::string_view p_with) const;

private:
    std::vector<std::string_view> Matches(std::string_view p_text) const;

    std::shared_ptr<const void> code;
};

}  // namespace engine
