/*
 * Shows an effect by activating it or by making copies, as triggerType decides, and takes it away
 * again.
 */
#include "game/world/objects/actions/WorldObjectEffect.h"

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"

namespace game {

REGISTER(WorldObjectEffect)

void WorldObjectEffect::TriggerEffect() {
    if (!effect) return;
    switch (triggerType) {
        case EffectTriggerType::ACTIVE: return effect->SetActive(true);
        case EffectTriggerType::SPAWN_SINGLE:
            // From here on effect is the copy, so later triggers and DisableEffect act on it and
            // leave the template alone.
            effect = &CloneEffect();
            triggerType = EffectTriggerType::ACTIVE;
            return;
        case EffectTriggerType::SPAWN_MULTIPLE:
            std::erase(trackEffects, nullptr);  // removes the copies that have ended by themselves
            trackEffects.push_back(&CloneEffect());
    }
}

void WorldObjectEffect::DisableEffect() {
    if (triggerType == EffectTriggerType::ACTIVE && effect) effect->SetActive(false);
    for (SceneObject& copy : LiveList(trackEffects)) copy.Destroy();
    trackEffects.clear();
}

SceneObject& WorldObjectEffect::CloneEffect() const {
    SceneObject& copy = effect->Instantiate(parent ? *parent : SceneObject::Scene());
    copy.SetLocalPlace(localPosition, {}, effect->localScale());
    // The template may be inactive, and its copy has to show all the same.
    copy.SetActive(true);
    return copy;
}

// Without an effect, later triggers do nothing.
void WorldObjectEffect::CallDestroy() {
    DisableEffect();
    effect = nullptr;
}

}  // namespace game
