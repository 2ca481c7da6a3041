/*
 * Keeps a battery's power within its limits, shows it as a texture on the block, and switches the
 * engine's sound. Use and charging both go through AddPower to SetPower, which clamps the value
 * before ShowStatus picks the texture. Init fills the battery.
 */
#include "game/world/objects/machines/MachinePowerParts.h"

#include <algorithm>

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "engine/render/Texture.h"

namespace game {

REGISTER(WorldComponentCockpitGlass)
REGISTER(WorldComponentController)
REGISTER(WorldComponentEngine)
REGISTER(WorldComponentPowerSource)
REGISTER(WorldComponentPowerCharge)

// Toggles the engine's sound: a second activation in a row silences it.
void WorldComponentEngine::ActivateComponent(bool p_activate) {
    if (sfx) {
        sfx->Stop();
        sfx = nullptr;
    } else if (p_activate) {
        sfx = Audio::Play("dari_machine_engine", {.source = &object(), .volume = 0.5f});
    }
}

WorldComponentPowerSource::WorldComponentPowerSource()
    : powerUsingCurve({{0, 0.6f, 0, 1}, {0.5f, 1, 1, 0}, {1, 1, 0, 0}}), powerOutputCurve({{0, 0.3f, 0, 0}, {0.5f, 1, 1, 0}, {1, 1, 0, 0}}) {}

void WorldComponentPowerSource::Init(Ref<WorldObject> p_mainObject) {
    WorldObjectComponent::Init(p_mainObject);
    SetMaxPower();
}

void WorldComponentPowerSource::SetPower(float p_power) {
    power = std::clamp(p_power, 0.f, maxPower);
    if (isUseStatusTexture && !statusTextures.empty()) ShowStatus();
}

int WorldComponentPowerSource::GetStatusIndex() const {
    const int count = static_cast<int>(statusTextures.size());
    const float part = power / maxPower;
    if (power <= 0) return count - 1;
    if (count == 4) return part > 0.7f ? 0 : part > 0.25f ? 1 : 2;
    // With five textures, half power gives 5 - 2 - 2 = 1 and a tenth gives 3, while index 4 is
    // kept for an empty battery. Full power gives -1, hence the lower limit of 0.
    return std::max(0, count - 2 - static_cast<int>(part * static_cast<float>(count - 1)));
}

void WorldComponentPowerSource::ShowStatus() {
    const Shared<Texture>& texture = statusTextures[static_cast<std::size_t>(GetStatusIndex())];
    const auto block = mainObject.As<WorldBlockObject>();
    // Power changes in small steps, so the block is touched only when the texture differs.
    if (block && block->defaultTexture != texture) block->SetDefaultTexture(texture, true);
}

}  // namespace game
