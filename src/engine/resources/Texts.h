#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

// Texts and raw bytes that come with the game, whole and unchanged. "Locale/en" is assets/Texts/Locale/en, or the same with any
// ending; a name that has one already is taken as it stands.
class Texts {
public:
    static std::optional<std::string> Find(const std::string& p_path);
    static std::vector<std::string> List(const std::string& p_folder);  // paths for Find, in the order of their names
};

}  // namespace engine
