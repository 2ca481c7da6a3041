#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/Engine.h"

namespace engine {
class Table;
}

namespace game {

// The profanity filter for names and chat. It has three lists in assets/Texts/BWF: "leet" undoes disguises ("b4d"), "black" holds regular
// expressions, "white" their harmless matches. The configuration may name newer lists, which count until the program ends.
class BadWordFilter {
public:
    static void Initialise();
    static void LoadConfig(const Table& p_config);

    static bool HasBadWord(std::string_view p_text) { return !GetAll(p_text).empty(); }
    static bool IsOk(std::string_view p_text) { return !HasBadWord(p_text); }
    static std::vector<std::string> GetAll(std::string_view p_text);  // each once, as the undisguised text has them
    static std::string ReplaceLeet(std::string_view p_text);          // the undisguised text, which is searched

    static std::string ClearSpaces(std::string_view p_text);       // one blank between words, and none around them
    static std::string ClearLineEndings(std::string_view p_text);  // one line, without blanks around it

    // Take the place of the present lists; an empty text changes nothing.
    static void LoadLeetData(std::string_view p_text);
    static void LoadBlackData(std::string_view p_text);
    static void LoadWhiteData(std::string_view p_text);
    static bool isLoading();  // a newer list is on its way
};

}  // namespace game
