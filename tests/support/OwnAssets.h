#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/data/Files.h"

namespace engine {

// A test that writes its own content, Files::Write("assets/Scenes/Hall.json", ...), in place of the shipped folders. The shipped settings tables are
// available.
class OwnAssets : public testing::Test {
protected:
    OwnAssets() {
        char folder[] = "/tmp/assets-XXXXXX";
        root = mkdtemp(folder);
        const auto settings = Files::List(std::filesystem::absolute("assets"));
        std::filesystem::create_directory(root / "assets");
        for (const std::filesystem::path file : settings) std::filesystem::create_symlink(file, root / "assets" / file.filename());
        std::filesystem::current_path(root);
    }
    ~OwnAssets() override {
        std::filesystem::current_path(home);
        std::filesystem::remove_all(root);
    }

private:
    const std::filesystem::path home = std::filesystem::current_path();
    std::filesystem::path root;
};

}  // namespace engine
