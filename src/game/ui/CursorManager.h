#pragma once

#include "engine/render/Texture.h"
#include "game/Engine.h"

namespace game {

// The picture of the mouse's pointer.
class CursorManager {
public:
    static void SetCursor(const Shared<Texture>& p_texture);  // points with its middle; none is the default one
    static void ClearCursor();                                // that of the system
    static void ResetCursor() { SetCursor(nullptr); }
    static void SetDefaultCursor(const Shared<Texture>& p_texture);

private:
    static inline Shared<Texture> defaultCursor;
};

}  // namespace game
