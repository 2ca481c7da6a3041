/*
 * Splits script lines into words, fills in variables and matches words against phrases. Quotes and
 * brackets stay on the words, so that later stages can still tell a text from a name or a point.
 * Phrase::Match returns its arguments in the order of the placeholders, and Bind relies on that
 * order to turn them into variables for Substitute.
 */
#include "playthrough/language/Words.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

namespace playthrough {

// ---- Words

std::size_t FindOutsideQuotes(std::string_view p_text, std::string_view p_characters, std::size_t p_start) {
    // Both strings are parallel: the opening character at an index is closed by the one at the
    // same index.
    constexpr std::string_view OPENING = "\"'(", CLOSING = "\"')";
    for (std::size_t i = p_start; i < p_text.size(); ++i) {
        if (p_characters.find(p_text[i]) != p_characters.npos) return i;
        const std::size_t kind = OPENING.find(p_text[i]);
        if (kind == OPENING.npos) continue;
        // Jumps to the closing character, and the loop then steps past it. In "a b" c, a search
        // for a blank skips the one inside the quotes and finds the one after them. Brackets do
        // not nest: the first closing one ends the word.
        i = p_text.find(CLOSING[kind], i + 1);
        if (i == p_text.npos) throw std::invalid_argument(Text("a closing ", CLOSING[kind], " is missing"));
    }
    return p_text.size();
}

Words SplitWords(std::string_view p_line) {
    Words words;
    // A "#" begins a comment only at the start of a word, so "a#b" stays whole.
    for (std::size_t start = 0; (start = p_line.find_first_not_of(" \t\r", start)) != p_line.npos && p_line[start] != '#';) {
        // A comma at the start is found at once, which would give an empty word and no progress.
        // The maximum makes it a word of one character: "(1, 2), x" becomes "(1, 2)", "," and "x".
        const std::size_t end = std::max(FindOutsideQuotes(p_line, " \t\r,", start), start + 1);
        words.emplace_back(p_line.substr(start, end - start));
        start = end;
    }
    return words;
}

std::string Unquote(std::string_view p_word) {
    // The size check keeps a lone quote from serving as both ends.
    const bool hasQuotes = (IsQuoted(p_word) || p_word.starts_with('\'')) && p_word.size() > 1 && p_word.back() == p_word.front();
    return std::string(hasQuotes ? p_word.substr(1, p_word.size() - 2) : p_word);
}

// ---- Variables

static std::size_t EndOfName(std::string_view p_word, std::size_t p_start) {
    while (p_start < p_word.size() && std::isalpha(static_cast<unsigned char>(p_word[p_start]))) ++p_start;
    // Names consist of letters only, so the name in "$step..." ends before the dots.
    return p_start;
}

static const Words& FindVariable(const Variables& p_variables, std::string_view p_name) {
    const auto found = p_variables.find(p_name);
    if (found == p_variables.end()) throw std::invalid_argument(Text("there is no variable $", p_name));
    return found->second;
}

static std::string SubstituteInside(std::string p_word, const Variables& p_variables) {
    for (std::size_t dollar = 0; (dollar = p_word.find('$', dollar)) != p_word.npos;) {
        const std::size_t length = EndOfName(p_word, dollar + 1) - dollar;
        // The quotes of the value are dropped, as they would end the text around it: with $name as
        // "Mira", "Hi $name!" becomes "Hi Mira!". A "$" without a name stays.
        const std::string value = length > 1 ? Unquote(JoinWords(FindVariable(p_variables, p_word.substr(dollar + 1, length - 1)))) : "$";
        p_word.replace(dollar, length, value);
        // Continues behind the value, so a "$" inside it is not replaced again.
        dollar += value.size();
    }
    return p_word;
}

Words Substitute(const Words& p_words, const Variables& p_variables) {
    Words result;
    for (const std::string& word : p_words) {
        // A variable that is the whole word brings in all its words, with their quotes. Inside a
        // longer word they are joined into that word.
        const bool isVariable = word.starts_with('$') && EndOfName(word, 1) == word.size();
        const Words value = isVariable ? FindVariable(p_variables, word.substr(1)) : Words{SubstituteInside(word, p_variables)};
        result.insert(result.end(), value.begin(), value.end());
    }
    return result;
}

// ---- Phrases

static bool IsPlaceholder(std::string_view p_part) { return p_part.starts_with('$'); }

std::optional<Phrase::Arguments> Phrase::Match(const Words& p_words) const {
    Arguments arguments;
    if (MatchFrom(0, p_words, 0, arguments)) return arguments;
    return std::nullopt;
}

bool Phrase::MatchFrom(std::size_t p_part, const Words& p_words, std::size_t p_word, Arguments& p_arguments) const {
    if (p_part == parts.size() || p_word == p_words.size()) return p_part == parts.size() && p_word == p_words.size();
    const std::string &part = parts[p_part], &word = p_words[p_word];
    if (!IsPlaceholder(part)) return (part == word || part == word + "s") && MatchFrom(p_part + 1, p_words, p_word + 1, p_arguments);
    const std::size_t last = part.ends_with("...") ? p_words.size() : p_word + 1;
    // Tries the shortest argument first and extends it if the rest does not fit. For "$step...
    // within $seconds seconds" and "a within b within 5 seconds", the step grows from "a" to "a
    // within b".
    for (std::size_t end = p_word + 1; end <= last; ++end) {
        p_arguments.emplace_back(p_words.data() + p_word, p_words.data() + end);
        if (MatchFrom(p_part + 1, p_words, end, p_arguments)) return true;
        // Undone before the next try, so that the arguments stay aligned with the placeholders.
        p_arguments.pop_back();
    }
    return false;
}

Variables Phrase::Bind(const Arguments& p_arguments) const {
    Variables variables;
    // The arguments have to come from a match of this same phrase, as there is no check that they
    // suffice.
    auto argument = p_arguments.begin();
    for (const std::string& part : parts)
        if (IsPlaceholder(part)) variables[part.substr(1, EndOfName(part, 1) - 1)] = *argument++;
    return variables;
}

int Phrase::countLiterals() const { return static_cast<int>(std::ranges::count_if(parts, std::not_fn(IsPlaceholder))); }

}  // namespace playthrough
