#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/Engine.h"

namespace engine {
class Table;
}

namespace game {

// The profanity filter for names and chat, with the lists in assets/Texts/BWF (WordFilter describes them). The configuration may name newer lists,
// which are used until the program ends.
class BadWordFilter {
public:
    static void Initialise();
    static void LoadConfig(const Table& p_config);

    static bool HasBadWord(std::string_view p_text) { return !GetAll(p_text).empty(); }
    static bool IsOk(std::string_view p_text) { return !HasBadWord(p_text); }
    static std::vector<std::string> GetAll(std::string_view p_text);  // the distinct matches in the text after ReplaceLeet
    static std::string ReplaceLeet(std::string_view p_text);          // undoes disguises; GetAll searches the result

    static std::string ClearSpaces(std::string_view p_text);       // leaves one blank between words, and none at the ends
    static std::string ClearLineEndings(std::string_view p_text);  // joins the lines, without blanks at the ends

    // Replace the current lists. An empty text changes nothing.
    static void LoadLeetData(std::string_view p_text);
    static void LoadBlackData(std::string_view p_text);
    static void LoadWhiteData(std::string_view p_text);
    static bool isLoading();  // whether a newer list is being downloaded
};

}  // namespace game
