/*
 * Names the working directory as storage and finds the content in its folder "assets", so it
 * matters where the program is started.
 */
#include "engine/device/ExpansionFiles.h"

#include <filesystem>

#include "engine/data/Files.h"

namespace engine {

std::string ExpansionFiles::storage() { return std::filesystem::current_path(); }

std::string ExpansionFiles::FindMain(const std::string& p_storage) {
    const std::string content = p_storage + "/assets";
    return Files::Exists(content) ? content : "";
}

}  // namespace engine
