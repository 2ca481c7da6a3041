/*
 * Shows the particle effect for the area of the avatar that an item type belongs to. Find maps the
 * type to one of five effects, several types sharing one, and ShowVFX does nothing when that
 * yields null.
 */
#include "game/avatar/editor/AvatarCustomizationVFX.h"

#include "engine/object/Register.h"

namespace game {

REGISTER(AvatarCustomizationVFX)

void AvatarCustomizationVFX::ShowVFX(AccessoriesType p_type) {
    const Ref<ParticleSystem> effect = Find(p_type);
    if (!effect) return;
    // HideVFX deactivates the whole object, so it must be active again before the effect can play.
    effect->object().SetActive(true);
    effect->Play();
}

void AvatarCustomizationVFX::HideVFX() {
    for (const Ref<ParticleSystem>& effect : {headVFX, bodyVFX, topVFX, bottomVFX, footVFX})
        if (effect) effect->object().SetActive(false);
}

Ref<ParticleSystem> AvatarCustomizationVFX::Find(AccessoriesType p_type) const {
    using enum AccessoriesType;
    // Types that differ from the rest of their hundred must be settled here first.
    switch (p_type) {
        case HEAD_WARPAINT:
        case TOP_ELBOWPAD: return nullptr;
        case ACCESSORY_EYEWEAR:
        case ACCESSORY_MASK: return headVFX;
        case FULL_SET:
        case HEAD_SKINTONE:
        case TOP_COSTUME: return bodyVFX;
        default: break;
    }
    // Integer division drops the last two digits, so a value of 215 is compared as 200.
    switch (static_cast<int>(p_type) / 100 * 100) {
        case static_cast<int>(HEAD):
        case static_cast<int>(HEADGEAR): return headVFX;
        case static_cast<int>(BODY): return bodyVFX;
        case static_cast<int>(TOP):
        case static_cast<int>(ACCESSORY):
        case static_cast<int>(PACK): return topVFX;
        case static_cast<int>(BOTTOM): return bottomVFX;
        case static_cast<int>(FOOTWEAR): return footVFX;
        default: return nullptr;
    }
}

}  // namespace game
