/*
 * Turns the text of a script into a tree of statements. ReadLines splits each line into player,
 * words and patience, and notes its indentation. ReadBlock nests the lines by that indentation,
 * and Script::Add sorts the outermost ones into definitions and plain statements. Load does this
 * for the script first and then for the step files, so plain statements keep that order.
 */
#include "playthrough/language/Script.h"

#include <filesystem>
#include <set>
#include <stdexcept>

#include "engine/data/Files.h"

namespace playthrough {

namespace {

struct SourceLine {
    std::size_t indentation;
    Statement statement;
};

// "Mira: tap Play within 5 seconds" gives the player Mira, the words "tap Play" and a patience of
// 5. The handler around the whole body adds the place to errors from splitting and number reading.
Statement ReadStatement(std::string_view p_line, const std::string& p_place) try {
    static const Phrase PATIENT = "$step... within $seconds seconds";
    Statement statement{.place = p_place, .words = SplitWords(p_line)};
    Words& words = statement.words;
    if (!words.empty() && words.front().ends_with(':')) {
        statement.player = words.front().substr(0, words.front().size() - 1);
        words.erase(words.begin());
    }
    // The player is already removed here, so the step is what remains before "within".
    if (const auto parts = PATIENT.Match(words)) {
        statement.patience = FromText<float>(parts->back().front());
        words = parts->front();
    }
    return statement;
} catch (const std::exception& error) {
    throw std::invalid_argument(Text(p_place, ": ", error.what()));
}

std::vector<SourceLine> ReadLines(const std::string& p_text, const std::string& p_file) {
    std::vector<SourceLine> lines;
    int number = 0;
    for (const std::string_view line : Split(p_text, "\n")) {
        Statement statement = ReadStatement(line, Text(p_file, ":", ++number));
        // Blank lines and comments are dropped after they are counted, so their indentation does
        // not matter. A tab counts as one character of indentation, like a blank.
        if (!statement.words.empty() || !statement.player.empty()) lines.push_back({line.find_first_not_of(" \t"), std::move(statement)});
    }
    return lines;
}

// Reads the following lines with the same indentation, each with the lines that are indented below it.
Block ReadBlock(std::vector<SourceLine>& p_lines, std::size_t& p_next, std::size_t p_indentation) {
    // The position is shared with the nested calls. For the indentations 0, 4, 4, 0, the outer
    // call takes the first line, a nested one takes the next two and stops at the last, and the
    // outer call goes on there.
    Block block;
    while (p_next < p_lines.size() && p_lines[p_next].indentation >= p_indentation) {
        SourceLine& line = p_lines[p_next++];
        Statement& statement = line.statement;
        // With 0, 4, 2, the nested block ends at the 2, which does not fit the outer 0 either.
        if (line.indentation != p_indentation) throw std::invalid_argument(statement.place + ": the indentation fits no line above");
        if (p_next < p_lines.size() && p_lines[p_next].indentation > p_indentation)
            statement.body = ReadBlock(p_lines, p_next, p_lines[p_next].indentation);
        // An "else" does not become a statement: its body, read just above, moves to the "if"
        // before it.
        if (statement.words != Words{"else"}) block.push_back(std::move(statement));
        else if (!block.empty() && JoinWords(block.back().words).starts_with("if ")) block.back().elseBody = std::move(statement.body);
        else throw std::invalid_argument(statement.place + ": \"else\" follows no \"if\"");
    }
    return block;
}

template <class Iterator> void FindStepFiles(const std::filesystem::path& p_folder, std::set<std::string>& p_files) {
    for (const auto& entry : Iterator(p_folder))
        if (entry.path().extension() == ".steps") p_files.insert(std::filesystem::proximate(entry.path()));
}

}  // namespace

std::string Statement::Describe() const { return Text(place, ": ", player, player.empty() ? "" : ": ", JoinWords(words)); }

Script Script::Load(const std::string& p_file) {
    Script script;
    script.Add(Files::Read(p_file), p_file);
    // Both searches can find the same file. Paths in one form, in a set, keep it from being added
    // twice, which would fail as a step defined twice.
    std::set<std::string> stepFiles;
    // Made absolute because a bare file name has an empty parent path.
    FindStepFiles<std::filesystem::directory_iterator>(std::filesystem::absolute(p_file).parent_path(), stepFiles);
    FindStepFiles<std::filesystem::recursive_directory_iterator>("tests/playthroughs", stepFiles);
    for (const std::string& file : stepFiles) script.Add(Files::Read(file), file);
    return script;
}

void Script::Add(const std::string& p_text, const std::string& p_file) {
    std::vector<SourceLine> lines = ReadLines(p_text, p_file);
    std::size_t next = 0;
    for (Statement& statement : ReadBlock(lines, next, 0)) {
        // A "define" without a phrase stays an ordinary statement.
        if (statement.words.size() < 2 || statement.words.front() != "define") {
            statements.push_back(std::move(statement));
            continue;
        }
        const Phrase phrase(JoinWords({statement.words.begin() + 1, statement.words.end()}));
        // The names of placeholders count too: "greet $name" and "greet $player" are different
        // phrases here.
        for (const Definition& other : definitions)
            if (other.phrase.parts == phrase.parts) throw std::invalid_argument(statement.Describe() + ": this step is defined twice");
        definitions.push_back({phrase, std::move(statement.body)});
    }
}

}  // namespace playthrough
