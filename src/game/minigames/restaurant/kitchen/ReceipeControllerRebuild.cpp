// Restores the kitchen for a player who arrives while others are cooking.

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/GrillSlot.h"
#include "game/minigames/restaurant/kitchen/MixerControl.h"
#include "game/minigames/restaurant/kitchen/OvenSlot.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/net/SFSManager.h"

namespace game::restaurant {

// Logs a faulty record or state, so that only that one is left out.
template <class Load> static void TryTo(const Load& p_load) {
    try {
        p_load();
    } catch (const std::exception& error) {  // also thrown for a station that only the other restaurant has
        SFSManager::LogFault("Kitchen", error.what());
    }
}

template <class Record> void ReceipeController::RestoreAll() {
    for (const Record& record : LoadRecords<Record>())
        if (!GetTrackingObject(record.id)) TryTo([&] { Restore(record); });  // some have already been created by an action
}

// The items come first, so that the stations find what lies in them.
void ReceipeController::LoadMultiplayerData() {
    if (!gatewayHandler->currentRoom) return;  // the game is played without a server
    RestoreAll<Ingredient>();
    RestoreAll<Rice>();
    RestoreAll<FoodPlate>();
    RestoreAll<FoodBowl>();
    RestoreAll<GrilledFood>();
    RestoreAll<Noodles>();
    RestoreAll<Dough>();
    RestoreAll<Food>();
    RestoreAll<PizzaBox>();

    const Table& variables = gatewayHandler->currentRoom->variables;
    for (const Ref<HeatingSlot>& station : object().GetAllInChildren<HeatingSlot>()) TryTo([&] { station->LoadState(variables); });
    if (mixer && !mixer->isActivated) TryTo([&] { mixer->LoadState(variables); });
    for (const DoughSlot& slot : LiveList(doughSlot)) TryTo([&] { slot.LogState(variables); });
    for (const ChoppingBoardSlot& board : LiveList(choppingBoardSlot)) TryTo([&] { board.LogState(variables); });
    for (const AssemblyMatSlot& mat : LiveList(assemblyMatSlot)) TryTo([&] { mat.LogState(variables); });
}

}  // namespace game::restaurant
