#pragma once

#include <vector>

#include "game/minigames/battle/tank/BattleTankChannels.h"

namespace game::battle {

class BattleGameController;

// An obstacle that one hit of a shell destroys.
class BattleTankBlockController : public Component {
    EXPOSE(BattleTankBlockController, Component, main, destroyVFX)
public:
    Callback<void(BattleTankBlockController&)> EventDestroyBlock;  // called when the local player's shell has hit it

    Ref<SceneObject> main;        // the visible part; by default all
    Ref<SceneObject> destroyVFX;  // a template
    int id = -1;                  // the index in the level's list, once the host has set it up
    bool isDestroyed = false;

    void ShowUp();
    void Destroy();  // plays its effect, and hides it
};

// The blocks of a level. The host sets them up, and a player who hits one reports it.
class BattleTankBlocksHandler : public Component {
    EXPOSE(BattleTankBlocksHandler, Component, blocks, locations, blockTemplates)
public:
    std::vector<Ref<BattleTankBlockController>> blocks;  // blocks that are placed in the level
    std::vector<Ref<SceneObject>> locations;             // the places of blocks that are spawned
    std::vector<Ref<SceneObject>> blockTemplates;

    void Init(BattleGameController& p_controller, BattleTankSyncGameBlocks& p_channel);
    void SetupInitItems();  // those that no host has set up yet
    void SpawnInitItems();  // spawns random blocks at some of the locations

    // Only the host's requests count, except to destroy a block.
    void RequestSetupBlock(int p_position);
    void RequestSpawnBlock(int p_position);  // chooses a random block
    void RequestSpawnBlock(int p_position, int p_template);
    void RequestDestroyBlock(int p_position);

private:
    void SetupBlock(const BlockActionDAO& p_action);
    void SpawnBlock(const BlockActionDAO& p_action);
    void DestroyBlock(const BlockActionDAO& p_action);
    void Place(BattleTankBlockController& p_block, int p_position);
    void OnCheckDestroyBlock(BattleTankBlockController& p_block) { RequestDestroyBlock(p_block.id); }
    Ref<BattleTankBlockController>& SlotOf(const BlockActionDAO& p_action);

    Ref<BattleGameController> gameController;
    Ref<BattleTankSyncGameBlocks> syncGameBlocks;
    std::vector<Ref<BattleTankBlockController>> allBlocks;  // the blocks that still stand, by position
};

}  // namespace game::battle
