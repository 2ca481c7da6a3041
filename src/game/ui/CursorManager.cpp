/*
 * Shows the given image as the cursor, else the default image, else the cursor of the system.
 */
#include "game/ui/CursorManager.h"

#include "engine/input/Window.h"

namespace game {

void CursorManager::SetCursor(const Shared<Texture>& p_texture) {
    const Shared<Texture>& shown = p_texture ? p_texture : defaultCursor;
    if (!shown) return ClearCursor();
    Window::SetCursor(shown, Vector2{static_cast<float>(shown->width()), static_cast<float>(shown->height())} / 2);
}

void CursorManager::ClearCursor() { Window::SetCursor(nullptr); }

// Takes effect immediately, and so also replaces an image that SetCursor has set.
void CursorManager::SetDefaultCursor(const Shared<Texture>& p_texture) {
    defaultCursor = p_texture;
    ResetCursor();
}

}  // namespace game
