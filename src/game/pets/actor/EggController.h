#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "game/Engine.h"

namespace game {

// An egg with a pet inside, which cracks open. Its animation clip calls PlayVFX and, at its end, OnCrack.
class EggController : public Component {
    EXPOSE(EggController, Component, petHolder, petHolderAfterCrack, hatchingVFX, hatchedVFX, animator, wholeEgg, PlayVFX, OnCrack)
public:
    Ref<SceneObject> petHolder, petHolderAfterCrack;  // where the pet waits, and where it stands afterwards
    Ref<ParticleSystem> hatchingVFX, hatchedVFX;
    Ref<Animator> animator;
    Ref<SurfaceRenderer> wholeEgg;
    Callback<void()> onCrack;
    Ref<SceneObject> petTransform;

    void AttachPet(const Ref<SceneObject>& p_pet);
    void Crack(const Callback<void()>& p_onCrack);  // p_onCrack is called when the pet is out
    void PlayVFX();
    void OnCrack();
    void OnChangeTexture(const std::string& p_texture);

    void OnCreate() override;

private:
    void PutPet(const Ref<SceneObject>& p_holder);
};

}  // namespace game
