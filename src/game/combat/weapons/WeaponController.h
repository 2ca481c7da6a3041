#pragma once

#include <string>

#include "game/combat/weapons/WeaponSlotProcess.h"
#include "game/combat/weapons/WeaponVO.h"

namespace game {

// The component on a weapon's model: it owns the firing state and advances it.
class WeaponController : public Component {
    EXPOSE(WeaponController, Component, weaponModel, weaponVO, weaponProcess)
public:
    Ref<SceneObject> weaponModel;
    std::string owner;
    Shared<WeaponSlotVO> weaponVO;                                                    // the initial configuration of weaponProcess
    Shared<WeaponSlotProcess> weaponProcess = std::make_shared<WeaponSlotProcess>();  // the firing state; null once the weapon has been dropped

    virtual void Init();
    virtual void SetOwner(const std::string& p_owner);
    void SetWeaponSlot(const Shared<WeaponVO>& p_weapon);
    virtual void SetWeaponSlot(const Shared<WeaponSlotVO>& p_slot) { weaponProcess->Init(p_slot); }
    virtual int GetWeaponIdForAnim() const { return 0; }  // selects the animation that holds it
    virtual void CallDestroy();                           // also destroys its object

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override;
    void OnDestroy() override { CallDestroy(); }

protected:
    // Returns a copy of the pointer, which keeps the firing state alive during a call whose callbacks may drop the weapon.
    Shared<WeaponSlotProcess> process() const { return weaponProcess; }

    bool isInited = false;
};

}  // namespace game
