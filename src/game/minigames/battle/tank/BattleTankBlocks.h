#pragma once

#include <vector>

#include "game/minigames/battle/tank/BattleTankChannels.h"

namespace game::battle {

class BattleGameController;

// An obstacle that a single shell brings down.
class BattleTankBlockController : public Component {
    EXPOSE(BattleTankBlockController, Component, main, destroyVFX)
public:
    Callback<void(BattleTankBlockController&)> EventDestroyBlock;  // the local player's shell has hit it

    Ref<SceneObject> main;        // what is seen of it; by default all
    Ref<SceneObject> destroyVFX;  // a template
    int id = -1;                  // its place in the level's list, once the host has set it up
    bool isDestroyed = false;

    void ShowUp();
    void Destroy();  // it disappears with its effect
};

// The blocks of a level. The host sets them up, and whoever hits one reports it.
class BattleTankBlocksHandler : public Component {
    EXPOSE(BattleTankBlocksHandler, Component, blocks, locations, blockTemplates)
public:
    std::vector<Ref<BattleTankBlockController>> blocks;  // placed in the level
    std::vector<Ref<SceneObject>> locations;             // for blocks that are spawned
    std::vector<Ref<SceneObject>> blockTemplates;

    void Init(BattleGameController& p_controller, BattleTankSyncGameBlocks& p_channel);
    void SetupInitItems();
    void RequestSpawnBlock(int p_position, int p_template);  // by the host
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
    std::vector<Ref<BattleTankBlockController>> allBlocks;  // standing, by position
};

}  // namespace game::battle
