#pragma once

#include "engine/object/Layers.h"
#include "engine/render/Texture.h"
#include "engine/ui/Sprite.h"
#include "game/character/CharacterUIHandler.h"

namespace game {

// The display of battles: with a health bar that a hit opens, and a shadow on the ground in the color of the team.
class CharacterUIShooterHandler : public CharacterUIHandler {
    EXPOSE(CharacterUIShooterHandler, CharacterUIHandler, healthBar, shadow, teamAShadow, teamBShadow, maxHitTime, layerMasks, rayDistance)
public:
    Ref<Sprite> healthBar;
    float healthBarWidth = 0;  // when full
    Ref<SceneObject> shadow;   // the object above it holds it
    Shared<Texture> teamAShadow, teamBShadow;
    bool isHit = false;  // the health closes again by itself
    float hitTime = 0, maxHitTime = 1;
    LayerMask layerMasks;
    float rayDistance = 100;  // down to the ground

    void SetHit(bool p_hit) { isHit = p_hit; }
    using CharacterUIHandler::SetHealth;
    void SetHealth(int p_health) override;  // in percent
    virtual void ShowShadow(bool p_show);
    virtual void SetShadow(bool p_isTeamA);

    void OnCreate() override;
    void OnFrame() override;
    void OnConstraint() override;

private:
    void AlignShadow();
};

}  // namespace game
