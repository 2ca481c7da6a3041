/*
 * Handles the chopping of an ingredient, from the board to the tray. The board sends actions for
 * placing, working and finishing, and the handlers at the end carry out the placing and finishing
 * on every client. The time worked is also kept in the piece itself, so a piece that is put on a
 * board again goes on from where it was.
 */
#include "game/minigames/restaurant/kitchen/ChoppingBoardSlot.h"

#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/IngredientsItem.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/kitchen/TraySlot.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"
#include "game/minigames/restaurant/staff/AwardController.h"

namespace game::restaurant {

REGISTER(ChoppingBoardSlot)

void ChoppingBoardSlot::OnCreate() {
    WorkSlot::OnCreate();
    number = ReceipeController::AddStation(receipeController->choppingBoardSlot, *this);
}

void ChoppingBoardSlot::OnFrame() {
    WorkSlot::OnFrame();
    // Runs each frame and so has the last word on the knife: it lies on a free board, and on an
    // occupied one it shows only while the animation plays.
    knifeObj->SetActive(!isOccupied || anim->isPlaying());
}

static constexpr const char* KNIFE_ANIM = "KnifeAnim";

void ChoppingBoardSlot::PlayChopAnim() {
    // A call during the animation is ignored, so repeated chops don't restart the clip.
    if (anim->isPlaying() || !anim->HasClip(KNIFE_ANIM)) return;
    knifeObj->SetActive(true);
    anim->Play(KNIFE_ANIM);
}

void ChoppingBoardSlot::StopChopAnim() {
    if (!anim->isPlaying()) return;
    anim->Stop();
    knifeObj->SetActive(false);
}

bool ChoppingBoardSlot::CanWork(const KitchenItem& p_item) const {
    const auto* ingredient = dynamic_cast<const IngredientsItem*>(&p_item);
    return ingredient && ingredient->isChoppable();
}

void ChoppingBoardSlot::Take(KitchenItem& p_item) { receipeController->syncGameAction->FoodOnChoppingBoard(p_item.id(), number); }

void ChoppingBoardSlot::SendWorking(bool p_isWorking) {
    receipeController->syncGameAction->ChopObject(receipeController->gameController->userName(), item->id(), p_isWorking);
}
void ChoppingBoardSlot::SendProgress() { receipeController->syncGameAction->ChoppingProgress(item->id(), ActiveTime, number); }

void ChoppingBoardSlot::SendComplete() {
    ForgetProgress();
    const std::string name = item.As<IngredientsItem>()->ingredientsData->IngredientsName;
    receipeController->syncGameAction->ChopComplete(item->id(), name, receipeController->FindTray(name)->count());
}

// The fraction isn't needed, as the piece keeps its progress in seconds.
void ChoppingBoardSlot::ShowProgress(float) {
    IngredientsItem& piece = *item.As<IngredientsItem>();
    piece.choppingProgress = ActiveTime;
    piece.SetFoodStatus();
}

void ChoppingBoardSlot::StartGesture(const std::string& p_worker) {
    receipeController->StartGesture(p_worker, &RestaurantGameController::SetAnimChop, posObj);
}

// ---- Actions, on every client

void ReceipeController::SyncActionFoodOnChopBoard(GameActionDAO& p_action) {
    const auto piece = GetTrackingObject<IngredientsItem>(p_action.name);
    const Ref<ChoppingBoardSlot> board = FindStation(choppingBoardSlot, p_action.type);
    if (!piece || !board || !board->CanTake(*piece) || !piece->IsOfferedBy(p_action.user)) return;
    // With a MaxTime of 5 and 2 seconds already chopped, the work resumes at 2 and 3 seconds
    // remain.
    board->Place(*piece, piece->ingredientsData->MaxTime, piece->choppingProgress);
    if (IsMe(p_action.user)) SaveItem(*piece);
}

void ReceipeController::SyncActionChopComplete(GameActionDAO& p_action) {
    const auto piece = GetTrackingObject<IngredientsItem>(p_action.name);
    // A piece that has already left the board yields null here, so a repeated completion is
    // neither counted nor stored twice.
    const auto board = piece ? piece->place.As<ChoppingBoardSlot>() : nullptr;
    if (!board) return;
    // Comes before the check of the tray, so the work counts even if the piece is then removed.
    gameController->CountWork(p_action.user, AwardController::CHOPPED);
    board->Clear();
    piece->isAlreadyChop = true;
    piece->SetFoodStatus();
    const auto tray = FindTray(piece->trayName());
    const bool isMe = IsMe(p_action.user);
    // With a limit of 10, a tray holding 9 takes the piece, while one holding 10 does not and the
    // piece is removed.
    if (tray->count() >= MaxFoodTray) return RemoveObject(*piece, isMe);
    tray->Store(*piece);
    if (!isMe) return;
    SaveItem(*piece);
    tray->SaveState();
}

}  // namespace game::restaurant
