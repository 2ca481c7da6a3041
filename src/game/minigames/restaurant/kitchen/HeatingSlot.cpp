#include "game/minigames/restaurant/kitchen/HeatingSlot.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"
#include "game/minigames/restaurant/orders/MenuRecords.h"
#include "game/net/SFSManager.h"

namespace game::restaurant {

REGISTER(HeatingSlot)

void Switch(const Ref<ParticleSystem>& p_effect, bool p_isOn) {
    if (!p_effect || p_effect->isPlaying() == p_isOn) return;
    if (p_isOn) {
        p_effect->object().SetActive(true);
        p_effect->Play();
    } else {
        p_effect->Stop();
    }
}

std::int64_t HeatingSlot::FindEndTime(float p_seconds) const { return SFSManager::ToServerTime(Clock::realTime() + p_seconds); }

// An end time in the past would let other clients set a station on fire at once.
void HeatingSlot::BeginCooking(HeatedItem& p_food, std::int64_t p_endTime) { StartCooking(p_food, std::max(p_endTime, FindEndTime(0))); }

void HeatingSlot::StartCooking(HeatedItem& p_food, std::int64_t p_endTime) {
    p_food.PinTo(*this);
    food = &p_food;
    p_food.station = this;
    p_food.stationNumber = number;
    SetFoodState(false, false);
    if (pos) p_food.object().SetPlace(pos->position(), pos->rotation());
    else p_food.object().SetActive(false);
    if (inPotObj) inPotObj->SetActive(true);
    isOccupied = isCooking = true;
    isFinished = false;
    MaxTime = p_food.cookingTime;
    endTime = std::min(p_endTime, FindEndTime(MaxTime));
    ActiveTime = MaxTime + secondsSinceDone();
    UIHandlerObj->SetActive(true);
    foodPicture->ShowModel(p_food.sprite, PICTURE_ANGLE);
    receipeController->Play(startSound, &object());
}

// Negative while the food cooks.
float HeatingSlot::secondsSinceDone() const { return Clock::realTime() - SFSManager::ToLocalTime(endTime); }

// Settles whether the food has burnt by what the player who takes it out has seen. Their action may arrive late, even long after it has begun to burn
// here if their connection was broken. Nobody can let food burn before its time.
void HeatingSlot::AgreeWithTaker(bool p_isBurned) {
    constexpr float LATENCY = 1;  // seconds, at the most
    if (!food || food->isBurned == p_isBurned) return;
    if (p_isBurned) {
        if (secondsSinceDone() > MaxBurnTime - LATENCY) StartBurning();
        return;
    }
    if (isBurning) ResetBurning();
    SetFoodState(true, false);
}

void HeatingSlot::MakeDish(ItemActionDAO& p_action, KitchenItem& p_source, const MenuIngredientsVO& p_dish) {
    auto& dish = dynamic_cast<DishItem&>(receipeController->CreateItem(p_dish.prefab, p_action.id, pos->position(), p_action.user));
    dish.SetDish(p_dish);
    BeginCooking(dish, p_action.servertime);
    const bool isMe = receipeController->IsMe(p_action.user);
    receipeController->RemoveObject(p_source, isMe);
    if (!isMe) return;
    receipeController->SaveItem(dish);
    SaveState();
}

void HeatingSlot::TakeOut() {
    if (food) food->station = nullptr;
    food = nullptr;
    isOccupied = isCooking = isFinished = false;
    if (inPotObj) inPotObj->SetActive(false);
    if (inPotObj || !isBurning) StopLightSmoke();
    UIHandlerObj->SetActive(isBurning);
}

void HeatingSlot::Release(KitchenItem& p_item) {
    if (food.Get() == &p_item) TakeOut();
}

void HeatingSlot::StartBurning() {
    // The fire's timers run from the end time. If food catches fire while it still cooks, the end time is moved into the past.
    const std::int64_t latestEnd = FindEndTime(-MaxBurnTime);
    if (endTime == 0 || endTime > latestEnd) endTime = latestEnd;
    isBurning = true;
    isCooking = isFinished = isBurnNext = false;
    SetFoodState(true, true);
    Switch(SmokeBurning, true);
    Switch(SmokeFire, true);
    EndCookingSound();
    burningAudio = receipeController->Play(burningSound, &object());
    UIHandlerObj->SetActive(true);
    foodPicture->ShowModel({});
    ShowState(red, 1, "FIRE!");
}

void HeatingSlot::SyncBurningOff() {
    if (!isBurning) return;
    ResetBurning();
    if (inPotObj) return ShowBurnt();
    UIHandlerObj->SetActive(false);
    const Ref<HeatedItem> burnt = food;
    if (!burnt) return;
    burnt->Drop();
    burnt->station = this;  // until somebody takes it out
}

void HeatingSlot::ResetBurning() {
    isBurning = false;
    endTime = 0;
    Switch(SmokeBurning, false);
    Switch(SmokeFire, false);
    if (!inPotObj) StopLightSmoke();
    if (burningAudio) burningAudio->Stop(0.3f);
    Audio::StopAll(receipeController->gameController->Sound("cooking_firealarm"), 0.2f);  // any other fire starts the alarm again
}

// The burnt food blocks the pot until somebody takes it out.
void HeatingSlot::ShowBurnt() {
    UIHandlerObj->SetActive(isOccupied);
    if (!isOccupied) return;
    foodPicture->ShowModel(food->sprite, PICTURE_ANGLE);
    ShowState(red, 1, "BURNT");
}

// A pot goes on boiling until its food is taken out.
void HeatingSlot::EndCookingSound() {
    if (!inPotObj && cookingAudio) cookingAudio->Stop(0.5f);
}

void HeatingSlot::StopLightSmoke() {
    Switch(SmokeLight, false);
    for (const Ref<Sound>& sound : {cookingAudio, steamAudio})
        if (sound) sound->Stop(1);
    cookingAudio = steamAudio = nullptr;
}

// ---- The state for later arrivals

void HeatingSlot::SaveState() const {
    const StateNames names = stateNames();
    if (!isOccupied && !isBurning) receipeController->SaveState(names.variable, {});
    else receipeController->SaveState(names.variable, Table{{names.itemId, food ? food->id() : ""}, {"complete", endTime}});
}

void HeatingSlot::LoadState(const Table& p_variables) {
    const StateNames names = stateNames();
    if (!isFree() || !p_variables.Has(names.variable)) return;
    const Table state = p_variables.Get<Table>(names.variable);
    const auto storedEnd = state.Get<std::int64_t>("complete");
    const std::string id = state.Get<std::string>(names.itemId);
    if (id.empty()) {
        endTime = storedEnd;
        return StartBurning();
    }
    const auto item = receipeController->GetTrackingObject<HeatedItem>(id);
    if (!item || item->isHeld()) return;
    StartCooking(*item, storedEnd);
    if (storedEnd > 0) return;
    isCooking = false;  // the burnt food lies in it
    SetFoodState(true, true);
    ShowBurnt();
}

// ---- Each frame. The state follows from the time at which the food was done, so a late arrival catches up within three frames, as does a device
// that has slept.

void HeatingSlot::OnFrame() {
    if (isBurning) Burn();
    if (isFinished) WaitForCook();
    if (isCooking) Cook();
}

void HeatingSlot::Burn() {
    if (!Audio::IsPlaying(receipeController->gameController->Sound("cooking_firealarm"))) receipeController->Play("cooking_firealarm", &object());
    NextBurnInitTime = secondsSinceDone() - MaxBurnTime;
    if (isBurnNext || NextBurnInitTime <= MaxNextBurnTime) return;
    isBurnNext = true;
    OnSpread();
}

void HeatingSlot::WaitForCook() {
    ShowState(orange, 1, "READY!");
    BurnInitTime = secondsSinceDone();
    if (BurnInitTime > MaxBurnTime) StartBurning();
}

void HeatingSlot::Cook() {
    Switch(SmokeLight, true);
    if (!cookingAudio) cookingAudio = receipeController->Play(cookingSound, &object());
    if (!steamAudio && !steamSound.empty()) steamAudio = receipeController->Play(steamSound, &object());
    ActiveTime = MaxTime + secondsSinceDone();
    const float part = std::min(1.0f, ActiveTime / MaxTime);
    ShowState(green, part);
    if (food) food->ShowHeat(part);
    if (ActiveTime <= MaxTime) return;
    isCooking = false;
    isFinished = true;
    BurnInitTime = ActiveTime - MaxTime;
    EndCookingSound();
    SetFoodState(true, false);
    if (BurnInitTime < 1) receipeController->Play(doneSound, bell);
}

void HeatingSlot::SetFoodState(bool p_isCooked, bool p_isBurned) {
    if (!food) return;
    food->isCooked = p_isCooked;
    food->isBurned = p_isBurned;
    food->ShowState();
    if (inPotObj) inPotObj->Get<SurfaceRenderer>()->OwnMaterial().color = p_isBurned ? food->burntColor : Color();
}

void HeatingSlot::ShowState(const Color& p_color, float p_fill, const char* p_text) {
    fillBar->color = p_color;
    fillBar->fill = p_fill;
    lblState->text = p_text;
    lblState->object().parent()->SetActive(*p_text != 0);
}

// Called on every client. Only the client of the player who holds the extinguisher reports that the fire is out, and again after a second if it still
// burns.
void HeatingSlot::OnParticleHit(SceneObject& p_source) {
    const Ref<FireExtinguisher> extinguisher = p_source.GetInParents<FireExtinguisher>();
    if (!isBurning || !extinguisher || !receipeController->IsMe(extinguisher->carrier()) || Clock::time() < lastReport + 1) return;
    lastReport = Clock::time();
    SendBurningOff();
}

}  // namespace game::restaurant
