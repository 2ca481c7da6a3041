/*
 * Writes its block list as the table of a saved group, has WorldBlockGroup generate the live
 * machine from it, then moves that machine to this object's place and turns its physics on.
 */
#include "game/world/objects/machines/ReadyMadeMachine.h"

#include "engine/object/Register.h"
#include "game/net/SFSVariable.h"

namespace game {

using MachineBlock = ReadyMadeMachine::Block;
REGISTER(MachineBlock)
REGISTER(ReadyMadeMachine)

Table ReadyMadeMachine::Describe() const {
    Value::List saved;
    for (const Block& block : blocks) {
        // Ids count from 1, because saved is still empty when the first entry is made.
        Table entry{{Key::ID, Text(saved.size() + 1)},
                    {Key::ITEM_ID, block.item},
                    {Key::POSITION, ToText(block.at)},
                    {Key::SCALE, ToText(Vector3::ONE * scale)}};
        if (block.turn != Vector3()) entry[Key::ROTATION] = ToText(Quaternion::FromEuler(block.turn));
        if (!block.color.empty()) entry[Key::COLOR] = block.color;
        saved.push_back(std::move(entry));
    }
    return {{Key::ID, object().name}, {Key::OBJECTS, saved}};
}

Ref<WorldBlockGroup> ReadyMadeMachine::Build() {
    if (!machine) machine = WorldBlockGroup::GenerateGroup(Describe(), "", object().parent(), true);
    if (!machine) return nullptr;
    // Runs on a repeated call too, which keeps the existing group but brings it back here.
    machine->object().SetPlace(object().position(), object().rotation());
    machine->EnablePhysics(true);
    return machine;
}

void ReadyMadeMachine::OnStart() {
    if (!machine) Build();
}

}  // namespace game
