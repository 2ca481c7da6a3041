#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "engine/data/Files.h"

namespace engine {

// A test with content of its own in place of what comes with the game: Files::Write("assets/Scenes/Hall.json", ...).
class OwnAssets : public testing::Test {
protected:
    OwnAssets() {
        char folder[] = "/tmp/assets-XXXXXX";
        std::filesystem::current_path(root = mkdtemp(folder));
    }
    ~OwnAssets() override { std::filesystem::remove_all(root); }

private:
    std::filesystem::path root;
};

}  // namespace engine
