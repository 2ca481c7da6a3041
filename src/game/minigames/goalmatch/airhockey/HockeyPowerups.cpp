/*
 * Shows the power-up on the table and decides where the next one appears. Spawning has two halves:
 * SpawnPowerup without an argument picks a place and a kind and reports the kind through
 * OnPowerupSpawn, and the overload with a kind displays it.
 */
#include "game/minigames/goalmatch/airhockey/HockeyPowerups.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"

namespace game::goalmatch {

REGISTER(HockeyPowerupSync)
REGISTER(HockeyPowerupController)
REGISTER(HockeyPowerupSpawner)
REGISTER(HockeyFloater)

void HockeyPowerupController::SetPowerup(POWERUPS p_powerup) {
    powerup = p_powerup;
    object().SetActive(p_powerup != POWERUPS::NONE);
    bumperIcon->SetActive(p_powerup == POWERUPS::BUMPER);
    transformIcon->SetActive(p_powerup == POWERUPS::TRANSFORM);
    shieldIcon->SetActive(p_powerup == POWERUPS::SHIELD);
}

void HockeyPowerupSpawner::AddSyncTransform(std::string_view p_id, bool p_isSender) {
    syncTransform = SFSSyncData::Sync<HockeyPowerupSync>(&spawnContainer->object(), p_id, p_isSender, !p_isSender, SFSSyncMode::NONE);
}

void HockeyPowerupSpawner::SpawnPowerup() {
    // Sorting the ends lets the markers of a pair stand either way round.
    const auto between = [](float p_from, float p_to) { return Random::Float(std::min(p_from, p_to), std::max(p_from, p_to)); };
    spawnContainer->object().SetLocalPosition({between(minX->position().x, maxX->position().x), 0, between(minZ->position().z, maxZ->position().z)});
    // The place goes out before the callback announces the kind, because the power-up is shown
    // wherever the container then stands.
    syncTransform->ForceSyncData();
    OnPowerupSpawn(static_cast<POWERUPS>(Random::Int(1, 4)));
}

void HockeyPowerupSpawner::SpawnPowerup(POWERUPS p_powerup) {
    spawnContainer->SetPowerup(p_powerup);
    ShowAt(*spawnPowerupFX);
    Audio::Play("air_powerup_symbolappear");
}

void HockeyPowerupSpawner::AcquirePowerup() {
    ShowAt(*acquirePowerupFX);
    Audio::Play("air_powerup_symbolcollect");
    Reset();
}

void HockeyPowerupSpawner::Reset() { spawnContainer->Reset(); }

void HockeyPowerupSpawner::OnFrame() {
    if (isDebugKeysOn && Input::IsDown(KeyCode::DIGIT_1)) SpawnPowerup();
}

void HockeyPowerupSpawner::ShowAt(ParticleSystem& p_effect) const {
    p_effect.object().SetPosition(spawnContainer->object().position());
    p_effect.Play();
}

void HockeyFloater::OnFrame() { object().SetLocalPosition(posOffset + Vector3::UP * (std::sin(Clock::time() * 3.14159f * frequency) * amplitude)); }

}  // namespace game::goalmatch
