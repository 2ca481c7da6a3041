#pragma once

#include <string>
#include <utility>

#include "engine/data/FileWriter.h"
#include "engine/object/Callback.h"
#include "engine/object/Object.h"
#include "game/Engine.h"

namespace game {

// A dirty flag: whether something has changed since it was last saved.
class ChangeMark : public Object {
public:
    Callback<void()> EventChanged;  // raised at each change

    void Set() {
        mark = true;
        EventChanged();
    }
    void Clear() { mark = false; }
    bool isSet() const { return mark; }

    // Writes the file in the background. If that fails, the flag is set again.
    void Save(const std::string& p_path, std::string p_content) {
        Clear();
        FileWriter::Write(p_path, std::move(p_content), [self = Ref<ChangeMark>(this)](bool p_isWritten) {
            if (self && !p_isWritten) self->Set();
        });
    }

private:
    bool mark = false;
};

}  // namespace game
