// Checks that something is absent always succeed when a name is misspelt or has been changed, so this test looks for such names.
#include <gtest/gtest.h>

#include <cctype>
#include <filesystem>
#include <set>

#include "engine/data/Files.h"
#include "playthrough/language/Words.h"

namespace playthrough::negative_checks_test {

using Terms = std::set<std::string>;

// Adds the words of a text, in lower case.
void AddTerms(const std::string& p_text, Terms& p_terms) {
    std::string term;
    for (const unsigned char character : p_text + " ") {
        if (std::isalpha(character)) term += static_cast<char>(std::tolower(character));
        else if (!term.empty()) p_terms.insert(std::exchange(term, ""));
    }
}

std::vector<std::string> FilesBelow(const char* p_folder) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(p_folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    return files;
}

bool IsNegatedTarget(const Words& p_line, std::size_t p_index) {
    const std::string before = " " + JoinWords(Words(p_line.data(), p_line.data() + p_index));
    const std::string after = JoinWords(Words(p_line.data() + p_index + 1, p_line.data() + p_line.size()));
    return before.ends_with(" see no") || before.ends_with(" not see") || before.ends_with(" not can tap") || after.starts_with("is gone") ||
           (before.ends_with(" not") && after.starts_with("exists")) || (before.ends_with(" count of") && after.starts_with("= 0"));
}

TEST(NegativeChecksTest, NameOnlyWhatTheGameOrTheirScriptKnows) {
    Terms ofGame;
    for (const char* folder : {"assets/Templates", "assets/Scenes", "assets/Records", "assets/Texts", "src"})
        for (const std::string& file : FilesBelow(folder)) AddTerms(Files::Read(file), ofGame);

    for (const std::string& file : FilesBelow("tests/playthroughs")) {
        Terms negated, ofScript;
        const std::string script = Files::Read(file);
        for (const std::string_view text : Split(script, "\n")) {
            const Words line = SplitWords(text);
            for (std::size_t i = 0; i < line.size(); ++i) AddTerms(line[i], IsNegatedTarget(line, i) ? negated : ofScript);
        }
        for (const std::string& term : negated) EXPECT_TRUE(ofGame.contains(term) || ofScript.contains(term)) << file << ": " << term;
    }
}

}  // namespace playthrough::negative_checks_test
