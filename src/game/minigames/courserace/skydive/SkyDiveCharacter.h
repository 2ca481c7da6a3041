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
#include "game/net/sync/SFSSyncTransformProcess.h"

// The race's own parts of a sky diver. What is not here is as on a dive into a realm.

namespace game::skydive {

// Sees more of the world while its diver falls head first, and comes close again when they have landed.
class SkyDiveCameraController : public DiveCameraController {
    EXPOSE(SkyDiveCameraController, DiveCameraController, normalView, fastView)
public:
    float normalView = 60, fastView = 78;  // degrees
    bool isFast = false;

    void ZoomInCamera();
    void OnCreate() override;
    void OnLateFrame() override;
};

class SkyDivePlayerDetection : public DivePlayerDetection {
    EXPOSE(SkyDivePlayerDetection, DivePlayerDetection)
};

class SkyDiveCharacterUIHandler : public CharacterUIHandler {
    EXPOSE(SkyDiveCharacterUIHandler, CharacterUIHandler)
};

// Moves another client's diver. At 30 m/s the last place heard of lies far above the diver.
class SkyDiveSyncProcess : public SFSSyncTransformProcess {
    EXPOSE(SkyDiveSyncProcess, SFSSyncTransformProcess)
public:
    SkyDiveSyncProcess();

    float groundHeight = 0;  // near it the prediction shrinks, so that nobody sinks in

protected:
    float FindPrediction(Vector3 p_position) const override;
};

// Runs to the edge of the platform before it jumps.
class SkyDiveCharacterLocomotion : public DiveCharacterLocomotion {
    EXPOSE(SkyDiveCharacterLocomotion, DiveCharacterLocomotion)
public:
    Ref<SceneObject> platform_StartPos, platform_EndPos;
    float fallFactor = 1;  // below 1 while a power-up slows the fall

    void StartRunning(bool p_isMe) override;

    void Jump() override;

protected:
    void PlatformRunningStart() override;
    void Fall() override;

private:
    float tug = 0;  // upwards, in metres a second, as the parachute opens
};

// Besides the stick and the keys, a drag on the world steers, and the right mouse button dives and opens the parachute.
class SkyDivePlayerInput : public DiveCharacterInput {
    EXPOSE(SkyDivePlayerInput, DiveCharacterInput)
public:
    void OnFrame() override;

protected:
    bool CheckDiving() const override;
    bool CheckKeyMoving() override;
};

// Wears one piece of gear of each kind, which is sent to the others.
class SkyDiveCharacterController : public DiveCharacterController {
    EXPOSE(SkyDiveCharacterController, DiveCharacterController)
public:
    Callback<void(const std::string&)> EventAddEquipItem;  // carries the id of the item
    Callback<void()> EventSetupEquipment;

    std::vector<Shared<AccessoriesVO>> equipments;

    static bool IsGear(const Shared<AccessoriesVO>& p_item);  // of one of the four kinds
    void CleanUpEquipmentList() { equipments.clear(); }
    void AddToEquipmentList(const Shared<AccessoriesVO>& p_item);  // in place of the piece of its kind
    void SetupPlayerEquipment();                                   // puts it on
};

}  // namespace game::skydive
