#pragma once

#include "engine/object/Layers.h"
#include "engine/render/Texture.h"
#include "engine/ui/Sprite.h"
#include "game/character/CharacterUIHandler.h"

namespace game {

// The display of players in battles, with a health bar that appears on a hit, and a shadow on the ground in the color of the team.
class CharacterUIShooterHandler : public CharacterUIHandler {
    EXPOSE(CharacterUIShooterHandler, CharacterUIHandler, healthBar, shadow, teamAShadow, teamBShadow, maxHitTime, layerMasks, rayDistance)
public:
    Ref<Sprite> healthBar;
    float healthBarWidth = 0;  // the width of a full bar
    Ref<SceneObject> shadow;   // hidden where there is no ground below; ShowShadow hides its parent
    Shared<Texture> teamAShadow, teamBShadow;
    bool isHit = false;  // the health bar is open, and closes after maxHitTime
    float hitTime = 0, maxHitTime = 1;
    LayerMask layerMasks;
    float rayDistance = 100;  // how far down the ground is looked for, in metres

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
