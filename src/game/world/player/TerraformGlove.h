#pragma once

#include "engine/audio/Audio.h"
#include "engine/render/ParticleSystem.h"
#include "game/terrain/VoxelTerrainEdit.h"

namespace game {

// What everybody sees and hears of an avatar that shapes the ground: the beam of its glove, and the hum. Both last as long as stroke follows stroke.
class TerraformGlove : public Component {
    EXPOSE(TerraformGlove, Component)
public:
    void ShowStroke(VoxelTerrainEditMode p_mode);

    void OnFrame() override;
    void OnDisable() override { Rest(); }

private:
    void Rest();

    Ref<ParticleSystem> beam;
    Ref<Sound> hum;
    float sinceStroke = 0;  // seconds
};

}  // namespace game
