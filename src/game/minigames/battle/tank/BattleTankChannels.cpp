/*
 * Builds and sends the records of the tank battle: a sender gets a record for its action from
 * NewAction, fills in its own fields and hands it to SendAction.
 */
#include "game/minigames/battle/tank/BattleTankChannels.h"

#include "engine/object/Register.h"

namespace game::battle {

REGISTER(BattleTankSyncGameAction)
REGISTER(BattleTankSyncGameItem)
REGISTER(BattleTankSyncGameBlocks)

void TankActionDAO::Validate() const {
    constexpr float MAX_FORCE = 100;
    BattleAction::Validate();
    // The force becomes a shell's speed, so its range is limited here.
    RequireInRange(force, 0.f, MAX_FORCE);
}

void BattleTankSyncGameAction::SendShootForce(float p_force) {
    const Shared<TankActionDAO> record = NewAction(ACTION_SHOOT_FORCE);
    record->force = p_force;
    SendAction(*record);
}

void BattleTankSyncGameItem::EquipItem(const std::string& p_equip) {
    const Shared<TankItemActionDAO> record = NewAction(ACTION_EQUIP);
    record->equip = p_equip;
    SendAction(*record);
}

// Shared by the three block actions; setup and destroy pass 0 as the block.
void BattleTankSyncGameBlocks::Send(std::string_view p_action, int p_position, int p_block) {
    const Shared<BlockActionDAO> record = NewAction(p_action);
    record->position = p_position;
    record->block = p_block;
    SendAction(*record);
}

}  // namespace game::battle
