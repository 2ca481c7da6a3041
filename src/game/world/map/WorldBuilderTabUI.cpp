/*
 * Adds to the base button an arrow that follows the selection, and a sound for selecting but not
 * for deselecting.
 */
#include "game/world/map/WorldBuilderTabUI.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(WorldBuilderTabUI)

void WorldBuilderTabUI::SetSelected(bool p_select, bool p_force) {
    Parent::SetSelected(p_select, p_force);
    arrowUI->SetActive(p_select);
    if (p_select) Audio::Play("dari_menu_select");
}

}  // namespace game
