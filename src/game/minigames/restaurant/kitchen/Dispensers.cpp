/*
 * Hands out crate ingredients, stacked items and poured portions. A tap only checks the player and
 * sends a message; the ReceipeController methods here make the object or start the pouring when
 * the action arrives, on the sender's client too. Crates and stacks are found again by the name
 * with which an item's id begins, boxes by the name of their ingredient. A box then passes its
 * portion on when its clip calls PourOut.
 */
#include "game/minigames/restaurant/kitchen/Dispensers.h"

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"
#include "game/minigames/restaurant/kitchen/IngredientsItem.h"
#include "game/minigames/restaurant/kitchen/MixerControl.h"
#include "game/minigames/restaurant/kitchen/OvenSlot.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"

namespace game::restaurant {

REGISTER(IngredientsSlot)
REGISTER(StackSlot)
REGISTER(IngredientsItem2)

// ---- Ingredients

void IngredientsSlot::OnCreate() {
    KitchenObject::OnCreate();
    // FindIngredientSlot searches this list, so a crate that is not in it can neither supply nor
    // restore a piece.
    ReceipeController::AddStation(receipeController->allIngredientsSlots, *this);
}

void IngredientsSlot::Tap(const Vector3& p_at) {
    if (receipeController->isFull() || receipeController->IsTooFar(REACH, object())) return;
    Ingredient record(*ingredientsData);
    // The object name goes out twice, by itself and as the beginning of the id, and SpawnItem
    // compares the two.
    receipeController->syncGameItem->SpawnItem(p_at, object().name, receipeController->GenId(object().name), &record);
}

// Takes the first station whose name matches exactly, or returns null.
template <class T> static Ref<T> FindByName(const std::vector<Ref<T>>& p_stations, std::string_view p_name) {
    for (T& station : LiveList(p_stations))
        if (station.object().name == p_name) return &station;
    return nullptr;
}

Ref<IngredientsSlot> ReceipeController::FindIngredientSlot(std::string_view p_name) const { return FindByName(allIngredientsSlots, p_name); }

void ReceipeController::SpawnItem(ItemActionDAO& p_action) {
    constexpr float ASIDE = 0.5f;  // metres from the point that was touched
    const Ref<IngredientsSlot> slot = FindIngredientSlot(p_action.fname);
    // The id must begin with the crate's name, because Restore later has nothing but the id to
    // find the crate by.
    if (!slot || GetFirstData(p_action.id) != p_action.fname) return;
    // Must come before MakeFor, which gets the changed action: a touch at x = 2 puts the piece at
    // 2.5.
    p_action.xpos += ASIDE;
    Play("cooking_selectingredient", &MakeFor(p_action, slot->ingredientsData->prefab).object());
}

void ReceipeController::Restore(const Ingredient& p_record) {
    const Ref<IngredientsSlot> slot = FindIngredientSlot(GetFirstData(p_record.id));
    if (!slot) return;
    auto& piece = RestoreItem<IngredientsItem>(slot->ingredientsData->prefab, p_record);
    piece.isAlreadyChop = p_record.isAlreadyChop;
    piece.choppingProgress = p_record.choppingProgress;
    piece.stationNumber = p_record.ChoppingBoardIndex;
    piece.SetFoodStatus();
    Play("cooking_selectingredient", &piece.object());
    const Ref<TraySlot> tray = p_record.isOnTray ? FindTray(piece.trayName()) : nullptr;
    const Ref<ChoppingBoardSlot> board = p_record.isOnChoppingBoard ? FindStation(choppingBoardSlot, p_record.ChoppingBoardIndex) : nullptr;
    // The tray goes first, then the board, which resumes at the saved progress. If the station is
    // not found or the board refuses, the piece is dropped and not lost.
    if (tray) tray->Store(piece);
    else if (board && board->CanTake(piece)) board->Place(piece, slot->ingredientsData->MaxTime, piece.choppingProgress);
    else piece.Drop();
}

// ---- Stacks

void StackSlot::OnCreate() {
    KitchenObject::OnCreate();
    ReceipeController::AddStation(receipeController->stacks, *this);
}

void StackSlot::Tap(const Vector3& p_at) {
    if (receipeController->isFull() || receipeController->IsTooFar(REACH, object())) return;
    RestaurantSyncGameItem& channel = *receipeController->syncGameItem;
    const std::string id = receipeController->GenId(object().name);
    // The object's name selects the message, and a stack with another name sends none. The id
    // begins with the same name, by which SpawnStackedItem finds the stack.
    if (object().name == "PizzaBoxes") channel.SpawnPizzaBox(id, p_at);
    if (object().name == "Bowls") channel.SpawnRamenBowl(id, p_at);
    if (object().name == "Plates") channel.SpawnSushiPlate(id, p_at);
}

void ReceipeController::SpawnStackedItem(ItemActionDAO& p_action) {
    const Ref<StackSlot> stack = FindByName(stacks, GetFirstData(p_action.id));
    if (!stack) return;
    const Ref<KitchenItem> made = &MakeFor(p_action, stack->item);
    Play(stack->sound, &made->object());
    // Only the client of the player who took the box sends the list, so it goes out once and not
    // from each client.
    if (IsMe(p_action.user) && made.As<PizzaBoxItem>()) Sync_SendListPizzabox();
}

// ---- Boxes

void IngredientsItem2::OnCreate() {
    KitchenObject::OnCreate();
    ReceipeController::AddStation(receipeController->boxes, *this);
}

const std::string& IngredientsItem2::ingredient() const { return ingredientsData->IngredientsName; }

void IngredientsItem2::Tap(const Vector3&) {
    // Nothing moves yet: the box starts in PlayAnim, when the action arrives.
    if (CanPour() && !receipeController->isFull() && !receipeController->IsTooFar(REACH, object()))
        receipeController->syncGameAction->SendAddIngredients(receipeController->gameController->userName(), ingredient());
}

bool IngredientsItem2::CanPour() const {
    if (isActive) return false;
    // The mixer knows its ingredients with a suffix, so "Flour" is asked for as "FlourBox".
    return ingredient() == "Rice" ? receipeController->ricePotSlot->isFree() : receipeController->mixer->CanPour(ingredient() + "Box");
}

void IngredientsItem2::PlayAnim(const std::string& p_userName) {
    constexpr float PAUSE = 5;  // seconds before the same player pours again, since the last portion is in use for longer
    // Asks CanPour again, since the mixer or pot may have changed after the tap. The pause binds
    // only the player who poured last: after pouring at 10 s, a second try at 14 s is ignored and
    // one at 15 s counts, while another player need not wait.
    if (!CanPour() || (p_userName == CurrentUsername && Clock::time() < pourTime + PAUSE)) return;
    // Blocks CanPour until the clip calls StopAnim, so a clip without that call would leave the
    // box blocked.
    isActive = true;
    pourTime = Clock::time();
    CurrentUsername = p_userName;
    anim->Play(ingredientsData->animName);
    receipeController->Play("cooking_selectingredient", &object());
}

void IngredientsItem2::PourOut() {
    // The mixer is told on each client where the clip runs, with the name of the player. The rice
    // pot is told only on that player's own client.
    if (ingredient() != "Rice") receipeController->mixer->AddToList(ingredient() + "Box", CurrentUsername);
    else if (receipeController->IsMe(CurrentUsername)) receipeController->ricePotSlot->AddToRicePot();
}

void ReceipeController::SyncActionAddIngredients(GameActionDAO& p_action) {
    // The action is the word "add" and the ingredient, such as "addFlour". Other actions match no
    // box.
    for (IngredientsItem2& box : LiveList(boxes))
        if (p_action.action == "add" + box.ingredient()) box.PlayAnim(p_action.user);
}

}  // namespace game::restaurant
