#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/FileWriter.h"
#include "game/Engine.h"

namespace game {

// Whether something has changed since it was last saved.
class ChangeMark {
public:
    void Set() { *mark = true; }
    bool isSet() const { return *mark; }

    // Writes the file while the game goes on. Should that fail, it has to be saved again.
    void Save(const std::string& p_path, std::string p_content) {
        *mark = false;
        FileWriter::Write(p_path, std::move(p_content), [mark = mark](bool p_isWritten) {
            if (!p_isWritten) *mark = true;
        });
    }

private:
    std::shared_ptr<bool> mark = std::make_shared<bool>(false);
};

}  // namespace game
