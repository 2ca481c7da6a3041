#include "game/world/objects/machines/ReadyMadeMachine.h"

#include "engine/object/Register.h"

namespace game {

using MachineBlock = ReadyMadeMachine::Block;
REGISTER(MachineBlock)
REGISTER(ReadyMadeMachine)

Table ReadyMadeMachine::Describe() const {
    Value::List saved;
    for (const Block& block : blocks) {
        Table entry{{"id", Text(saved.size() + 1)}, {"i", block.item}, {"p", ToText(block.at)}, {"s", ToText(Vector3::ONE * scale)}};
        if (block.turn != Vector3()) entry["r"] = ToText(Quaternion::FromEuler(block.turn));
        if (!block.color.empty()) entry["c"] = block.color;
        saved.push_back(std::move(entry));
    }
    return {{"id", object().name}, {"os", saved}};
}

Ref<WorldBlockGroup> ReadyMadeMachine::Build() {
    if (!machine) machine = WorldBlockGroup::GenerateGroup(Describe(), "", object().parent(), true);
    if (!machine) return nullptr;
    machine->object().SetPlace(object().position(), object().rotation());
    machine->EnablePhysics(true);
    return machine;
}

void ReadyMadeMachine::OnStart() {
    if (!machine) Build();
}

}  // namespace game
