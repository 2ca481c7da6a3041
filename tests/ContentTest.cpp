// All content that ships with the game can be loaded: every template, scene, record and settings table.
#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <set>

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Pattern.h"
#include "engine/resources/Assets.h"
#include "engine/resources/Templates.h"

namespace engine::content_test {

// Returns the paths of all files in a folder, without their extension.
std::vector<std::string> FilesBelow(const std::string& p_folder) {
    std::vector<std::string> files;
    std::error_code isMissing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(p_folder, isMissing))
        if (entry.path().extension() == ".json") files.push_back(entry.path().lexically_relative(p_folder).replace_extension());
    return files;
}

// Returns the templates that are parts of others. They are tested with those, since only there the targets of their buttons exist.
std::set<std::string> FindParts() {
    static const Pattern used(R"((?<="use": ")[^"]+)");
    std::set<std::string> parts;
    for (const std::string folder : {"assets/Templates/", "assets/Scenes/"})
        for (const std::string& file : FilesBelow(folder))
            for (const std::string& part : used.FindAll(Files::Read(folder + file + ".json"))) parts.insert(part);
    return parts;
}

struct Kind {
    std::string folder;
    std::function<void(const std::string&)> load;
};

TEST(ContentTest, AllFilesLoadWithoutUnresolvedNames) {
    const std::set<std::string> parts = FindParts();
    const Kind kinds[] = {
        {"assets/Templates/", [&parts](const std::string& p_path) { parts.contains(p_path) || Templates::Find(p_path); }},
        {"assets/Scenes/", [](const std::string& p_path) { Templates::Find("Scenes/" + p_path); }},
        {"assets/Records/", [](const std::string& p_path) { Assets::FindAll<Asset>(p_path); }},
        {"assets/", [](const std::string& p_path) { ParseJson(Files::Read(Text("assets/", p_path, ".json"))); }},
    };
    int count = 0;
    for (const Kind& kind : kinds)
        for (const std::string& path : FilesBelow(kind.folder)) {
            ++count;
            try {
                InFile(kind.folder + path + ".json", [&] { kind.load(path); });
            } catch (const std::exception& error) {
                ADD_FAILURE() << error.what();
            }
        }
    EXPECT_GT(count, 10);
}

}  // namespace engine::content_test
