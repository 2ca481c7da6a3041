/*
 * Handles the rolling of cooked rice, from the mat to the tray. Take and SendComplete only send
 * actions; the rice moves in SyncActionRiceOnMat and SyncActionRollingComplete, which run on every
 * client and so keep the kitchens alike. Of these clients, only the one whose player sent the
 * action saves the result. ToRecord and Restore form a pair: a field added to one needs its
 * counterpart in the other.
 */
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"

namespace game::restaurant {

REGISTER(AssemblyMatSlot)
REGISTER(RiceItem)

void AssemblyMatSlot::OnCreate() {
    WorkSlot::OnCreate();
    // This number identifies the mat in actions and in saved rice, and FindStation turns it back
    // into the mat.
    number = ReceipeController::AddStation(receipeController->assemblyMatSlot, *this);
}

bool AssemblyMatSlot::CanWork(const KitchenItem& p_item) const {
    const auto* rice = dynamic_cast<const RiceItem*>(&p_item);
    // Refusing rolled rice keeps a finished roll from being rolled again.
    return rice && rice->isCooked && !rice->isBurned && !rice->isRolled;
}

void AssemblyMatSlot::Take(KitchenItem& p_item) { receipeController->syncGameAction->RiceOnRollingMatt(p_item.id(), number); }

void AssemblyMatSlot::SendWorking(bool p_isWorking) {
    receipeController->syncGameAction->RiceRollingObject(receipeController->gameController->userName(), item->id(), p_isWorking);
}
void AssemblyMatSlot::SendProgress() { receipeController->syncGameAction->RiceRollProgress(item->id(), ActiveTime, number); }
void AssemblyMatSlot::SendComplete() {
    ForgetProgress();
    // Read before this roll is stored: with 2 portions in the tray, 2 is sent.
    const int count = receipeController->FindTray("RiceCooked")->count();
    receipeController->syncGameAction->RiceRollingComplete(item->CurrentUsername, item->id(), count);
}

void AssemblyMatSlot::ShowProgress(float p_part) {
    const Ref<RiceItem> rice = item.As<RiceItem>();
    ShowStage(rice->stages, p_part);
    rice->CameraUIHolderObj->SetActive(false);  // the mat has a display of its own
}
void AssemblyMatSlot::StartGesture(const std::string& p_worker) {
    receipeController->StartGesture(p_worker, &RestaurantGameController::SetAnimMold, posObj);
}

// ---- The rice

const char* RiceItem::listKey() const { return Rice::LIST; }

std::string RiceItem::ToRecord() const {
    auto record = NewRecord<Rice>("RiceCooked");
    const auto mat = place.As<AssemblyMatSlot>();
    record.isCooked = isCooked;
    record.isBurned = isBurned;
    record.isRolled = isRolled;
    record.isOnTray = bool(place.As<TraySlot>());
    record.isOnWorkingArea = bool(mat);
    record.assemblyMatIndex = stationNumber;
    // With a MaxTime of 4, rice rolled for 1.5 seconds on a mat saves 1.5, a finished roll saves
    // 4, and loose rice elsewhere saves 0.
    record.rollingProgress = mat ? mat->ActiveTime : isRolled ? ingredientsData->MaxTime : 0;
    return record.ToString();
}

void ReceipeController::Restore(const Rice& p_record) {
    auto& rice = RestoreItem<RiceItem>(RiceItem::TEMPLATE, p_record);
    rice.isCooked = p_record.isCooked;
    rice.isBurned = p_record.isBurned;
    rice.isRolled = p_record.isRolled;
    rice.stationNumber = p_record.assemblyMatIndex;
    if (rice.isRolled) rice.SetFoodStatus();
    rice.SetFoodState();
    const auto mat = p_record.isOnWorkingArea ? FindStation(assemblyMatSlot, p_record.assemblyMatIndex) : nullptr;
    const auto tray = p_record.isOnTray ? FindTray("RiceCooked") : nullptr;
    // The tray wins if a record names both places. If neither is found, the rice is dropped rather
    // than lost.
    if (tray) tray->Store(rice);
    else if (mat) mat->Place(rice, rice.ingredientsData->MaxTime, p_record.rollingProgress);
    else rice.Drop();
}

void ReceipeController::SyncActionRiceOnMat(GameActionDAO& p_action) {
    const auto rice = GetTrackingObject<RiceItem>(p_action.name);
    const auto mat = FindStation(assemblyMatSlot, p_action.type);
    // Things may have changed since the action was sent, so each client checks again and ignores a
    // request that no longer fits.
    if (!rice || !mat || !mat->CanTake(*rice) || !rice->IsOfferedBy(p_action.user)) return;
    mat->Place(*rice, rice->ingredientsData->MaxTime, 0);
    if (IsMe(p_action.user)) SaveItem(*rice);
}

void ReceipeController::SyncActionRollingComplete(GameActionDAO& p_action) {
    const auto rice = GetTrackingObject<RiceItem>(p_action.name);
    const auto mat = rice ? rice->place.As<AssemblyMatSlot>() : nullptr;
    // A repeated completion ends here, because the roll is by then in the tray and not on a mat.
    if (!mat) return;
    mat->Clear();
    rice->isRolled = true;
    rice->SetFoodStatus();
    rice->SetFoodState();
    const auto tray = FindTray("RiceCooked");
    tray->Store(*rice);
    if (!IsMe(p_action.user)) return;
    // Both records change, the rice's and the tray's, so both are saved.
    SaveItem(*rice);
    tray->SaveState();
}

}  // namespace game::restaurant
