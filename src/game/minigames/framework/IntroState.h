#pragma once

#include "game/core/StorageManager.h"

namespace game {

// Whether the player's first game has begun, and has neither been left nor played to its end. It survives a crash.
struct IntroState {
    static bool isUnfinished() { return StorageManager::GetBool("isIntroUnfinished"); }
    static void SetUnfinished(bool p_isUnfinished) {
        StorageManager::SetBool("isIntroUnfinished", p_isUnfinished);
        StorageManager::Save();
    }
};

}  // namespace game
