#pragma once

#include "engine/animation/Animator.h"
#include "game/data/ItemVO.h"
#include "game/net/sync/BaseDAO.h"

namespace game {

// The item in a character's hand. It travels as the user variable "hddt".
class HoldItemDAO : public BaseDAO<HoldItemDAO> {
public:
    std::string uniqueId;  // of the object in the realm; empty for something new
    Shared<ItemVO> itemVO;
    Ref<SceneObject> target;  // the thing itself
    HumanBone characterHolder = HumanBone::RIGHT_HAND;
    AnimHoldId animHold = AnimHoldId::DEFAULT;
    Vector3 positionOffset, rotationOffset;  // below the bone, in degrees
    bool isHasTimeOut = false;
    float timeOut = 0;        // seconds on this device's clock
    bool isDisabled = false;  // it is being eaten

    void SetCharacterHoldItem(const Ref<SceneObject>& p_target, const Shared<ItemVO>& p_item);
    void SetTimeOut(float p_timeOut);
    void UpdateFrom(const HoldItemDAO& p_newer);  // what the server adds to an item that is held already
    void DestroyTarget();

    void Load(const Table& p_data);
    Table ToRemoteSFSObject() const;
    std::string ToString() override;
};

}  // namespace game
