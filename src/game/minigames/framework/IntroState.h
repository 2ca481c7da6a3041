#pragma once

#include "game/core/StorageManager.h"

namespace game {

// Whether a new player's first game is still due: it has been neither left nor played to its end. The state survives a crash.
struct IntroState {
    static bool isUnfinished() { return StorageManager::GetBool("isIntroUnfinished"); }
    static void SetUnfinished(bool p_isUnfinished) {
        StorageManager::SetBool("isIntroUnfinished", p_isUnfinished);
        StorageManager::Save();
    }
};

}  // namespace game
