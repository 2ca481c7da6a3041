#pragma once

#include "game/minigames/battle/common/BattleChannels.h"

namespace game::battle {

// The action record of the tanks. It carries the force of a shot, so that its copies fly equally far.
struct TankActionDAO : BaseDAO<TankActionDAO>, BattleAction {
    auto Fields() { return std::tie(action, playTime, hitUser, target, damage, force, aimRotation); }
    void Validate() const;

    float force = 0;
    std::string aimRotation = Describe(Vector3());  // in degrees
};

class BattleTankSyncGameAction : public BattleSyncAction<TankActionDAO> {
    EXPOSE(BattleTankSyncGameAction, BattleSyncAction)
public:
    static constexpr const char* ACTION_SHOOT_FORCE = "sf";

    void SendAim() { Send(ACTION_AIM, ""); }
    void SendShootForce(float p_force);
};

// The item channel also carries the parts of a tank: "equip|0|0|Drone_Body_Round,none,Drone_Motion_Wheels,none".
struct TankItemActionDAO : BaseDAO<TankItemActionDAO>, ItemAction {
    auto Fields() { return std::tie(action, position, item, equip); }
    std::string equip;
};

class BattleTankSyncGameItem : public BattleSyncItem<TankItemActionDAO> {
    EXPOSE(BattleTankSyncGameItem, BattleSyncItem)
public:
    static constexpr const char* ACTION_EQUIP = "equip";

    void EquipItem(const std::string& p_equip);
};

// "destroy|3|0"
struct BlockActionDAO : BaseDAO<BlockActionDAO> {
    auto Fields() { return std::tie(action, position, block); }
    int position = 0;  // the index of the block in the level's list
    int block = 0;     // the index of its template, for a block that is spawned
};

class BattleTankSyncGameBlocks : public MinigameSyncAction<BlockActionDAO> {
    EXPOSE(BattleTankSyncGameBlocks, MinigameSyncAction)
public:
    static constexpr const char *ACTION_SPAWN = "spawn", *ACTION_SETUP = "setup", *ACTION_DESTROY = "destroy";

    BattleTankSyncGameBlocks() { dataHead = "blk"; }

    void SpawnBlock(int p_position, int p_template) { Send(ACTION_SPAWN, p_position, p_template); }
    void SetupBlock(int p_position) { Send(ACTION_SETUP, p_position, 0); }
    void DestroyBlock(int p_position) { Send(ACTION_DESTROY, p_position, 0); }

private:
    void Send(std::string_view p_action, int p_position, int p_block);
};

}  // namespace game::battle
