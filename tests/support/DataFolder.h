#pragma once

#include <cstdlib>
#include <string>

#include "engine/data/FileWriter.h"
#include "engine/data/Files.h"
#include "engine/data/StoredSettings.h"

// Provides an empty data folder, and deletes it when it is destroyed.
class DataFolder {
public:
    DataFolder() {
        char path[] = "/tmp/game-test-XXXXXX";
        own = engine::Files::dataFolder = mkdtemp(path);
        engine::StoredSettings::Reload();
    }
    ~DataFolder() {
        engine::FileWriter::Finish();
        engine::Files::Delete(own);
    }

    const std::string& path() const { return own; }

private:
    std::string own;
};
