/*
 * Shows the menu of body areas and switches the look of its buttons. OnStart connects each button
 * to the menu, so a touch plays the button's sound and then reports its area through
 * EventSelectCategory.
 */
#include "game/avatar/editor/AvatarCustomizationMainPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(DisplayProperties)
REGISTER(AvatarCustomizationButtonUI)
REGISTER(AvatarCustomizationMainPanel)

void DisplayProperties::SetSelected(bool p_select, bool p_makePixelPerfect) const {
    if (!display) return;
    if (const std::string& sprite = p_select ? selectSprite : unSelectSprite; !sprite.empty()) {
        display->spriteName = sprite;
        if (p_makePixelPerfect) display->MakePixelPerfect();
    }
    if (setPosition) display->object().SetLocalPosition(p_select ? selectPosition : unSelectPosition);
    if (setScale) display->object().SetLocalScale(p_select ? selectScale : unSelectScale);
}

void AvatarCustomizationButtonUI::OnStart() {
    // The list holds copies of the two structs, but these refer to the same sprites, so the button
    // itself changes.
    for (const DisplayProperties& part : {displayIcon, displayBackground}) part.SetSelected(false, true);
}

void AvatarCustomizationButtonUI::OnUIClickThis() {
    Audio::Play(onClickSFX);
    EventSelectButton(*this);
}

void AvatarCustomizationMainPanel::OnStart() {
    for (auto& button : LiveList(buttonList)) button.EventSelectButton = Call<&AvatarCustomizationMainPanel::OnSelectButton>(this);
}

// Hides all buttons of that area; the panel it belongs to is not touched.
void AvatarCustomizationMainPanel::DisableAccesoryType(AccessoriesType p_type) {
    for (auto& button : LiveList(buttonList))
        if (button.type == p_type) button.object().SetActive(false);
}

}  // namespace game
