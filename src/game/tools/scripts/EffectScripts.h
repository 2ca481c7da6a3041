#pragma once

// Small components that scenes and templates attach for effects, sounds and the lifetime of objects.

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"
#include "game/Engine.h"

namespace game {

// Scrolls the texture of its object's particles along y; on an object without particles, that of its surface.
class CircuitTextureScroll : public Component {
    EXPOSE(CircuitTextureScroll, Component, partTextureScrollSpeed)
public:
    float partTextureScrollSpeed = -1;  // texture heights per second

    void OnStart() override;
    void OnLateFrame() override;

private:
    Shared<Material> particleMaterial;  // this object's own copy
    Vector2 partOffset;
};

// Plays a sound at its object.
class AudioHandler : public Component {
    EXPOSE(AudioHandler, Component, isPlayOnAwake, SoundID, audios, PlaySound)
public:
    bool isPlayOnAwake = true;
    std::string SoundID;
    // Ids for whoever writes the template to choose from.
    std::vector<std::string> audios{"Music", "Bite",     "Explode", "Freeze",    "GameOver", "HitMetal", "HitSoft", "Item",
                                    "Land",  "LandBoss", "LevelUp", "PlayerDie", "Shoot",    "Unlock",   "Victory"};

    void PlaySound();

    void OnCreate() override;
};

// Removes what only helps while a scene is written: the listed objects, or without a list its own.
class AutoDestroy : public Component {
    EXPOSE(AutoDestroy, Component, objects)
public:
    std::vector<Ref<SceneObject>> objects;

    void OnCreate() override;
};

// Keeps its object through scene changes.
class DontDestroy : public Component {
    EXPOSE(DontDestroy, Component)
public:
    void OnCreate() override { object().isKept = true; }
};

}  // namespace game
