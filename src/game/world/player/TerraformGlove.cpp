/*
 * Shows and sounds an avatar's ground shaping. EquipGauntlet puts the glove on and allows the
 * effects, strokes then restart a timer and keep beam and hum alive, and OnFrame lets both rest
 * when strokes stop coming. The beam hangs on the hand bone and is made at first use.
 */
#include "game/world/player/TerraformGlove.h"

#include <utility>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/resources/Templates.h"
#include "game/avatar/ModelCharacterController.h"
#include "game/data/ItemManager.h"
#include "game/world/player/WorldPlayerController.h"

namespace game {

REGISTER(TerraformGlove)

static const char* SoundOf(VoxelTerrainEditMode p_mode) {
    switch (p_mode) {
        case VoxelTerrainEditMode::DIG: return "sfx_3Dworld_terraform_lower_lp";
        case VoxelTerrainEditMode::ADD: return "sfx_3Dworld_terraform_raise_lp";
        case VoxelTerrainEditMode::FLATTEN: return "sfx_3Dworld_terraform_flatten_lp";
        default: return "";
    }
}

void TerraformGlove::EquipGauntlet(bool p_equip) {
    isShaping = p_equip;
    // Comes before the early return, so beam and hum end even if no model is loaded.
    if (!isShaping) Rest();
    const Ref<WorldPlayerController> player = object().Get<WorldPlayerController>();
    const Shared<AccessoriesVO> gauntlet = ItemManager::GetItem<AccessoriesVO>("Gauntlet_Builder");
    if (!player->isModelLoaded() || !gauntlet) return;
    ModelCharacterController& model = *player->character->modelController;
    model.Morph(p_equip);
    // Only the gauntlet's first part type decides whether the hand is free for it.
    const bool isBare = !model.modelRender.GetPart(gauntlet->partTypes.front());
    if (p_equip && isBare) isPlayerEquipped = model.AddPart(gauntlet);
    if (!p_equip && std::exchange(isPlayerEquipped, false)) model.RemovePart(gauntlet);
}

void TerraformGlove::Refit() {
    // The new model doesn't carry the added part, so the flag is cleared first; otherwise a later
    // unequip would remove a part that was never added to it.
    isPlayerEquipped = false;
    EquipGauntlet(isShaping);
}

void TerraformGlove::ShowBeam() {
    const Ref<WorldPlayerController> player = object().Get<WorldPlayerController>();
    if (!isOn() || !player->isModelLoaded()) return;
    sinceStroke = 0;
    const Ref<SceneObject> hand = player->character->modelController->GetBone(HumanBone::RIGHT_HAND);
    if (!beam && hand) beam = Templates::Find("VFX/Terraform_Glove")->Instantiate(*hand).Get<ParticleSystem>();
    if (beam && !beam->isPlaying()) beam->Play();
}

void TerraformGlove::ShowStroke(VoxelTerrainEditMode p_mode) {
    ShowBeam();
    if (!beam || !beam->isPlaying()) return;
    // Strokes of the same mode let the hum run on. Going from DIG to ADD fades one out while the
    // other fades in.
    if (hum && hum->isPlaying && hum->id == SoundOf(p_mode)) return;
    if (hum) hum->Stop(0.5f);
    hum = Audio::Play(SoundOf(p_mode), {.source = &object(), .fadeIn = 0.5f});
}

void TerraformGlove::OnFrame() {
    constexpr float LONGEST_PAUSE = 0.4f;  // seconds between two strokes; others hear of them with some jitter
    sinceStroke += Clock::delta();
    if (sinceStroke > LONGEST_PAUSE) Rest();
}

void TerraformGlove::Rest() {
    if (beam && beam->isPlaying()) beam->Stop();
    if (hum && hum->isPlaying) hum->Stop(1);
}

}  // namespace game
