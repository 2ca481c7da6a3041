#include "game/avatar/editor/AvatarCustomizationMainPanel.h"

#include "engine/audio/Audio.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(AvatarCustomizationButtonUI)
REGISTER(AvatarCustomizationMainPanel)

void AvatarCustomizationButtonUI::OnUIClickThis() {
    Audio::Play(onClickSFX);
    EventSelectButton(*this);
}

void AvatarCustomizationMainPanel::OnStart() {
    for (auto& button : LiveList(buttonList)) button.EventSelectButton = Call<&AvatarCustomizationMainPanel::OnSelectButton>(this);
}

void AvatarCustomizationMainPanel::DisableAccesoryType(AccessoriesType p_type) {
    for (auto& button : LiveList(buttonList))
        if (button.type == p_type) button.object().SetActive(false);
}

}  // namespace game
