/*
 * Scrolls a texture each frame on a material of the object's own, plays a sound on creation or on
 * request, and removes or keeps objects.
 */
#include "game/tools/scripts/EffectScripts.h"

#include "engine/audio/Audio.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"

namespace game {

REGISTER(CircuitTextureScroll)
REGISTER(AudioHandler)
REGISTER(AutoDestroy)
REGISTER(DontDestroy)

void CircuitTextureScroll::OnStart() {
    if (const Ref<ParticleSystem> ps = object().Get<ParticleSystem>()) {
        particleMaterial = ps->material = ps->material->Copy();
    } else {
        SurfaceRenderer& surface = *object().Get<SurfaceRenderer>();
        // Called first, so that materials.front() below is this object's own material.
        surface.OwnMaterial();
        particleMaterial = surface.materials.front();
    }
    partOffset = particleMaterial->textureOffset;
}

void CircuitTextureScroll::OnLateFrame() {
    if (!particleMaterial) return;
    partOffset.y += partTextureScrollSpeed * Clock::delta();
    // On a repeating texture, an offset of -1 looks like 0. At the default speed this happens
    // about once a second.
    if (partOffset.y <= -1) partOffset.y = 0;
    particleMaterial->textureOffset = partOffset;
}

void AudioHandler::OnCreate() {
    if (isPlayOnAwake && !SoundID.empty()) PlaySound();
}

void AudioHandler::PlaySound() { Audio::Play(SoundID, &object()); }

void AutoDestroy::OnCreate() {
    const auto remove = [](SceneObject& p_object) {
        p_object.SetActive(false);
        p_object.Destroy();
    };
    if (objects.empty()) return remove(object());
    for (const Ref<SceneObject>& listed : objects)
        if (listed) remove(*listed);
    // With a list, only this component goes; its object stays unless it is listed.
    Destroy();
}

}  // namespace game
