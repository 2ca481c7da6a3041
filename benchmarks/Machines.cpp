/*
 * Measures a frame in which ten block-built trucks drive over flat ground. MakeTruck lists the
 * blocks of a plan and builds it into one group. DriveMachines lets the trucks settle, activates
 * them and then times the frames. With the argument 1 their controllers steer them towards a
 * distant target, and with 0 these are switched off and the bodies are pushed at a fixed speed.
 * The difference is the cost of the machines' own logic.
 */
#include <benchmark/benchmark.h>

#include "engine/Frame.h"
#include "engine/object/LiveList.h"
#include "engine/physics/Collider.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/machines/ReadyMadeMachine.h"
#include "game/world/objects/machines/WorldVehicleController.h"

namespace game {

// A truck of 100 blocks on eight wheels.
static Ref<WorldBlockGroup> MakeTruck(const Vector3& p_position) {
    auto& plan = SceneObject::Make("Truck").Add<ReadyMadeMachine>();
    plan.object().SetPosition(p_position);
    plan.blocks = {{"Machine_Seat", {0, 1.5f, 3}},
                   {"Machine_Controller", {0, 0.75f, 3.75f}},
                   {"Machine_Engine", {0, 0.75f, 3}},
                   {"Machine_Battery", {0, 0.75f, 2.25f}}};
    // Four axles with two wheels each.
    for (const float z : {0.f, 1.f, 3.f, 4.f})
        for (const float x : {-1.25f, 1.25f}) plan.blocks.push_back({"Machine_Wheel", {x, -0.25f, z}});
    // Twelve parts are present already, so 88 wooden blocks follow, in layers of three by six.
    // Layers after the first are raised by one more step, which leaves free the height of 0.75
    // where controller, engine and battery sit. Block 40 lands at x = 0, y = 2.25, z = 0.75.
    for (int i = 0; plan.blocks.size() < 100; ++i)
        plan.blocks.push_back({"Block_Wood", {float(i % 3 - 1) * 0.75f, float(i / 18) * 0.75f + (i < 18 ? 0 : 0.75f), float(i / 3 % 6) * 0.75f}});
    return plan.Build();
}

// Ten trucks drive for a physics step, compared with the same bodies being pushed.
static void DriveMachines(benchmark::State& p_state) {
    ItemManager::Initialise();
    PlayerManager::Initialise();
    auto& ground = SceneObject::Make("Ground").Add<BoxCollider>();
    ground.center = {0, -0.5f, 0};
    ground.size = {4000, 1, 4000};
    const bool isBare = p_state.range(0) == 0;
    std::vector<Ref<WorldBlockGroup>> trucks;
    for (int i = 0; i < 10; ++i) trucks.push_back(MakeTruck({float(i) * 8, 1, 0}));
    for (int i = 0; i < 50; ++i) Frame::Run(0.02f);
    for (WorldBlockGroup& truck : LiveList(trucks)) {
        truck.ActivateVehicle(nullptr, false);
        // So far ahead that no truck arrives during the measurement.
        truck.vehicleController->SetFollowTarget(truck.object().position() + Vector3{0, 0, 3000}, 7, -1);
        if (!isBare) continue;
        // The trucks are activated in both variants, so their bodies are the same. Only the
        // scripts of the controller and the blocks are stopped here.
        truck.vehicleController->enabled = false;
        for (const WorldBlockObject& block : LiveList(truck.objects))
            for (const Ref<WorldObjectComponent>& part : block.components) part->enabled = false;
    }
    for (auto _ : p_state) {
        if (isBare)
            for (WorldBlockGroup& truck : LiveList(trucks)) truck.rigid->velocity = {0, truck.rigid->velocity.y, 5};
        Frame::Run(0.02f);
    }
    // Read before the scene is destroyed. It shows whether the trucks really drove, without which
    // the times could not be compared.
    p_state.counters["speed"] = trucks[0]->rigid->velocity.length();
    SceneObject::Scene().DestroyChildren();
    Frame::Run(0);
}
BENCHMARK(DriveMachines)->ArgName("pilots")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace game
