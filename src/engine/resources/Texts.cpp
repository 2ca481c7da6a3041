#include "engine/resources/Texts.h"

#include <filesystem>
#include <map>

#include "engine/data/Files.h"
#include "engine/data/Text.h"

namespace engine {

static constexpr std::string_view TEXTS_FOLDER = "assets/Texts/";

// Returns the files of a folder by name, with and without their last extension. The list is cached, since a terrain asks for thousands of files that
// do not exist.
static const std::map<std::string, std::string>& FilesIn(const std::string& p_folder) {
    static std::map<std::string, std::map<std::string, std::string>> folders;
    const auto [folder, isNew] = folders.try_emplace(p_folder);
    if (!isNew) return folder->second;
    const std::vector<std::string> files = Files::List(p_folder);
    for (const std::string& file : files) folder->second.emplace(std::filesystem::path(file).filename(), file);
    for (const std::string& file : files) folder->second.emplace(std::filesystem::path(file).stem(), file);
    return folder->second;
}

std::optional<std::string> Texts::Find(const std::string& p_path) {
    const std::filesystem::path path = Text(TEXTS_FOLDER, p_path);
    const std::string folder = path.parent_path();
    const auto& files = FilesIn(folder);
    const auto found = files.find(path.filename());
    return found == files.end() ? std::nullopt : std::optional(Files::Read(found->second));
}

std::vector<std::string> Texts::List(const std::string& p_folder) {
    std::vector<std::string> paths = Files::List(Text(TEXTS_FOLDER, p_folder));
    for (std::string& path : paths) path.erase(0, TEXTS_FOLDER.size());
    return paths;
}

}  // namespace engine
