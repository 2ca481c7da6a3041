#pragma once

#include <string>

#include "game/pets/PetData.h"
#include "game/pets/actor/PetLocomotion.h"

namespace game {

class FetchObjectController;
class ModelPetController;
class PetAIBehaviour;
class PetPropItemBase;
class PetUIHandler;
class SFSSyncPetUVTransform;
class UserData;
class WorldHandlerPet;
class WorldPlayerController;
enum class PetAIActionState;
enum class Pet_PropItemType;

// A pet in a realm: the local player's own, or one that another player has out. It keeps the pet with its owner, carries out commands, shows its
// feelings, and sends them to the others. Animals and drones derive from it.
class PetController : public Component {
    EXPOSE(PetController, Component, fetchObject, checkerLayer)
public:
    static constexpr int LAYER_PET = 18;  // in assets/Layers.json: pets are in nobody's way

    Callback<void(PetController&)> EventModelLoaded;
    Callback<void(PetEmote)> OnChangeEmote;
    Callback<void()> OnDoneAction;   // once, at the end of the command
    Callback<void()> OnStartMoving;  // the owner goes away from the local player's pet
    Callback<void()> OnDoneEating;   // once

    Ref<FetchObjectController> fetchObject;
    Ref<PetPropItemBase> currentPropItem;  // found by the last search
    Ref<PetLocomotion> locomotion;
    Shared<PetData> petData;
    Ref<ModelPetController> modelController;
    Ref<PetAIBehaviour> petAI;
    Ref<PetUIHandler> uIHandler;
    Ref<SceneObject> ownerTransform, fetchTargetTransform;
    Ref<SFSSyncPetUVTransform> syncTransform;
    Ref<WorldPlayerController> ownerPlayer;
    LayerMask checkerLayer{LAYER_DEFAULT};     // where beds and bowls are looked for
    Shared<PetActionData> selectedActionData;  // being carried out
    bool isModelShowing = true, isDoingAction = false, isEating = false;

    bool isHasModel() const { return bool(modelController); }
    bool isModelLoaded() const;
    bool isShowing() const { return object().isActiveSelf() && isHasModel() && isModelShowing; }
    bool isMe() const { return petData && petData->isMe; }
    bool IsDoingIdleAction() const;  // one that goes on until something else comes, such as sleep
    bool isDoingActionIdleAction() const { return IsDoingIdleAction(); }

    // ---- The model
    virtual void Init();
    virtual void LoadModel(const Shared<PetData>& p_record);
    virtual void LoadModel(const Ref<ModelPetController>& p_model);  // one that stands there already
    virtual void OnModelLoaded() { EventModelLoaded(*this); }
    virtual void EquipItems();
    virtual bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true);
    virtual void RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender = true);
    void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ACTIVE); }
    void ShowName(bool p_show);
    void SetName(const std::string& p_name);  // as plain text; it stays hidden
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void ShowModel();
    void HideModel();
    void ShowArrival() const;  // a puff where it appears
    void EnablePhysics(bool p_enable);
    void DisablePhysicsOnly();
    void EnablePhysicsOnly();
    virtual void CallDestroy();

    // ---- Expressions. With the local player as the user, they are sent to the others.
    void OnChangeExpression(const Shared<UserData>& p_user, PetEmote p_emote);
    void OnChangeExpression(PetEmote p_emote);
    void OnChangeExpression();
    void OnChangeExpression(bool p_isAffection);

    // ---- Movement
    virtual void LocomotionSetup(const Ref<ModelPetController>& p_model);
    void SetOwnerTransform(const Ref<SceneObject>& p_owner);
    void SetLocomotionTarget(const Ref<SceneObject>& p_target, float p_stopDistance, bool p_force, StopTrigger p_trigger);
    void SetDestination(const Vector3& p_point, float p_stopDistance);
    void FollowOwner(float p_stopDistance) { SetLocomotionTarget(ownerTransform, p_stopDistance, false, StopTrigger::OWNER); }
    float GetStoppingDistance(float p_part) const;  // that part of the way to the toy
    void OnDisableMovements();                      // for a second
    virtual void EnableleMovements();
    void AssignSyncTransform(const Ref<SFSSyncPetUVTransform>& p_sync) { syncTransform = p_sync; }
    void EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target);

    // ---- Commands, after a gesture of the owner. One that is given while the pet is busy is ignored.
    Shared<PetActionData> GetAction(const std::string& p_name) const;
    void OnCommand(const Shared<UserData>& p_user, const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone);
    virtual void OnCommand(const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone);
    // Ends a command that another player has cancelled.
    void CancelCommand(const Shared<UserData>& p_user, const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone);
    void CancelCommand();  // what is to come, and what goes on
    virtual void EndAction();
    void RemoteEndCommand();  // sends it to the others

    virtual void OnFetch(const PetActionVO& p_action);
    void OnReturnFetch();  // hands the toy back
    void DropBall();
    void ResetFetchObject();
    void DisableBallPhysics();
    void OnCome(const PetActionVO& p_action);
    void Come();
    void OnEndCome();

    // ---- Furniture and food
    virtual bool CheckForPropItem(PetItemType /*p_itemType*/, Pet_PropItemType /*p_propType*/, const Ref<SceneObject>& /*p_from*/,
                                  float /*p_range*/) {
        return false;
    }
    void MoveToPropItem(const Ref<SceneObject>& p_prop, const Ref<SceneObject>& p_snapTo, bool p_snap);
    void OnSleep();
    void OnWakeUp();
    void OnEat();
    void OnEat(const Shared<PetFoodData>& p_food);
    virtual void OnEat(const Shared<PetFoodData>& /*p_food*/, const Callback<void()>& /*p_onDone*/) {}
    virtual void OnDropFood(const Shared<PetFoodData>& /*p_food*/) {}

    void OnCreate() override { Init(); }

protected:
    static Ref<WorldHandlerPet> handler();  // of the realm; none outside of one
    bool isBusy() const { return isDoingAction && !IsDoingIdleAction(); }
    bool isCarryingOut(std::string_view p_action) const;  // the local player's pet
    void ChangeAIState(PetAIState p_state);
    void ChangeActionAIState(PetAIActionState p_state);
    void StartAction();
    void NotifyEmote();

    void ThrowToy();
    void TurnOwnerAside() const;
    virtual void OnToyPickedUp();
    void HoldToy();
    void BringToy(bool p_drops);
    void GiveUp();

    bool isInit = false;

private:
    void EventOwnerStartsMoving();
    Routine DelayedOnCommand(Shared<PetActionData> p_action, Callback<void()> p_onDone, float p_seconds);
    void ReleaseToy();
    void EventReachProp(const Ref<SceneObject>& p_snapTo);
};

}  // namespace game
