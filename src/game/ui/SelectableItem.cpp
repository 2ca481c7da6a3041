/*
 * Records whether a button is selected and shows it; forceHighLight changes only the look, so
 * IsSelected keeps the real state.
 */
#include "game/ui/SelectableItem.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(SelectableItem)

void SelectableItem::Select(bool p_isSelected) {
    IsSelected = p_isSelected;
    const bool isBright = p_isSelected || forceHighLight;
    if (bgSprite) bgSprite->object().SetActive(isBright);
    else if (mainSprite) mainSprite->alpha = isBright ? 1 : 0.5f;
}

}  // namespace game
