/*
 * Wraps PCRE2 for searching and replacing in UTF-8 text. The constructor compiles the expression;
 * Matches then collects the matches from left to right as views into the text, from which FindAll
 * makes copies and Replace a new text.
 */
#include "engine/data/Pattern.h"

// Must stand before the include, as it selects the functions for 8-bit text.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/data/DataError.h"
#include "engine/data/Text.h"

namespace engine {

static constexpr std::uint32_t MAX_STEPS = 3'000'000;  // about a tenth of a second

static const unsigned char* BytesOf(std::string_view p_text) { return reinterpret_cast<const unsigned char*>(p_text.data()); }

Pattern::Pattern(std::string_view p_expression, Letters p_letters) {
    // Invalid UTF-8 in the searched text does not make a search fail; it just matches nothing.
    const std::uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | (p_letters == Letters::ANY_CASE ? PCRE2_CASELESS : 0);
    int error = 0;
    std::size_t place = 0;
    pcre2_code* compiled = pcre2_compile(BytesOf(p_expression), p_expression.size(), options, &error, &place, nullptr);
    if (!compiled) {
        unsigned char message[200] = "";
        pcre2_get_error_message(error, message, sizeof(message));
        throw DataError(Text("the pattern is faulty at ", place, ": ", reinterpret_cast<char*>(message)));
    }
    pcre2_jit_compile(compiled, PCRE2_JIT_COMPLETE);  // only makes it faster: without a JIT compiler the pattern is interpreted
    code = std::shared_ptr<const void>(compiled, [](const void* p_code) { pcre2_code_free(static_cast<pcre2_code*>(const_cast<void*>(p_code))); });
}

std::vector<std::string> Pattern::FindAll(std::string_view p_text) const {
    const std::vector<std::string_view> matches = Matches(p_text);
    return {matches.begin(), matches.end()};
}

std::string Pattern::Replace(std::string_view p_text, std::string_view p_with) const {
    std::string replaced;
    const char* rest = p_text.data();
    for (const std::string_view match : Matches(p_text)) {
        // The matches point into p_text, so the gap before each one is the range between two
        // pointers. Replacing "b" by "x" in "abcb" appends "a", "x", "c", "x" and an empty rest.
        // The replacement is inserted literally, without references to groups.
        replaced.append(rest, match.data()).append(p_with);
        rest = match.data() + match.size();
    }
    return replaced.append(rest, p_text.data() + p_text.size());
}

std::vector<std::string_view> Pattern::Matches(std::string_view p_text) const {
    const auto* compiled = static_cast<const pcre2_code*>(code.get());
    const std::unique_ptr<pcre2_match_context, decltype(&pcre2_match_context_free)> limits(pcre2_match_context_create(nullptr),
                                                                                           &pcre2_match_context_free);
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> found(pcre2_match_data_create_from_pattern(compiled, nullptr),
                                                                                    &pcre2_match_data_free);
    // Applies to each call of pcre2_match anew, not to the whole text.
    pcre2_set_match_limit(limits.get(), MAX_STEPS);

    std::vector<std::string_view> matches;
    for (std::size_t start = 0;;) {
        // Empty matches are refused, since they would leave the start in place: "a*" on "b" would
        // never end. The whole text is passed with a start, so that anchors and lookbehinds still
        // see what comes before.
        const int result = pcre2_match(compiled, BytesOf(p_text), p_text.size(), start, PCRE2_NOTEMPTY, found.get(), limits.get());
        if (result == PCRE2_ERROR_NOMATCH) return matches;
        if (result < 0) throw DataError(Text("the pattern takes too long on a text of ", p_text.size(), " bytes"));
        const std::size_t* ends = pcre2_get_ovector_pointer(found.get());
        matches.push_back(p_text.substr(ends[0], ends[1] - ends[0]));
        start = ends[1];
    }
}

}  // namespace engine
