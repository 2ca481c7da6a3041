// What a player has with him in a realm. The others see it in variables that only the server sets: his seat, what he holds, and his
// machines.

#include <algorithm>

#include "server/Command.h"
#include "server/Profile.h"

namespace server {

static Table LockPosition(Call& p_call) {
    const bool isLocked = p_call.params.Get<bool>("trg");
    const Value seat = isLocked ? Value(p_call.params.Get<Table>("lkdt")) : Value();
    if (isLocked)
        for (const Room::Place& place : p_call.InRoom().places) {
            const Value& taken = place.player->variables.Find("lkdt");
            if (place.player != &p_call.player && taken.Is<Table>() &&
                taken.As<Table>().Get<std::string>("ii") == seat.As<Table>().Get<std::string>("ii"))
                throw Refusal(SFSErrorCode::NO_PERMISSION);
        }
    p_call.zone.SetVariables(p_call.player, {{"lkdt", seat}});
    return isLocked ? Table{{"trg", true}, {"lkdt", seat}} : Table{{"trg", false}};
}
COMMAND("wp.plLockpos", LockPosition)

static Table HoldItem(Call& p_call) {
    const bool isHeld = p_call.params.Get<bool>("trg");
    const Value item = isHeld ? Value(p_call.params.Get<Table>("hddt")) : Value();
    p_call.zone.SetVariables(p_call.player, {{"hddt", item}});
    return isHeld ? Table{{"trg", true}, {"hddt", item}} : Table{{"trg", false}};
}
COMMAND("wp.plHoldItem", HoldItem)

// ---- Machines. Their ids stand in one variable, and what each is made of in one of its own.

static Value::List Without(Value::List p_list, const std::string& p_id) {
    std::erase_if(p_list, [&](const Value& p_value) { return p_value.As<std::string>() == p_id; });
    return p_list;
}

static Value::List SpawnedMachines(const Player& p_player) {
    const Value& machines = p_player.variables.Find("mcs");
    return machines.Is<Value::List>() ? machines.As<Value::List>() : Value::List();
}

static Table SpawnMachine(Call& p_call) {
    constexpr std::size_t MOST_MACHINES = 100, MOST_SPAWNED = 10;
    const auto& id = p_call.params.Get<std::string>("id");
    if (!id.starts_with(p_call.player.name + "_mc_") || id.size() > 100) throw Refusal(SFSErrorCode::MACHINE_INVALID);
    Profile profile(p_call.storage, p_call.player.name);
    Value::List machines = profile.gameData.Get<Value::List>("machineInventory");
    auto machine =
        std::find_if(machines.begin(), machines.end(), [&](const Value& p_entry) { return p_entry.As<Table>().Get<std::string>("i") == id; });
    if (p_call.params.Has("d")) {
        Table changed{{"i", id}, {"d", p_call.params.Get<std::string>("d")}};
        if (p_call.params.Has("ic")) changed["ic"] = p_call.params.Get<Value::Bytes>("ic");
        if (machine == machines.end() && machines.size() >= MOST_MACHINES) throw Refusal(SFSErrorCode::ITEM_LIMIT_REACHED);
        if (machine == machines.end()) machine = machines.insert(machines.end(), Value());
        *machine = std::move(changed);
        profile.gameData["machineInventory"] = machines;
        profile.Write();
    }
    if (machine == machines.end()) throw Refusal(SFSErrorCode::MACHINE_INVALID);

    Value::List spawned = Without(SpawnedMachines(p_call.player), id);
    if (spawned.size() >= MOST_SPAWNED) throw Refusal(SFSErrorCode::ITEM_LIMIT_REACHED);
    spawned.push_back(id);
    p_call.zone.SetVariables(p_call.player, {{id, machine->As<Table>().Get<std::string>("d")}, {"mcs", spawned}});
    return {{"id", id}};
}
COMMAND("wp.updateSpawnMachine", SpawnMachine, .longest = 512 << 10)

static Table UnspawnMachine(Call& p_call) {
    const auto& id = p_call.params.Get<std::string>("id");
    if (!id.starts_with(p_call.player.name + "_mc_")) throw Refusal(SFSErrorCode::MACHINE_INVALID);
    p_call.zone.SetVariables(p_call.player, {{"mcs", Without(SpawnedMachines(p_call.player), id)}, {id, nullptr}});
    return {{"id", id}};
}
COMMAND("wp.unspawnMachine", UnspawnMachine)

static Table RemoveMachine(Call& p_call) {
    const Table answer = UnspawnMachine(p_call);
    Profile profile(p_call.storage, p_call.player.name);
    Value::List machines = profile.gameData.Get<Value::List>("machineInventory");
    std::erase_if(machines, [&](const Value& p_entry) { return p_entry.As<Table>().Get<std::string>("i") == answer.Get<std::string>("id"); });
    profile.gameData["machineInventory"] = std::move(machines);
    profile.Write();
    return answer;
}
COMMAND("wp.removeMachine", RemoveMachine)

}  // namespace server
