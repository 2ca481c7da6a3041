// Machines as vehicles: which pilot they get, and how those that are built from the shipped parts drive and fly.
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "game/character/input/InputController.h"
#include "game/data/ItemManager.h"
#include "game/data/PlayerManager.h"
#include "game/world/objects/machines/PilotControlBase.h"
#include "game/world/objects/machines/ReadyMadeMachine.h"
#include "game/world/objects/machines/WorldComponentFilter.h"
#include "game/world/objects/machines/WorldVehicleController.h"
#include "support/Bodies.h"

namespace game::vehicle_test {

class VehicleTest : public testing::Test {
protected:
    VehicleTest() {
        ItemManager::Initialise();
        PlayerManager::Initialise();
        MakeBox("Ground", {0, -0.5f, 0}, {2000, 1, 2000});
    }
    ~VehicleTest() override {
        Release();
        ClearScene();
    }

    // Somebody sits in it, though nobody is seen.
    WorldVehicleController& Board(const std::string& p_machine) {
        auto& made = *Templates::Find("World/Machines/" + p_machine)->Instantiate({0, 0.6f, 0}, {}).Get<ReadyMadeMachine>();
        for (int i = 0; i < 50; ++i) Frame::Run(0.02f);
        vehicle = made.machine->vehicleController;
        vehicle->ActivateVehicle(vehicle->controlBlock, true);
        return *vehicle;
    }
    void Hold(std::initializer_list<KeyCode> p_keys, float p_seconds, float p_frame) {
        Release();
        held = p_keys;
        for (const KeyCode key : held) Input::PressKey(key, true);
        for (float time = 0; time < p_seconds; time += p_frame) {
            Frame::Run(p_frame);
            if (std::getenv("BENCH") && int(time + 0.01f) != int(time + 0.01f - p_frame)) Print();
        }
    }
    void Release() {
        for (const KeyCode key : held) Input::PressKey(key, false);
        held.clear();
    }
    void Print() {
        const RigidBody& body = *vehicle->rigid;
        const Vector3 p = vehicle->object().position(), v = body.velocity, e = vehicle->object().rotation().euler();
        std::printf("  at %6.1f %6.2f %6.1f  v %5.1f (%5.1f up)  pitch %4.0f yaw %4.0f roll %4.0f  lift %.2f land %d\n", p.x, p.y, p.z, v.flat().length(), v.y,
                    AngleBetween(0, e.x), AngleBetween(0, e.y), AngleBetween(0, e.z), vehicle->pilot->activateUpwardPower,
                    vehicle->vehiclePlatformChecker.CheckForLand());
    }

    InputController& input = Make<InputController>(R"({ "InputController": { "isAllowInput": true } })");
    Ref<WorldVehicleController> vehicle;
    std::vector<KeyCode> held;
};

TEST_F(VehicleTest, Bench) {
    for (const float frame : {1 / 30.f, 1 / 144.f})
        for (const char* name : {"Car", "Drone", "Helicopter", "Plane", "Rocket"}) {
            Board(name);
            std::printf("== %s at %.0f\n", name, 1 / frame);
            std::printf("mass %.1f lift %.0f release %.2f pilot %s\n", vehicle->vehicleGroup->totalMass, vehicle->engineFilter->GetUpwardForce(),
                        vehicle->engineFilter->totals.realSupplyPower / vehicle->engineFilter->totals.totalConsumePower, typeid(*vehicle->pilot).name());
            if (vehicle->engineFilter->totals.isHasUpwardForceComponent) {
                std::printf(" climb\n");
                Hold({KeyCode::SPACE}, 4, frame);
                std::printf(" idle\n");
                Hold({}, 2, frame);
            }
            std::printf(" forward\n");
            Hold({KeyCode::W}, 6, frame);
            std::printf(" forward and right\n");
            Hold({KeyCode::W, KeyCode::D}, 3, frame);
            std::printf(" back\n");
            Hold({KeyCode::S}, 4, frame);
            std::printf(" idle\n");
            Hold({}, 4, frame);
            vehicle->vehicleGroup->CallDestroy();
            Frame::Run(0.02f);
        }
}

}  // namespace game::vehicle_test
