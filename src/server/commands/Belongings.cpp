// A player's seat, held item and spawned machines. Other clients see them in user variables that only the server sets.

#include <algorithm>

#include "server/Command.h"
#include "server/Machines.h"
#include "server/Realms.h"

namespace server {

static Table LockPosition(Call& p_call) {
    const bool isLocked = p_call.params.Get<bool>(Key::TRIGGER);
    // Standing up gives an absent value, which makes SetVariables remove the variable and so frees
    // the seat.
    const Value seat = isLocked ? Value(p_call.params.Get<Table>(Key::LOCK_DATA)) : Value();
    const std::string seatId = isLocked ? seat.As<Table>().Get<std::string>(Key::UNIQUE_ID) : "";
    if (isLocked)
        for (const Room::Place& place : p_call.InRoom().places) {
            // A seat is taken if somebody else in the room has its id in their variables; there is
            // no separate list of seats. Players may send their own seat again.
            const Value& taken = place.player->variables.Find(Key::LOCK_DATA);
            if (place.player != &p_call.player && taken.Is<Table>() && taken.As<Table>().Get<std::string>(Key::UNIQUE_ID) == seatId)
                throw Refusal(SFSErrorCode::NO_PERMISSION);
        }
    p_call.zone.SetVariables(p_call.player, {{Key::LOCK_DATA, seat}});
    return isLocked ? Table{{Key::TRIGGER, true}, {Key::LOCK_DATA, seat}} : Table{{Key::TRIGGER, false}};
}
COMMAND(SFSCommand::PROCESS_PLAYER_LOCK_POSITION, LockPosition)

static Table HoldItem(Call& p_call) {
    const bool isHeld = p_call.params.Get<bool>(Key::TRIGGER);
    const Value item = isHeld ? Value(p_call.params.Get<Table>(Key::HOLD_DATA)) : Value();
    p_call.zone.SetVariables(p_call.player, {{Key::HOLD_DATA, item}});
    return isHeld ? Table{{Key::TRIGGER, true}, {Key::HOLD_DATA, item}} : Table{{Key::TRIGGER, false}};
}
COMMAND(SFSCommand::PROCESS_PLAYER_HOLD_ITEM, HoldItem)

// ---- Machines. One variable lists their ids, and each machine has another one with its blueprint.

static Value::List Without(Value::List p_list, const std::string& p_id) {
    // Works on a copy, so the player's variable changes only when the result goes through
    // SetVariables.
    std::erase_if(p_list, [&](const Value& p_value) { return p_value.As<std::string>() == p_id; });
    return p_list;
}

static Value::List SpawnedIds(const Player& p_player) {
    const Value& machines = p_player.variables.Find(Key::USER_MACHINES);
    return machines.Is<Value::List>() ? machines.As<Value::List>() : Value::List();
}

// Checks that the player may build machines in their current realms. Everybody who enters the room downloads the machine.
static void RequireWorkshop(const Call& p_call) {
    // Every room that the player is in must allow it, not just one. The room's name serves as the
    // id of the realm.
    for (const Room* room : p_call.player.rooms)
        if (!Realm::Find(p_call, room->settings.name).Allows(p_call, Key::MACHINE_PERMISSION)) throw Refusal(SFSErrorCode::BUILDER_NOT_ALLOW);
}

static Table SpawnMachine(Call& p_call) {
    constexpr std::size_t MAX_SPAWNED = 10;
    RequireWorkshop(p_call);
    const auto& id = p_call.params.Get<std::string>(Key::ID);
    // The id becomes the name of a user variable, so it must have a form like "Anna_mc_7".
    // Otherwise it could overwrite another variable, or claim a machine under somebody else's
    // name.
    if (!id.starts_with(p_call.player.name + "_mc_") || id.size() > 100) throw Refusal(SFSErrorCode::MACHINE_INVALID);
    Machines machines(p_call.storage, p_call.player.name);
    // With a blueprint in the request, the machine is saved first. Without one, the blueprint
    // saved earlier is used; either way it is read back from the storage below.
    if (p_call.params.Has(Key::MACHINE_DATA)) {
        Table machine{{Key::MACHINE_ID, id}, {Key::MACHINE_DATA, p_call.params.Get<std::string>(Key::MACHINE_DATA)}};
        if (p_call.params.Has(Key::ICON)) machine[Key::ICON] = p_call.params.Get<Value::Bytes>(Key::ICON);
        Profile profile(p_call.storage, p_call.player.name);
        profile.Equip();
        machines.Save(std::move(machine), profile);
    }
    const Table machine = machines.Get(id);

    // The id is taken out before counting, so that a machine that is already out can be updated.
    // With 10 out, updating one leaves 9 and passes, while a new one finds 10 and is refused.
    Value::List spawned = Without(SpawnedIds(p_call.player), id);
    if (spawned.size() >= MAX_SPAWNED) throw Refusal(SFSErrorCode::TOO_MANY_MACHINES_OUT);
    spawned.push_back(id);
    // The blueprint and the list go out in one packet, so that no client sees an id without its
    // blueprint.
    p_call.zone.SetVariables(p_call.player, {{id, machine.Get<std::string>(Key::MACHINE_DATA)}, {Key::USER_MACHINES, spawned}});
    return {{Key::ID, id}};
}
COMMAND(SFSCommand::PROCESS_UPDATE_SPAWN_MACHINE, SpawnMachine, .longest = 200 << 10)

static Table UnspawnMachine(Call& p_call) {
    // Needs no workshop, so that a machine can also be put away where building is not allowed.
    const auto& id = p_call.params.Get<std::string>(Key::ID);
    if (!id.starts_with(p_call.player.name + "_mc_")) throw Refusal(SFSErrorCode::MACHINE_INVALID);
    // Only the list is changed here; SetVariables removes the blueprint variable as a leftover. An
    // id that is not on the list is answered in the same way.
    p_call.zone.SetVariables(p_call.player, {{Key::USER_MACHINES, Without(SpawnedIds(p_call.player), id)}});
    return {{Key::ID, id}};
}
COMMAND(SFSCommand::PROCESS_UNSPAWN_MACHINE, UnspawnMachine)

static Table RemoveMachine(Call& p_call) {
    // Checks the id and takes the machine out of the room first. If the id is refused, nothing is
    // deleted from the storage.
    const Table answer = UnspawnMachine(p_call);
    Profile profile(p_call.storage, p_call.player.name);
    Machines(p_call.storage, p_call.player.name).Remove(answer.Get<std::string>(Key::ID), profile);
    return answer;
}
COMMAND(SFSCommand::PROCESS_REMOVE_MACHINE, RemoveMachine)

}  // namespace server
