#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Reads and writes whole files. Shipped content lies below "assets", the player's files in the data folder.
class Files {
public:
    static inline std::string dataFolder = ".";  // settings, logs, realms and photos
    static std::string UserDataFolder();         // where it is for the user of this machine, unless they have chosen another

    static bool Exists(const std::string& p_path);
    static std::string Read(const std::string& p_path);  // throws a DataError when it cannot be read

    // Replaces the file as a whole: whenever the program or the machine stops, either the old content is there or the new.
    // Folders above it are made. Throws a DataError when it could not be written; the old file is still there then.
    static void Write(const std::string& p_path, std::string_view p_content);
    static void Append(const std::string& p_path, std::string_view p_content);

    static void MakeFolder(const std::string& p_path);  // with those above it
    static void Delete(const std::string& p_path);      // a file, or a folder with all that it holds
    static std::vector<std::string> List(const std::string& p_folder, const std::string& p_pattern = "*");  // full paths of files, sorted

    // A name for a file made from something that came from outside: letters, digits, "-" and "_" stay, everything else
    // becomes "%" and its code, so that different names stay different and none leads out of its folder.
    static std::string SafeName(std::string_view p_name);
};

}  // namespace engine
