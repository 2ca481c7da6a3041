#pragma once

#include "engine/audio/Audio.h"
#include "engine/render/ParticleSystem.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace game {

// The gauntlet of an avatar that shapes the ground, as all players see and hear it. Its beam and its hum last as long as stroke follows stroke.
class TerraformGlove : public Component {
    EXPOSE(TerraformGlove, Component)
public:
    void EquipGauntlet(bool p_equip);              // puts the gauntlet on, or takes it off; gloves of the avatar's own stay on
    void Refit();                                  // for a new model
    void ShowBeam();                               // in each frame of a touch that shapes the ground
    void ShowStroke(VoxelTerrainEditMode p_mode);  // a stroke has changed the ground
    void Rest();                                   // the finger has been lifted; after a tap, and for others, the glove rests by itself

    void OnFrame() override;
    void OnDisable() override { Rest(); }

private:
    bool isShaping = false;
    bool isPlayerEquipped = false;  // with this gauntlet, rather than gloves of the avatar's own
    Ref<ParticleSystem> beam;
    Ref<Sound> hum;
    float sinceStroke = 0;  // seconds
};

}  // namespace game
