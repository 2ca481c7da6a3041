#pragma once

#include <optional>
#include <string>
#include <vector>

#include "playthrough/language/Words.h"

namespace playthrough {

// One line of a script, with the lines that are indented below it.
struct Statement {
    std::string place;              // "file:line"
    std::string player;             // from "Mira: tap Play"; empty if the line names none
    Words words;                    // empty for "Mira:"
    std::optional<float> patience;  // from "... within 60 seconds"
    std::vector<Statement> body;
    std::vector<Statement> elseBody;

    std::string Describe() const;
};
using Block = std::vector<Statement>;

// A shared step: "define register $name", and the statements that it runs.
struct Definition {
    Phrase phrase;
    Block body;
};

// The statements of a playthrough, and the shared steps that it can use. Errors are thrown with file and line.
class Script {
public:
    // Loads a script, every "*.steps" file in its folder, and those below the folder of all playthroughs.
    static Script Load(const std::string& p_file);

    void Add(const std::string& p_text, const std::string& p_file);

    Block statements;
    std::vector<Definition> definitions;
};

}  // namespace playthrough
