#pragma once

#include "game/character/CharacterBaseController.h"
#include "game/character/PlayerDataController.h"

namespace game {

// A player who walks as an avatar. It forwards commands to the character, and keeps the network and the overhead display up to date.
class PlayerBaseController : public PlayerDataController {
    EXPOSE(PlayerBaseController, PlayerDataController, character)
public:
    Ref<CharacterBaseController> character;  // never null: every template has one

    Ref<CharacterLocomotion> locomotion() const { return character ? character->locomotion : nullptr; }
    Ref<CharacterBaseInput> input() const { return character ? character->input : nullptr; }
    bool isModelLoaded() const override { return character && character->isModelLoaded(); }
    bool isShowing() const override { return character && character->isShowing(); }

    virtual void ShowCharacter() { character->ShowModel(); }
    virtual void HideCharacter() { character->HideModel(); }
    void EnablePhysics(bool p_enable) override { character->EnablePhysics(p_enable); }
    void AutoUpdatePlayerLayer() override;
    template <class T> T& AddCharacterInput() { return character->AddCharacterInput<T>(); }

    virtual void LoadCharacter(const Shared<AvatarData>& p_avatar);
    virtual void UpdateCharacter(const Shared<AvatarData>& p_avatar);
    virtual void LoadModelCharacter(const Ref<ModelCharacterController>& p_model);
    virtual void OnUpdatedCharacter(CharacterBaseController& p_character);  // called after each change of the character

    void ReloadCharacterHeight() override;
    void ReloadName() override;
    void SetName(const std::string& p_name) override;
    virtual void ShowMessage(const Shared<ChatVO>& p_chat);

    void EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target) override;

    // A machine or a seat carries the player, so their transform is not synchronised meanwhile. On a seat, the local player's position is sent once
    // before.
    virtual void MoveIntoVehicle(const Ref<WorldVehicleController>& p_vehicle, const Ref<WorldComponentCockpit>& p_cockpit);
    virtual void MoveOutVehicle();
    virtual void SetLockPosition(const Shared<LockPositionData>& p_lock, bool p_doLock);
    virtual void UnLockPosition(bool p_doUnLock);

    virtual void SetHoldItem(const Shared<HoldItemDAO>& p_item) { character->SetHoldItem(p_item); }
    virtual void SetHoldItem(const Ref<SceneObject>& p_item, const Shared<ItemVO>& p_itemVO) { character->SetHoldItem(p_item, p_itemVO); }
    virtual void UnHoldItem(bool p_destroyHoldItem) { character->UnHoldItem(p_destroyHoldItem); }
    virtual void EatHoldItem(const CharacterBaseController::EatCallback& p_onEatComplete, float p_eatTimer) {
        character->EatHoldItem(p_onEatComplete, p_eatTimer);
    }

    void CallDestroy() override;

protected:
    void FollowSyncTransform(bool p_follow) override;
};

}  // namespace game
