#include "engine/data/WordFilter.h"

#include <unicode/bytestream.h>
#include <unicode/normalizer2.h>

#include <algorithm>

#include "engine/data/Contains.h"
#include "engine/data/DataError.h"
#include "engine/data/Log.h"
#include "engine/data/Text.h"

namespace engine {

static std::vector<std::string> LinesOf(std::string_view p_text) {
    const std::string text = Join(Split(p_text, "\r"), "\n");
    std::vector<std::string> lines;
    for (const std::string_view line : Split(text, "\n"))
        if (!line.empty()) lines.emplace_back(line);  // an empty expression would match everywhere
    return lines;
}

std::size_t WordFilter::LoadLeet(std::string_view p_text) {
    const auto lines = LinesOf(p_text);
    if (!lines.empty()) leets.clear();
    for (const std::string& line : lines)
        if (const auto parts = Split(line, "\t"); parts.size() == 2 && !parts[0].empty()) leets.emplace_back(parts[0], parts[1]);
    return lines.size();
}

std::size_t WordFilter::LoadBlack(std::string_view p_text) {
    const auto lines = LinesOf(p_text);
    if (!lines.empty()) blacks = Pattern(Text(R"((?<![\w\d])()", Join(lines, "|"), R"()s?(?![\w\d]))"), Pattern::Letters::ANY_CASE);
    return lines.size();
}

std::size_t WordFilter::LoadWhite(std::string_view p_text) {
    const auto lines = LinesOf(p_text);
    if (!lines.empty()) whites = {lines.begin(), lines.end()};
    return lines.size();
}

std::vector<std::string> WordFilter::FindAll(std::string_view p_text) const {
    std::vector<std::string> found;
    if (!blacks) return found;
    try {
        for (const std::string& word : blacks->FindAll(ReplaceLeet(p_text)))
            if (!whites.contains(ToLower(word)) && !Contains(found, word)) found.push_back(word);
    } catch (const DataError& error) {  // a text that would take too long to search is refused as a whole
        WriteLog(LogLevel::WARNING, error.what());
        found.emplace_back(p_text);
    }
    return found;
}

// Turns letters of other styles ("𝐚", "ａ", "ⓐ") into ordinary ones, and removes invisible characters and separate marks. Precomposed letters such
// as "é" stay.
static std::string NormaliseLetters(std::string_view p_text) {
    if (std::ranges::none_of(p_text, [](char p_byte) { return p_byte & 0x80; })) return std::string(p_text);  // ASCII, as usual
    // Marks that letters of any script can carry, but not the vowel signs of Hindi.
    static const Pattern HIDDEN(R"([\p{sc:Inherited}\p{Me}\p{Default_Ignorable_Code_Point}]+)");
    std::string normalised;
    icu::StringByteSink<std::string> sink(&normalised);
    UErrorCode error = U_ZERO_ERROR;
    icu::Normalizer2::getNFKCInstance(error)->normalizeUTF8(0, HIDDEN.Replace(p_text, ""), sink, nullptr, error);
    return normalised;
}

std::string WordFilter::ReplaceLeet(std::string_view p_text) const {
    const std::size_t longest = 10 * p_text.size() + 1000;  // each line of a faulty list could double the text
    std::string text = NormaliseLetters(p_text);
    constexpr std::size_t MAX_BYTES = 3'000'000;  // bytes searched, for all disguises together
    std::size_t searched = 0;
    for (const auto& [disguise, letter] : leets) {
        if ((searched += text.size() + 1) > MAX_BYTES) throw DataError("there are too many disguises");
        if (text.find(disguise) == text.npos) continue;
        if (std::string replaced = Join(Split(text, disguise), letter); replaced.size() <= longest) text = std::move(replaced);
    }
    return ClearSpaces(text);
}

std::string WordFilter::ClearSpaces(std::string_view p_text) {
    static const Pattern BLANKS(R"(\s+)");
    return Trim(BLANKS.Replace(p_text, " "));
}

}  // namespace engine
