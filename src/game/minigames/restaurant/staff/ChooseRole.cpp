/*
 * Leads a player from the entrance to a role. A guest is admitted at once, while staff go on to a
 * second panel that holds the shown position in rolePositionName until it is confirmed. Going
 * back, or finding the position taken, returns to the first panel. Both panels borrow the camera
 * for a preview and give it back with ShowFrom(nullptr) on leaving.
 */
#include "game/minigames/restaurant/staff/ChooseRole.h"

#include "engine/audio/Audio.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantCamera.h"
#include "game/minigames/restaurant/RestaurantViewControl.h"
#include "game/minigames/restaurant/staff/ProfessionController.h"
#include "game/ui/StatusBanner.h"

namespace game::restaurant {

REGISTER(ChooseRole)
REGISTER(ChooseStaffRole)

static void Play(const Ref<RestaurantGameController>& p_game, std::string_view p_sound) { Audio::Play(p_game->Sound(p_sound)); }

// ---- Guest or staff

void ChooseRole::OnEnable() {
    // With all positions filled there is nothing to ask, so the player becomes a guest without the
    // sounds of a deliberate choice.
    if (gameController->professionController->isFull()) return BecomeGuest();
    gameController->cameraController->ShowFrom(roomView);
    Play(gameController, "ui_dialogueappear");
}

void ChooseRole::OnFrame() {
    // Set anew in each frame, because staff can join or leave while the player is still deciding.
    guestHint->text = gameController->professionController->Staff.empty() ? "Nobody works here yet, so there will be no meals."
                                                                          : "Take a seat, order and enjoy your meal.";
}

void ChooseRole::OnSelectCustomer() {
    BecomeGuest();
    Play(gameController, "ui_select");
    Audio::Play(gameController->kind().entranceSound);
    Audio::PlayAmbience("dari_ambience_pizzadining");
}

// Shared by the guest button and the case of a full staff, so anything that belongs to the click
// alone stays in OnSelectCustomer.
void ChooseRole::BecomeGuest() {
    Close(false);
    gameController->cameraController->ShowFrom(nullptr);
    gameController->cameraController->LookAcross();
    viewControl->HideWaitingPanel();
    gameController->ChooseRoleCustomer();
}

// Claims nothing yet: the position is registered only in TakePosition.
void ChooseRole::OnSelectStaff() {
    viewControl->ShowStaffRolePanel();
    viewControl->HideWaitingPanel();
    Play(gameController, "ui_select");
    Audio::PlayAmbience("dari_ambience_pizzakitchen");
}

// ---- The position

void ChooseStaffRole::SetDefault() {
    const ProfessionController& professions = *gameController->professionController;
    const bool isWaiterWanted = professions.HasPlaceFor(ProfessionController::WAITER);
    // Switching makes sense only while both positions have room. If just the waiter is wanted, the
    // arrows are hidden and the waiter is shown; if the waiter's place is filled, the panel starts
    // with the cook.
    const bool isChoice = isWaiterWanted && professions.HasPlaceFor(gameController->kind().cook);
    NextObj->SetActive(isChoice);
    PrevObj->SetActive(isChoice);
    ShowPosition(isWaiterWanted ? ProfessionController::WAITER : gameController->kind().cook);
    Play(gameController, "ui_dialogueappear");
}

void ChooseStaffRole::ShowPosition(std::string_view p_position) {
    const ProfessionController& professions = *gameController->professionController;
    const bool isWaiter = p_position == ProfessionController::WAITER;
    // Rotation and the confirmation both read this name, so it has to change together with the
    // texts and the camera view.
    rolePositionName = p_position;
    label->text = rolePositionName;
    hint->text = isWaiter ? "Greet guests who raise a hand, take their orders to the kitchen and bring them their food."
                          : "Cook what guests have ordered. Take food off the heat before it burns!";
    gameController->cameraController->ShowFrom(isWaiter ? professions.cameraStaffDinningViewPos : professions.cameraStaffKitchenViewPos);
}

void ChooseStaffRole::Rotation() {
    // There are just two positions, so turning in either direction leads to the same one.
    const bool isWaiter = rolePositionName == ProfessionController::WAITER;
    ShowPosition(isWaiter ? gameController->kind().cook : ProfessionController::WAITER);
    Play(gameController, "ui_toggle");
}

void ChooseStaffRole::OnSelectStaffRole() {
    const ProfessionController& professions = *gameController->professionController;
    // Asked again here because another player may have taken the place since the panel opened. In
    // that case nothing is registered and the player returns to the choice of role.
    const bool isFree = professions.HasPlaceFor(rolePositionName);
    if (isFree) TakePosition();
    else StatusBanner::ShowNews("Somebody was faster: that job is taken.");
    Leave(isFree);
    Audio::Play(gameController->kind().entranceSound);
}

void ChooseStaffRole::TakePosition() {
    ProfessionController& professions = *gameController->professionController;
    const bool isWaiter = rolePositionName == ProfessionController::WAITER;
    gameController->PlaceMainPlayer(isWaiter ? ProfessionController::WAITER_AREA : ProfessionController::KITCHEN_AREA);
    if (isWaiter) gameController->cameraController->LookAcross();
    // The position is entered with the professions before the game controller is told of the role.
    professions.SetStaffRolePosition(gameController->userName(), rolePositionName);
    gameController->ChooseRoleStaff(rolePositionName);
    gameController->restrictionObj->SetActive(false);
}

void ChooseStaffRole::OnSelectBack() { Leave(false); }

void ChooseStaffRole::Leave(bool p_isChosen) {
    gameController->cameraController->ShowFrom(nullptr);
    Play(gameController, "ui_select");
    Close(false);
    // The first panel comes back only after this one has closed and released the camera, since it
    // may set a view of its own.
    if (!p_isChosen) viewControl->ShowRolePanel();
}

}  // namespace game::restaurant
