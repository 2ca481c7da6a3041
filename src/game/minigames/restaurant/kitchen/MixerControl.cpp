/*
 * Runs a mixer that collects ingredients from the players, works for a set time and puts its
 * product on a numbered place. AddToList sends the flags, SyncActionMixer merges them and starts
 * the timer once enough are in, and OnFrame opens the door at the end. After StopMixerAnim one
 * client reports the product, and SyncActionMixerComplete creates it. isActivated lasts from the
 * start of mixing until the product is served or given up, isProgressing only while the timer
 * runs, and isServed marks that this portion has arrived.
 */
#include "game/minigames/restaurant/kitchen/MixerControl.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/DoughSlot.h"
#include "game/minigames/restaurant/kitchen/PotSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"
#include "game/net/SFSManager.h"

namespace game::restaurant {

REGISTER(MixerControl)
REGISTER(MixerMachineControl)
REGISTER(DoughMixerControl)

static constexpr const char* STATE = "mixerState";
// Must keep the order of INGREDIENTS, since positions in both are used as indices into
// ingredientsOn.
static constexpr std::array BOXES{"box1", "box2", "box3"};  // the keys of the ingredients in that variable

void MixerControl::OnCreate() {
    KitchenObject::OnCreate();
    receipeController->mixer = this;
    MaxTime = ingredientsData->MaxTime;
}

static int IndexOf(const std::string& p_ingredient) {
    const auto& names = MixerControl::INGREDIENTS;
    // An unknown name yields the number of names, one past the last index, so the result must be
    // tested before it is used.
    return static_cast<int>(std::ranges::find(names, p_ingredient) - names.begin());
}

bool MixerControl::CanPour(const std::string& p_ingredient) const {
    const int index = IndexOf(p_ingredient);
    // The index is tested before the flag is read. Nothing can be poured if the product would have
    // no place; the noodle machine never refuses for that reason, as its AreaCode is at least 1.
    return index < 3 && !isActivated && !ingredientsOn[index] && AreaCode() > 0;
}

void MixerControl::AddToList(const std::string& p_ingredient, const std::string& p_userName) {
    if (!CanPour(p_ingredient) || !receipeController->IsMe(p_userName)) return;
    // Only the client of the player who pours sends, and it sends the whole set: with the first
    // ingredient in and the third poured, 1, 0, 1. Its own flags change only when the action is
    // handled.
    Flags flags = ingredientsOn;
    flags[IndexOf(p_ingredient)] = true;
    receipeController->syncGameAction->Mixer(flags[0], flags[1], flags[2]);
}

void MixerControl::SetIngredients(const Flags& p_ingredients) {
    for (std::size_t i = 0; i < p_ingredients.size(); ++i) {
        // Flags are merged and never cleared here, so two pours sent at the same time both count:
        // 1, 0, 0 and 0, 1, 0 give 1, 1, 0.
        ingredientsOn[i] = ingredientsOn[i] || p_ingredients[i];
        contents[i]->SetActive(ingredientsOn[i]);
    }
    IndicatorObj->SetActive(true);
}

// The player who pours last reports the product.
void MixerControl::Pour(const Flags& p_ingredients, const std::string& p_userName) {
    CurrentUsername = p_userName;
    SetIngredients(p_ingredients);
}

void MixerControl::StartMixing(float p_secondsLeft) {
    isActivated = isProgressing = true;
    isServed = false;
    // A time that is already over is allowed and opens the door on the next frame. The cap keeps
    // ActiveTime from starting below 0.
    endTime = Clock::realTime() + std::min(p_secondsLeft, MaxTime);
    progressBar->SetActive(true);
    anim->Play("Mixing");
    mixAudio = Audio::Play("piz_cooking_mixdough", &object());
}

void MixerControl::OnFrame() {
    if (!isProgressing) return;
    // Counts up from the end time, so late arrivals join midway: with a MaxTime of 10 and 4
    // seconds left this gives 6, and the bar is filled to 0.6.
    ActiveTime = MaxTime + Clock::realTime() - endTime;
    fillbar->fill = std::min(1.0f, ActiveTime / MaxTime);
    if (ActiveTime > MaxTime) SetMixerDoorOpen();
}

void MixerControl::SetMixerDoorOpen() {
    // isActivated stays true, so that nothing can be poured until the product is out.
    isProgressing = false;
    IndicatorObj->SetActive(false);
    anim->Play("DoorOpen");
    if (mixAudio) mixAudio->Stop(0.2f);
    Audio::Play("piz_cooking_mixdoughfinished", bell);
    receipeController->Play("cooking_metercomplete", bell);
}

// On a slow line the product may already be out, which ends the mixing before this clip does.
void MixerControl::ShowFinishDough() { productObj->SetActive(isActivated); }

void MixerControl::StopMixerAnim() {
    constexpr float PATIENCE = 2;  // seconds until the host reports the product if the player who should has not done so
    if (!isActivated) return;
    // SetIngredients can only add flags, so they are cleared first, and the call then hides the
    // contents. It also switches the indicator on, which therefore has to go off afterwards.
    ingredientsOn = {};
    SetIngredients({});
    IndicatorObj->SetActive(false);
    progressBar->SetActive(false);
    productObj->SetActive(false);
    if (isServed || isReporting()) SetFinishDoughToWorkArea();
    else CallLater(PATIENCE, Call<&MixerControl::SetFinishDoughToWorkArea>(this));
}

void MixerControl::SetFinishDoughToWorkArea() {
    // The delayed call may also come while the next portion is being mixed, which isProgressing
    // shows.
    if (!isActivated || isProgressing) return;  // it has been served meanwhile
    // Cleared before the report, so that a second call for the same portion returns above and does
    // not report it again.
    isActivated = false;
    if (isServed || !(isReporting() || receipeController->gatewayHandler->isHost())) return;
    const int slot = AreaCode();
    if (slot == 0) return receipeController->SaveState(STATE, {});  // there is no free place, so the product is lost
    receipeController->syncGameItem->MixerComplete(receipeController->GenId(product), product, slot, PlaceOf(slot));
}

// Whether the local player reports the product. The host does so if the player who should has left. A player who has just come does not know who
// should.
bool MixerControl::isReporting() const {
    const GameGatewayHandler& gateway = *receipeController->gatewayHandler;
    return receipeController->IsMe(CurrentUsername) || (gateway.isHost() && !CurrentUsername.empty() && !gateway.FindPlayer(CurrentUsername));
}

void MixerControl::SaveState(std::int64_t p_endTime) const {
    // 0 while ingredients are still being collected, otherwise the end of the mixing in server
    // time, which each client converts to its own clock.
    Table state{{"complete", p_endTime}};
    for (std::size_t i = 0; i < BOXES.size(); ++i) state[BOXES[i]] = ingredientsOn[i];
    receipeController->SaveState(STATE, state);
}

void MixerControl::LoadState(const Table& p_variables) {
    if (!p_variables.Has(STATE)) return DbLog::Log("mixer state does not exists in room variables");
    DbLog::Log("Room has mixer state");
    DbLog::Log("Sync_LoadMixerState");
    const Table state = p_variables.Get<Table>(STATE);
    Flags flags;
    for (std::size_t i = 0; i < BOXES.size(); ++i) flags[i] = state.Get<bool>(BOXES[i]);
    SetIngredients(flags);
    const auto endTime = state.Get<std::int64_t>("complete");
    DbLog::Log(Text("Sync_LoadMixerState - endTime:", endTime));
    if (endTime > 0) StartMixing(SFSManager::ToLocalTime(endTime) - Clock::realTime());
}

// ---- Where the products go

bool MixerControl::isFree(const Vector3& p_place) const {
    constexpr float WIDTH = 0.3f;
    // Only active products of this mixer's kind block a place; other food that lies there does
    // not.
    for (const KitchenItem& item : LiveList(receipeController->trackingObjects))
        if (ReceipeController::GetFirstData(item.id()) == product && item.object().isActive() && Distance(item.object().position(), p_place) < WIDTH)
            return false;
    return true;
}

int MixerMachineControl::AreaCode() const {
    const auto found = std::ranges::find_if(noodleSlot, [this](const Ref<SceneObject>& p_place) { return isFree(p_place->position()); });
    // Places count from 1, so a find at index 2 gives 3. If all are full, the first is used again,
    // and the result is never 0.
    return found == noodleSlot.end() ? 1 : static_cast<int>(found - noodleSlot.begin()) + 1;
}
// The number must be at least 1, as AreaCode returns it here.
Vector3 MixerMachineControl::PlaceOf(int p_number) const { return noodleSlot[p_number - 1]->position(); }

int DoughMixerControl::AreaCode() const {
    // Both tests are needed: a dough can lie at a slot that is not marked as occupied.
    for (const Ref<DoughSlot>& slot : receipeController->doughSlot)
        if (!slot->isOccupied && isFree(slot->object().position())) return slot->number;
    return 0;
}
// Relies on the slots being stored in the order of their numbers, slot 3 at index 2. The 0 of
// AreaCode must be ruled out before.
Vector3 DoughMixerControl::PlaceOf(int p_number) const { return receipeController->doughSlot[p_number - 1]->object().position(); }

// ---- Actions

void ReceipeController::SyncActionMixer(GameActionDAO& p_action) {
    // The name holds the three flags, as in 1_0_1. A pour that arrives during the mixing is
    // ignored.
    const auto flags = Split(p_action.name, "_");
    if (!mixer || flags.size() != 3 || mixer->isActivated) return;
    mixer->Pour({flags[0] == "1", flags[1] == "1", flags[2] == "1"}, p_action.user);
    // Counts the merged flags, not those of the action, which may lack what another player poured
    // at the same time.
    const bool isComplete = std::ranges::count(mixer->ingredientsOn, true) >= mixer->totalIngredients;
    if (isComplete) mixer->StartMixing(mixer->MaxTime);
    if (!mixer->isReporting()) return;
    // The timer already runs on this client; the action passes on the end time, which its sender
    // then saves for later arrivals.
    if (isComplete) syncGameAction->MixerReady(SFSManager::ToServerTime(Clock::realTime() + mixer->MaxTime));
    else mixer->SaveState(0);
}

void ReceipeController::SyncActionMixerReady(GameActionDAO& p_action) {
    if (!mixer) return;
    const auto endTime = FromText<std::int64_t>(p_action.name);
    DbLog::Log(Text(doughSlot.empty() ? "mixerMachineControl" : "mixerControl", ".CurrentEndTimer:", SFSManager::ToLocalTime(endTime)));
    DbLog::Log(Text("serverTime:", endTime));
    if (IsMe(p_action.user)) mixer->SaveState(endTime);
}

void ReceipeController::SyncActionMixerComplete(ItemActionDAO& p_action) {
    if (!mixer || GetFirstData(p_action.id) != mixer->product) return;
    const auto slot = FindStation(doughSlot, p_action.status);
    // isServed is part of the test because the noodle machine, when full, puts a new portion where
    // an earlier one lies. That one must not be taken for the new portion.
    const bool isThere = (slot && slot->isOccupied) || (mixer->isServed && !mixer->isFree(p_action.position()));
    if (isThere) return;  // the host has reported this portion in place of a player whose report came late
    // Set before StopMixerAnim, which then finishes at once and reports nothing. The door has to
    // open first if the timer still runs, because SetFinishDoughToWorkArea does nothing while
    // isProgressing is true.
    mixer->isServed = true;
    if (mixer->isProgressing) mixer->SetMixerDoorOpen();  // it began late here, after a broken connection
    mixer->StopMixerAnim();
    KitchenItem& item = CreateItem(mixer->productTemplate, p_action.id, p_action.position(), p_action.user);
    const auto dough = Ref<KitchenItem>(&item).As<DoughItem>();
    // Dough is fixed to its slot; noodles, or dough without a matching slot, just fall at the
    // reported position.
    if (dough && slot) slot->Place(*dough, dough->ingredientsData->MaxTime, 0);
    else item.Drop();
    // One client writes for all. The product gets a record of its own, after which the state of
    // the mixer is emptied.
    if (!IsMe(p_action.user)) return;
    SaveItem(item);
    SaveState(STATE, {});
}

}  // namespace game::restaurant
