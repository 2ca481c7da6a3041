#pragma once

#include "engine/animation/Animator.h"
#include "game/data/ItemVO.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// The item in a character's hand. It travels as the user variable "hddt".
class HoldItemDAO : public BaseDAO<HoldItemDAO> {
public:
    std::string uniqueId;  // the id of the object in the realm; empty for a new object
    Shared<ItemVO> itemVO;
    Ref<SceneObject> target;  // the object in the scene
    HumanBone characterHolder = HumanBone::RIGHT_HAND;
    AnimHoldId animHold = AnimHoldId::DEFAULT;
    Vector3 positionOffset, rotationOffset;  // relative to the bone; the rotation in degrees
    bool isHasTimeOut = false;
    double timeOut = 0;       // Clock::realTime
    bool isDisabled = false;  // while it is being eaten

    void SetCharacterHoldItem(const Ref<SceneObject>& p_target, const Shared<ItemVO>& p_item);
    void SetTimeOut(double p_timeOut);
    void UpdateFrom(const HoldItemDAO& p_newer);  // takes over the fields that the server has added
    void DestroyTarget();

    void Load(const Table& p_data);
    Table ToRemoteSFSObject() const;
    std::string ToString() override;
};

}  // namespace game
