/*
 * Keeps the destructible blocks of a level in step between players. The Request methods just send
 * a message over the block channel; the slots in allBlocks change in the handlers that Init maps
 * to its actions. Setup and spawn are accepted from the host alone, while any known player may
 * report a destroyed block. Init has to run before any request, since it stores the controller and
 * channel that requests use.
 */
#include "game/minigames/battle/tank/BattleTankBlocks.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/core/DbLog.h"
#include "game/core/LayerHelper.h"
#include "game/minigames/battle/common/BattleGameController.h"

namespace game::battle {

REGISTER(BattleTankBlockController)
REGISTER(BattleTankBlocksHandler)

// ---- A block

void BattleTankBlockController::ShowUp() {
    if (isDestroyed) return;
    object().SetActive(true);
    if (main) main->SetActive(true);
}

void BattleTankBlockController::Destroy() {
    // Set first, so that ShowUp and a further report leave this block alone.
    isDestroyed = true;
    if (destroyVFX) destroyVFX->Instantiate(object().position() + Vector3::UP, {}).Destroy(2);
    object().Destroy();
}

// ---- The blocks of a level

void BattleTankBlocksHandler::Init(BattleGameController& p_controller, BattleTankSyncGameBlocks& p_channel) {
    gameController = &p_controller;
    syncGameBlocks = &p_channel;
    syncGameBlocks->MapActionProcess(p_channel.ACTION_SETUP, Call<&BattleTankBlocksHandler::SetupBlock>(this), ActionSender::HOST);
    syncGameBlocks->MapActionProcess(p_channel.ACTION_SPAWN, Call<&BattleTankBlocksHandler::SpawnBlock>(this), ActionSender::HOST);
    syncGameBlocks->MapActionProcess(p_channel.ACTION_DESTROY, Call<&BattleTankBlocksHandler::DestroyBlock>(this));
    // Placed and spawned blocks share one numbering: 5 blocks and 3 locations give 5 slots, and
    // slot 2 serves both blocks[2] and locations[2].
    allBlocks.resize(std::max(blocks.size(), locations.size()));
}

void BattleTankBlocksHandler::SetupInitItems() {
    // Place gives a block its id, so a repeated call asks just for those still at -1.
    for (int position = 0; position < std::ssize(blocks); ++position)
        if (blocks[position] && blocks[position]->id < 0) RequestSetupBlock(position);
}

void BattleTankBlocksHandler::SpawnInitItems() {
    constexpr float CHANCE = 0.3f;
    for (int position = 0; position < std::ssize(locations); ++position)
        if (Random::Chance(CHANCE)) RequestSpawnBlock(position);
}

void BattleTankBlocksHandler::RequestSetupBlock(int p_position) {
    if (gameController->isHost()) syncGameBlocks->SetupBlock(p_position);
}

void BattleTankBlocksHandler::RequestSpawnBlock(int p_position) {
    if (!blockTemplates.empty()) RequestSpawnBlock(p_position, Random::Int(0, static_cast<int>(blockTemplates.size())));
}

void BattleTankBlocksHandler::RequestSpawnBlock(int p_position, int p_template) {
    if (gameController->isHost()) syncGameBlocks->SpawnBlock(p_position, p_template);
}

void BattleTankBlocksHandler::RequestDestroyBlock(int p_position) { syncGameBlocks->DestroyBlock(p_position); }

Ref<BattleTankBlockController>& BattleTankBlocksHandler::SlotOf(const BlockActionDAO& p_action) {
    // The position comes from a message, so it is checked before it is used as an index.
    RequireInRange(p_action.position, 0, static_cast<int>(allBlocks.size()) - 1);
    return allBlocks[p_action.position];
}

void BattleTankBlocksHandler::Place(BattleTankBlockController& p_block, int p_position) {
    p_block.id = p_position;
    p_block.EventDestroyBlock = Call<&BattleTankBlocksHandler::OnCheckDestroyBlock>(this);
    p_block.object().SetLayer(LayerHelper::LAYER_BUILDING, SceneObject::Below::ALL);
    p_block.ShowUp();
    allBlocks[p_position] = &p_block;
}

void BattleTankBlocksHandler::SetupBlock(const BlockActionDAO& p_action) {
    // Called for its range check; the slot itself is not needed here.
    SlotOf(p_action);
    // A valid slot can lie beyond the placed blocks when there are more locations than blocks.
    if (p_action.position < std::ssize(blocks) && blocks[p_action.position]) Place(*blocks[p_action.position], p_action.position);
}

void BattleTankBlocksHandler::SpawnBlock(const BlockActionDAO& p_action) {
    const Ref<BattleTankBlockController> old = SlotOf(p_action);
    // The slot check is not enough here, as allBlocks can be longer than locations.
    RequireInRange(p_action.position, 0, static_cast<int>(locations.size()) - 1);
    RequireInRange(p_action.block, 0, static_cast<int>(blockTemplates.size()) - 1);
    if (old) {
        DbLog::LogWarning(Text("Spawn item overlap old items at position: ", p_action.position));
        // Removes the object directly, so the replaced block shows no destruction effect.
        old->object().Destroy();
    }
    const SceneObject& place = *locations[p_action.position];
    Place(*blockTemplates[p_action.block]->Instantiate(place.position(), place.rotation(), object()).Get<BattleTankBlockController>(),
          p_action.position);
}

void BattleTankBlocksHandler::DestroyBlock(const BlockActionDAO& p_action) {
    // A copy of the reference, because the slot is emptied while the block is still needed for its
    // sound and effect.
    const Ref<BattleTankBlockController> block = SlotOf(p_action);
    // When two players report the same block, the second report finds an empty slot and ends here.
    if (!block || block->isDestroyed || !gameController->GetPlayer(p_action.user)) return;
    SlotOf(p_action) = nullptr;
    Audio::Play("tank_destructiblesdestroy", {.position = block->object().position()});
    block->Destroy();
}

}  // namespace game::battle
