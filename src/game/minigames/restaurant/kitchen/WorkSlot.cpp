/*
 * Runs the work on an item from the touch of a finger to the finished state. A tap leads through
 * BeginWork to SendWorking, and the resulting action reaches SetWorking, which starts or stops the
 * work. While it lasts, OnFrame calls Work, which advances the local clock and lets the worker's
 * client send progress and completion. SyncActionWorkProgress brings the other clients up to the
 * worker's time. An item must be placed before any work can start.
 */
#include "game/minigames/restaurant/kitchen/WorkSlot.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "game/core/DbLog.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"

namespace game::restaurant {

REGISTER(WorkSlot)

void ShowStage(const std::vector<Ref<SceneObject>>& p_stages, float p_part) {
    const float count = static_cast<float>(p_stages.size());
    for (std::size_t i = 0; i < p_stages.size(); ++i) {
        const float index = static_cast<float>(i);
        // Each stage covers an equal share of the progress, counted from the back. With 4 stages
        // and a part of 0.3, stage 2 shows, since it covers what is above 0.25 and up to 0.5. At 0
        // no lower bound is passed, so the last stage is let in by its index; above 1 the next
        // line keeps stage 0 visible.
        const bool isReached = p_part <= 1 - index / count && (p_part > 1 - (index + 1) / count || i + 1 == p_stages.size());
        p_stages[i]->SetActive(isReached || (i == 0 && p_part >= 1));
    }
}

void WorkSlot::OnCreate() {
    KitchenObject::OnCreate();
    receipeController->workSlots.push_back(this);
}

void WorkSlot::Place(KitchenItem& p_item, float p_seconds, float p_secondsDone) {
    item = &p_item;
    p_item.stationNumber = number;
    isOccupied = true;
    isWorking = isCompleted = false;
    // Set before SetProgress, which divides by it; p_seconds must therefore be above zero.
    MaxTime = p_seconds;
    p_item.PinTo(*this);
    UIHandlerObj->SetActive(true);
    SetProgress(std::clamp(p_secondsDone, 0.0f, p_seconds));
}

void WorkSlot::SetProgress(float p_secondsDone) {
    ActiveTime = p_secondsDone;
    // ActiveTime may run a little past MaxTime in the last frame, so the part is capped: 5.02 of 5
    // seconds gives 1.
    const float part = std::min(1.0f, ActiveTime / MaxTime);
    fillbar->fill = part;
    ShowProgress(part);
}

void WorkSlot::SetWorking(const std::string& p_worker, bool p_isWorking) {
    // Repeated messages change nothing, and during the work only the current worker can end it.
    // Once it rests, any player may start it and becomes the new worker.
    if (!isOccupied || isWorking == p_isWorking || (isWorking && p_worker != item->CurrentUsername)) return;
    isWorking = p_isWorking;
    isCompleted = false;
    item->CurrentUsername = p_worker;
    if (receipeController->IsMe(p_worker)) receipeController->gameController->activeDrag(isWorking, false);
    if (workAudio) workAudio->Stop(0.1f);
    if (isWorking) StartGesture(p_worker);
    else receipeController->StopGesture(p_worker);
}

void WorkSlot::SaveProgress() const {
    const StateNames names = stateNames();
    receipeController->SaveState(names.variable, Table{{names.itemId, item->id()}, {"progress", ActiveTime}});
}

void WorkSlot::LogState(const Table& p_variables) const {
    const StateNames names = stateNames();
    if (!p_variables.Has(names.variable)) return;
    const auto state = p_variables.Get<Table>(names.variable);
    if (receipeController->GetTrackingObject(state.Get<std::string>(names.itemId))) DbLog::Log(ToJson(state));
}

void WorkSlot::ForgetProgress() const { receipeController->SaveState(stateNames().variable, {}); }

void WorkSlot::Clear() {
    // This must come before the item and isOccupied are reset: SetWorking needs both, and would
    // return early, leaving the gesture and the sound running.
    if (item) SetWorking(item->CurrentUsername, false);
    item = nullptr;
    isOccupied = false;
    UIHandlerObj->SetActive(false);
}

void WorkSlot::Release(KitchenItem& p_item) {
    // An item that has already been replaced here must not clear the slot of its successor.
    if (item.Get() == &p_item) Clear();
}

void WorkSlot::Tap(const Vector3&) {
    isFingerOn = !isWorking;
    if (isFingerOn && isOccupied) BeginWork();
}

void WorkSlot::BeginWork() {
    RestaurantGameController& game = *receipeController->gameController;
    // Set before the checks, so that a refused attempt is not repeated in each frame; lifting the
    // finger resets it.
    isAsked = true;
    if (game.CheckIfHoldingItem(game.userName()) || receipeController->IsTooFar(reach, object())) return;
    SendWorking(true);
}

void WorkSlot::OnFrame() {
    if (isFingerOn && !receipeController->gameController->inputController->isHasMainTouch()) {
        isFingerOn = isAsked = false;
        // Only the worker's own client reports that the finger was lifted. The others wait for the
        // action.
        if (isWorking && receipeController->IsMe(item->CurrentUsername)) SendWorking(false);
    }
    const bool isFoodHere = isOccupied && receipeController->IsMe(item->CurrentUsername);
    if (isFingerOn && !isAsked && isFoodHere) BeginWork();  // the finger was there before the food
    if (isWorking) Work();
}

void WorkSlot::Work() {
    constexpr float PATIENCE = 2;  // seconds until the host reports the end of the work if the worker has not done so
    const std::string worker = item->CurrentUsername;
    // A player who has left can send no stop, so each client ends the work for itself. The
    // progress stays, and somebody else can go on from there.
    if (!receipeController->gameController->GetPlayer(worker)) return SetWorking(worker, false);  // the worker has left
    if (!Audio::IsPlaying(receipeController->gameController->Sound(workSound))) workAudio = receipeController->Play(workSound, &object());
    initLimit += Clock::delta();
    // Once completed, the clock stands still and the slot waits for the worker's report to take
    // effect. If that takes more than PATIENCE seconds, the host reports in the worker's place.
    if (isCompleted) {
        if (initLimit > PATIENCE && receipeController->gatewayHandler->isHost()) SendComplete();
        return;
    }
    SetProgress(ActiveTime + Clock::delta());
    isCompleted = ActiveTime > MaxTime;
    const bool isMe = receipeController->IsMe(worker);
    if (isCompleted) {
        // From here on initLimit measures the time since the end, so what is left from the last
        // progress report must go.
        initLimit = 0;
        if (isMe || isEndForAll()) receipeController->Play("cooking_metercomplete", &object());
        if (isMe) SendComplete();
    } else if (isMe && initLimit >= maxLimit) {
        initLimit = 0;
        SendProgress();
    }
}

// ---- Actions

void ReceipeController::SyncActionWorking(GameActionDAO& p_action) {
    const auto item = GetTrackingObject(p_action.name);
    if (const auto slot = item ? item->place.As<WorkSlot>() : nullptr) slot->SetWorking(p_action.user, p_action.type != 0);
}

void ReceipeController::SyncActionWorkProgress(GameActionDAO& p_action) {
    const auto item = GetTrackingObject(p_action.name);
    const auto slot = item ? item->place.As<WorkSlot>() : nullptr;
    if (!slot) return;
    // If the work rests here, this starts it with the sender as the worker. If somebody else is at
    // work, SetWorking ignores the call, and the next line drops the report.
    slot->SetWorking(p_action.user, true);  // they had begun before the local player came
    if (p_action.user != item->CurrentUsername) return;
    // Progress never runs backwards: with 2.4 seconds on the local clock, a late report of 2.1
    // changes nothing, while one of 2.7 moves the bar ahead. The worker's own client skips this
    // and stores its time instead.
    if (!IsMe(p_action.user)) return slot->SetProgress(std::max(slot->ActiveTime, p_action.progress));
    SaveItem(*item);
    slot->SaveProgress();
}

}  // namespace game::restaurant
