#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine {

// Text and binary files of the game, unchanged. "Locale/en" is assets/Texts/Locale/en with any extension; a name that includes the extension works as
// well.
class Texts {
public:
    static std::optional<std::string> Find(const std::string& p_path);
    static std::vector<std::string> List(const std::string& p_folder);  // returns paths for Find, sorted by name
};

}  // namespace engine
