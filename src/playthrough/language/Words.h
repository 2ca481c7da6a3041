#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Text.h"

namespace playthrough {

using namespace engine;

// A line of a script, split at its blanks. A "visible text", a 'name with blanks' and a point (1, 2, 3) are one word each, and keep
// their quotes or brackets. A comma is a word of its own.
using Words = std::vector<std::string>;
using Variables = std::map<std::string, Words, std::less<>>;  // by their names without the "$"

Words SplitWords(std::string_view p_line);  // up to a "#"
inline std::string JoinWords(const Words& p_words) { return Join(p_words, " "); }

inline bool IsQuoted(std::string_view p_word) { return p_word.starts_with('"'); }
std::string Unquote(std::string_view p_word);
std::size_t FindOutsideQuotes(std::string_view p_text, std::string_view p_characters, std::size_t p_start);  // the size of the text if there is none

// Replaces "$name" by its value, also inside of words and quoted texts. An unknown name is an error.
Words Substitute(const Words& p_words, const Variables& p_variables);

// The syntax of a step, a check or a query: "hold $keys for $seconds seconds". "$name" stands for one word, "$name..." for one or more. A word that
// ends in "s" also matches without it: "1 second".
class Phrase {
public:
    using Arguments = std::vector<Words>;  // one for each placeholder

    Phrase(std::string_view p_text) : parts(SplitWords(p_text)) {}
    Phrase(const char* p_text) : parts(SplitWords(p_text)) {}

    std::optional<Arguments> Match(const Words& p_words) const;
    Variables Bind(const Arguments& p_arguments) const;  // by the names of the placeholders
    int countLiterals() const;

    Words parts;

private:
    bool MatchFrom(std::size_t p_part, const Words& p_words, std::size_t p_word, Arguments& p_arguments) const;
};

// The entry of a table whose member "phrase" matches some words.
template <class Entry> struct Match {
    const Entry* entry = nullptr;
    Phrase::Arguments arguments;

    explicit operator bool() const { return entry != nullptr; }
};

// Finds the entry that matches. Of several, the one with the most literal words is used: "see no $target" before "see $check...".
template <class Entries> auto FindMatch(const Entries& p_entries, const Words& p_words) {
    Match<std::remove_cvref_t<decltype(*std::begin(p_entries))>> best;
    for (const auto& entry : p_entries) {
        if (best && best.entry->phrase.countLiterals() >= entry.phrase.countLiterals()) continue;
        if (auto arguments = entry.phrase.Match(p_words)) best = {&entry, std::move(*arguments)};
    }
    return best;
}

}  // namespace playthrough
