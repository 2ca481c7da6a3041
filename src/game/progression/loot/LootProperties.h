#pragma once

#include <string>

#include "engine/object/SceneObject.h"
#include "game/Engine.h"

namespace engine {
class ParticleSystem;
class Picture;
class Sprite;
}  // namespace engine

namespace game {

class ItemVO;

// The object that shows loot while it flies across the screen: the picture of the item, and the particles at the start, on the way and on arrival.
class LootProperties : public Component {
    EXPOSE(LootProperties, Component, sprite, picture, spawnParticles, trailParticles, slamParticles)
public:
    Ref<Sprite> sprite;
    Ref<Picture> picture;  // replaces the sprite for items that have a model
    Ref<ParticleSystem> spawnParticles, trailParticles, slamParticles;

    void ChangeSprite(const std::string& p_name);
    void ShowItem(const ItemVO& p_item);
    void HideItem();

    void ShowSpawnParticles() { Switch(spawnParticles, true); }
    void ShowTrailParticles() { Switch(trailParticles, true); }
    void ShowSlamParticles() { Switch(slamParticles, true); }
    void HideSpawnParticles() { Switch(spawnParticles, false); }
    void HideTrailParticles() { Switch(trailParticles, false); }
    void HideSlamParticles() { Switch(slamParticles, false); }

private:
    static void Switch(const Ref<ParticleSystem>& p_particles, bool p_on);
};

}  // namespace game
