#pragma once

#include <optional>
#include <string>
#include <vector>

#include "playthrough/language/Words.h"

namespace playthrough {

// One line of a script, with the lines that are indented below it.
struct Statement {
    std::string place;              // "file:line"
    std::string player;             // "Mira: tap Play"; empty when the line names none
    Words words;                    // none in "Mira:"
    std::optional<float> patience;  // "... within 60 seconds"
    std::vector<Statement> body;
    std::vector<Statement> elseBody;

    std::string Describe() const;
};
using Block = std::vector<Statement>;

// A shared step: "define register $name", and what it stands for.
struct Definition {
    Phrase phrase;
    Block body;
};

// The statements of a playthrough, and the shared steps that it can use. Mistakes are thrown with their file and line.
class Script {
public:
    // Together with every "*.steps" file beside it and below the folder of all playthroughs.
    static Script Load(const std::string& p_file);

    void Add(const std::string& p_text, const std::string& p_file);

    Block statements;
    std::vector<Definition> definitions;
};

}  // namespace playthrough
