#pragma once

#include "engine/render/ParticleSystem.h"
#include "game/avatar/AvatarItems.h"

namespace game {

// The particle effects that mark a change of the avatar.
struct AvatarCustomizationVFX {
    EXPOSE(AvatarCustomizationVFX, void, headVFX, bodyVFX, topVFX, bottomVFX, footVFX)
public:
    Ref<ParticleSystem> headVFX, bodyVFX, topVFX, bottomVFX, footVFX;

    void ShowVFX(AccessoriesType p_type);
    void HideVFX();

private:
    Ref<ParticleSystem> Find(AccessoriesType p_type) const;  // null for weapons and the like
};

}  // namespace game
