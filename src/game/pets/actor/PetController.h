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

// A pet in a realm: the local player's own, or one that another player has out. It keeps the pet near its owner, carries out commands, shows the
// pet's expressions, and sends both to the other players. Animals and drones derive from it.
class PetController : public Component {
    EXPOSE(PetController, Component, fetchObject, checkerLayer)
public:
    // The names of the commands that are more than an animation, as in assets/Records/Data/Pets/PetActionVO.json.
    static constexpr const char *FETCH = "Fetch", *COME = "Come", *SLEEP = "Sleep";

    Callback<void(PetController&)> EventModelLoaded;
    Callback<void(PetEmote)> OnChangeEmote;
    Callback<void()> OnDoneAction;   // called once, at the end of the command
    Callback<void()> OnStartMoving;  // called when the owner walks away from the local player's pet
    Callback<void()> OnDoneEating;   // called once, at the end of the meal

    Ref<FetchObjectController> fetchObject;
    Ref<PetPropItemBase> currentPropItem;  // the furniture that the last search has found
    Ref<PetLocomotion> locomotion;
    Shared<PetData> petData;
    Ref<ModelPetController> modelController;
    Ref<PetAIBehaviour> petAI;
    Ref<PetUIHandler> uIHandler;
    Ref<SceneObject> ownerTransform, fetchTargetTransform;
    Ref<SFSSyncPetUVTransform> syncTransform;
    Ref<WorldPlayerController> ownerPlayer;
    LayerMask checkerLayer{LAYER_DEFAULT};     // the layers in which beds and bowls are searched for
    Shared<PetActionData> selectedActionData;  // the action that the pet is carrying out
    bool isModelShowing = true, isDoingAction = false, isEating = false;

    bool isHasModel() const { return bool(modelController); }
    bool isModelLoaded() const;
    bool isShowing() const { return object().isActiveSelf() && isHasModel() && isModelShowing; }
    bool isMe() const { return petData && petData->isMe; }
    bool IsDoingIdleAction() const;  // an idle action, such as sleep, goes on until the next command
    bool isDoingActionIdleAction() const { return IsDoingIdleAction(); }
    bool isCarryingOut(std::string_view p_action) const;  // true only for the local player's pet

    // ---- The model
    virtual void Init();
    virtual void LoadModel(const Shared<PetData>& p_record);
    virtual void LoadModel(const Ref<ModelPetController>& p_model);  // uses a model that exists already
    virtual void OnModelLoaded() { EventModelLoaded(*this); }
    virtual void EquipItems();
    virtual bool AddPart(const Shared<AccessoriesVO>& p_item, bool p_overwrite = true, bool p_addToRender = true);
    virtual void RemovePart(const Shared<AccessoriesVO>& p_item, bool p_removeInRender = true);
    void SwitchLayer(int p_layer) { object().SetLayer(p_layer, SceneObject::Below::ACTIVE); }
    void ShowName(bool p_show);
    void SetName(const std::string& p_name);  // the name stays hidden until ShowName
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    void ShowModel();
    void HideModel();
    void ShowArrival() const;  // shows a puff of smoke
    void EnablePhysics(bool p_enable);
    void DisablePhysicsOnly();
    void EnablePhysicsOnly();
    virtual void CallDestroy();

    // ---- Expressions. Those of the local player's pet are sent to the other players.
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
    float GetStoppingDistance(float p_part) const;  // p_part of the distance to the toy
    void OnDisableMovements();                      // disables the movement for a second
    virtual void EnableleMovements();
    void AssignSyncTransform(const Ref<SFSSyncPetUVTransform>& p_sync) { syncTransform = p_sync; }
    void EventReceiveSyncTarget(bool p_hasTarget, Vector3 p_target);

    // ---- Commands. The owner makes a gesture first. A command is ignored while the pet is busy.
    Shared<PetActionData> GetAction(const std::string& p_name) const;  // the last one with that name
    void OnCommand(const Shared<UserData>& p_user, const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone);
    virtual void OnCommand(const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone);
    // Ends a command that another player has cancelled.
    void CancelCommand(const Shared<UserData>& p_user, const Shared<PetActionData>& p_action, const Callback<void()>& p_onDone);
    void CancelCommand();  // ends whatever the pet is doing, and wakes it up
    virtual void EndAction();
    void RemoteEndCommand();  // tells the other players that the command is over

    virtual void OnFetch(const PetActionVO& p_action);
    void TakeToy();        // another player's pet has reached the toy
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
    static Ref<WorldHandlerPet> handler();  // of the current realm; null outside of realms
    bool isBusy() const { return isDoingAction && !IsDoingIdleAction(); }
    void ChangeAIState(PetAIState p_state);
    void ChangeActionAIState(PetAIActionState p_state);
    void StartAction();
    void NotifyEmote();

    void ThrowToy();
    void TurnOwnerAside() const;
    Vector3 FindThrowingPoint(const Vector3& p_offset) const;
    virtual void OnToyPickedUp();
    void HoldToy();
    void BringToy(bool p_drops);
    void GiveUp();

    bool isInit = false;

private:
    void Announce(const PetActionData& p_action) const;
    void Abandon();
    bool FindBed();
    void EventOwnerStartsMoving();
    Routine DelayedOnCommand(Shared<PetActionData> p_action, Callback<void()> p_onDone, float p_seconds);
    void ReleaseToy();
    void EventReachProp(const Ref<SceneObject>& p_snapTo);
};

}  // namespace game
