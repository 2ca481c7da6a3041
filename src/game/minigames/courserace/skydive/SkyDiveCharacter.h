#pragma once

#include <string>
#include <vector>

#include "game/avatar/AvatarItems.h"
#include "game/character/CharacterUIHandler.h"
#include "game/character/dive/DiveCameraController.h"
#include "game/character/dive/DiveCharacterController.h"
#include "game/character/dive/DiveCharacterInput.h"
#include "game/character/dive/DiveCharacterLocomotion.h"
#include "game/character/dive/DivePlayerDetection.h"
#include "game/net/sync/SFSSyncVehicleProcess.h"

// The race's subclasses for a sky diver. Everything else is the same as in a dive into a realm.

namespace game::skydive {

// Widens the field of view while the diver falls head first.
class SkyDiveCameraController : public DiveCameraController {
    EXPOSE(SkyDiveCameraController, DiveCameraController, normalView, fastView)
public:
    float normalView = 60, fastView = 78;  // degrees
    bool isFast = false;

    void OnCreate() override;
    void OnLateFrame() override;
};

class SkyDivePlayerDetection : public DivePlayerDetection {
    EXPOSE(SkyDivePlayerDetection, DivePlayerDetection)
};

class SkyDiveCharacterUIHandler : public CharacterUIHandler {
    EXPOSE(SkyDiveCharacterUIHandler, CharacterUIHandler)
};

// Moves the diver of another client. At 30 m/s, the last received position is far above the diver.
class SkyDiveSyncProcess : public SFSSyncVehicleProcess {
    EXPOSE(SkyDiveSyncProcess, SFSSyncVehicleProcess)
public:
    SkyDiveSyncProcess() { maxPrediction = 0.4f; }

    void OnFrame() override;

protected:
    float FindPrediction() const override;
};

// Lets the diver run to the edge of the platform before the jump.
class SkyDiveCharacterLocomotion : public DiveCharacterLocomotion {
    EXPOSE(SkyDiveCharacterLocomotion, DiveCharacterLocomotion)
public:
    Ref<SceneObject> platform_StartPos, platform_EndPos;
    float fallFactor = 1;  // below 1 while a power-up slows the fall

    void StartRunning(bool p_isMe) override;
    void JumpOffPlatform() override;
    void MoveToTarget(bool) override { DiveCharacterLocomotion::MoveToTarget(true); }  // always at full speed, however high the target is

protected:
    void PlatformRunningStart() override;
    void Fall() override;
};

// Adds to the stick and the keys: a drag on the world steers, and the right mouse button dives and opens the parachute.
class SkyDivePlayerInput : public DiveCharacterInput {
    EXPOSE(SkyDivePlayerInput, DiveCharacterInput)
public:
    void OnFrame() override;

protected:
    bool CheckDiving() const override;
    bool CheckKeyMoving() override;
};

// Wears one piece of gear of each kind, and announces it to the others.
class SkyDiveCharacterController : public DiveCharacterController {
    EXPOSE(SkyDiveCharacterController, DiveCharacterController)
public:
    Callback<void(const std::string&)> EventAddEquipItem;  // carries the id of the item
    Callback<void()> EventSetupEquipment;

    std::vector<Shared<AccessoriesVO>> equipments;

    static bool IsGear(const Shared<AccessoriesVO>& p_item);  // whether it is of one of the four kinds
    void CleanUpEquipmentList() { equipments.clear(); }
    void AddToEquipmentList(const Shared<AccessoriesVO>& p_item);  // replaces the piece of the same kind
    void SetupPlayerEquipment();                                   // puts the chosen gear on
};

}  // namespace game::skydive
