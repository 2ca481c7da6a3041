#include "engine/resources/Texts.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"

namespace engine {

static constexpr std::string_view ROOT = "assets/Texts/";

std::optional<std::string> Texts::Find(const std::string& p_path) {
    const std::string file = Text(ROOT, p_path);
    if (Files::Exists(file)) return Files::Read(file);
    const auto slash = file.rfind('/');
    const std::vector<std::string> files = Files::List(file.substr(0, slash), file.substr(slash + 1) + ".*");
    return files.empty() ? std::nullopt : std::optional(Files::Read(files.front()));
}

std::vector<std::string> Texts::List(const std::string& p_folder) {
    std::vector<std::string> paths = Files::List(Text(ROOT, p_folder));
    for (std::string& path : paths) path.erase(0, ROOT.size());
    return paths;
}

}  // namespace engine
