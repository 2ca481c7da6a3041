/*
 * A tray keeps no list of its pieces: a piece belongs to it while the item's place points to it,
 * so the number is counted afresh whenever it is needed. Tap and Take send an action through
 * syncGameItem, and SyncActionDragFoodInTray handles it on every client, storing the piece or
 * having it carried off. The client of the player who acted then saves the item and the tray's
 * count for later arrivals.
 */
#include "game/minigames/restaurant/kitchen/TraySlot.h"

#include <algorithm>

#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantSyncGameItem.h"
#include "game/minigames/restaurant/kitchen/AssemblyMatSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"

namespace game::restaurant {

REGISTER(TraySlot)

void TraySlot::OnCreate() {
    KitchenObject::OnCreate();
    ReceipeController::AddStation(receipeController->trays, *this);
}

static bool IsOn(const KitchenObject& p_tray, const KitchenItem& p_item) { return p_item.place.Get() == &p_tray; }

int TraySlot::count() const {
    int count = 0;
    for (const KitchenItem& item : LiveList(receipeController->trackingObjects)) count += IsOn(*this, item);
    return count;
}

void TraySlot::Store(KitchenItem& p_item) {
    // The piece is pinned before ShowCount runs, because count() goes by the place of each item
    // and would otherwise miss it.
    p_item.PinTo(*this);
    p_item.object().SetActive(false);
    ShowCount();
}

void TraySlot::Release(KitchenItem& p_item) {
    ShowCount();
    if (auto* rice = dynamic_cast<RiceItem*>(&p_item)) rice->SetFoodState();
}

void TraySlot::ShowCount() {
    const int number = count();
    txt->text = Text(number, "/", receipeController->MaxFoodTray);
    txt->object().SetActive(number > 0);
    // With a count of 3, the children 0, 1 and 2 are visible. If there are more pieces than
    // children, all children show and only the text tells the real number.
    for (const auto& piece : ViewObj->children()) piece->SetActive(piece->index() < number);
}

void TraySlot::SaveState() const { receipeController->SaveState(Text("trayState", number), Table{{"count", count()}}); }

void TraySlot::Tap(const Vector3& p_at) {
    if (count() == 0 || receipeController->IsTooFar(REACH, object())) return;
    for (KitchenItem& item : LiveList(receipeController->trackingObjects)) {
        if (!IsOn(*this, item)) continue;
        // The return below ends the loop at the first piece found, so that one tap asks for one
        // piece and not for the whole tray.
        receipeController->syncGameItem->GetTrayItem(item.id(), count(), p_at, false);
        return receipeController->CarryAtOnce(item, true);
    }
}

bool TraySlot::CanTake(const KitchenItem& p_item) const { return p_item.trayName() == trayFoodName; }

void TraySlot::Take(KitchenItem& p_item) { receipeController->syncGameItem->GetTrayItem(p_item.id(), count(), object().position(), true); }

// ---- Actions, on every client

Ref<TraySlot> ReceipeController::FindTray(std::string_view p_ingredient) const {
    for (TraySlot& tray : LiveList(trays))
        if (tray.trayFoodName == p_ingredient) return &tray;
    return nullptr;
}

// Status 1 puts the item into the tray, and any other status takes it out. The tray is found by
// the item's ingredient, not by its place, because an item that is being put in does not lie there
// yet.
void ReceipeController::SyncActionDragFoodInTray(ItemActionDAO& p_action) {
    const Ref<KitchenItem> item = GetTrackingObject(p_action.fname);
    const Ref<TraySlot> tray = item ? FindTray(item->trayName()) : nullptr;
    if (!tray) return;
    // Noted before CarryInOrder, which may empty the local player's hand; comparing before and
    // after shows whether this action cost them the piece.
    const bool isInMyHand = getTarget == item;
    if (p_action.status == 1) {
        if (!tray->CanTake(*item) || !item->IsOfferedBy(p_action.user)) return;
        tray->Store(*item);
        if (const Ref<RiceItem> rice = item.As<RiceItem>()) rice->SetFoodState();
    } else if (!CarryInOrder(*item, p_action.user, true)) {
        if (isInMyHand && !getTarget) tray->Tap(p_action.position());  // another cook was first, and the local player gets the next piece
        return;
    }
    // Every client gets here, but only the one that acted saves, so each action is stored once.
    if (!IsMe(p_action.user)) return;
    SaveItem(*item);
    tray->SaveState();
}

}  // namespace game::restaurant
