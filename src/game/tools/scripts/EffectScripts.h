#pragma once

// Small components that scenes and templates attach for effects, sounds and the lifetime of objects.

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"
#include "game/Engine.h"

namespace game {

// Scrolls the texture of the particles on its object along y, or that of the surface if there are no particles.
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
    // The available ids, for the author of the template.
    std::vector<std::string> audios{"Music", "Bite",     "Explode", "Freeze",    "GameOver", "HitMetal", "HitSoft", "Item",
                                    "Land",  "LandBoss", "LevelUp", "PlayerDie", "Shoot",    "Unlock",   "Victory"};

    void PlaySound();

    void OnCreate() override;
};

// Destroys objects that are only needed while a scene is edited: the listed ones, or if there are none its own.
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
