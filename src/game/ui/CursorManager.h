#pragma once

#include "engine/render/Texture.h"
#include "game/Engine.h"

namespace game {

// The image of the mouse cursor.
class CursorManager {
public:
    static void SetCursor(const Shared<Texture>& p_texture);  // its center is the hot spot; null: the default image
    static void ClearCursor();                                // uses the cursor of the system
    static void ResetCursor() { SetCursor(nullptr); }
    static void SetDefaultCursor(const Shared<Texture>& p_texture);

private:
    static inline Shared<Texture> defaultCursor;
};

}  // namespace game
