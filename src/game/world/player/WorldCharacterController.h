#pragma once

#include "game/character/CharacterBaseController.h"

namespace game {

class ModelVFXController;

// The character of a realm's avatars. In water it shows ripples, bubbles and splashes, and the local player's uses up oxygen.
class WorldCharacterController : public CharacterBaseController {
    EXPOSE(WorldCharacterController, CharacterBaseController, vfxController, surface, breathSpeed)
public:
    Ref<ModelVFXController> vfxController;  // the one on its object, unless it is set
    float surface = -1;                     // the water depth above which a swimmer leaves a wake
    float breathSpeed = 0.5f;               // oxygen lost or gained in a second

    Ref<WorldComponentCockpit> cockpit() const { return vehicle ? vehicleCockpit : nullptr; }

    void Init() override;
    void MoveIntoVehicle(const Ref<WorldVehicleController>& p_vehicle, const Ref<WorldComponentCockpit>& p_cockpit) override;
    void SpawnImpactVFX();

    void OnFrame() override;

private:
    bool isLocalPlayer() const;
    void Breathe();
    void UpdateOnWater(CharacterLocomotion& p_locomotion, bool p_inWater);
    void UpdateAnimator(CharacterLocomotion& p_locomotion);
    void ShowArrival(CharacterLocomotion& p_locomotion);

    Ref<WorldComponentCockpit> vehicleCockpit;
    bool isInWater = false;      // when the effects were last updated
    bool wasUnderWater = false;  // when the character last swam
};

}  // namespace game
