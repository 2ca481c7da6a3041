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
    Shared<WeaponSlotVO> weaponVO;                                                    // that the firing state starts from
    Shared<WeaponSlotProcess> weaponProcess = std::make_shared<WeaponSlotProcess>();  // null once the weapon has been dropped

    virtual void Init();
    virtual void SetOwner(const std::string& p_owner);
    void SetWeaponSlot(const Shared<WeaponVO>& p_weapon);
    virtual void SetWeaponSlot(const Shared<WeaponSlotVO>& p_slot) { weaponProcess->Init(p_slot); }
    virtual int GetWeaponIdForAnim() const { return 0; }  // how it is held
    virtual void CallDestroy();                           // with its object

    void OnCreate() override { Init(); }
    void OnPhysicsStep() override;
    void OnDestroy() override { CallDestroy(); }

protected:
    // For a call whose callbacks may drop the weapon: the copy keeps the firing state alive until the call returns.
    Shared<WeaponSlotProcess> process() const { return weaponProcess; }

    bool isInited = false;
};

}  // namespace game
