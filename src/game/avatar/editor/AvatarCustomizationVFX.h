#pragma once

#include "engine/render/ParticleSystem.h"
#include "game/avatar/AvatarItems.h"

namespace game {

// What sparkles where the avatar has changed.
struct AvatarCustomizationVFX {
    EXPOSE(AvatarCustomizationVFX, void, headVFX, bodyVFX, topVFX, bottomVFX, footVFX)
public:
    Ref<ParticleSystem> headVFX, bodyVFX, topVFX, bottomVFX, footVFX;

    void ShowVFX(AccessoriesType p_type);
    void HideVFX();

private:
    Ref<ParticleSystem> Find(AccessoriesType p_type) const;  // none for weapons and the like
};

}  // namespace game
