/*
 * Gives an avatar a random look: a skin, a hair color and one item from each entry of clothes. An
 * empty list of skins or hair colors leaves that part unchanged.
 */
#include "game/avatar/editor/AvatarStarterLook.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/data/ItemManager.h"

namespace game {

REGISTER(AvatarStarterChoice)
REGISTER(AvatarStarterLook)

void AvatarStarterLook::Apply(AvatarData& p_avatar) const {
    AvatarCustomData& look = p_avatar.customization;
    if (!skins.empty()) look.skin = ItemManager::GetItem<AvatarSkinVO>(Random::Of(skins));
    // A single draw serves both, so the eyebrows match the hair.
    if (!hairColors.empty()) look.hairColor = look.eyebrowColor = Random::Of(hairColors);
    for (const AvatarStarterChoice& choice : clothes) {
        const auto item = ItemManager::GetItem<AccessoriesVO>(Random::Of(choice.items));
        AvatarData::Items removed;
        if (p_avatar.AddItem(item, removed) && item->isUsingColors && !choice.colors.empty())
            look.SetPartColor(item->partTypes.front(), Random::Of(choice.colors));
    }
}

}  // namespace game
