/*
 * Moves a fire extinguisher between its stand and a player's hands, and points its spray at fires.
 * GetFireExtinguisher has to come first, because it sets the game controller that spraying and
 * aiming use. While the particles play, OnConstraint aims them anew, until StopFireExt or
 * ReturntoOrigPos ends the spray. If it is destroyed in somebody's hands, a new one takes its
 * place on the stand and in the controller's list.
 */
#include "game/minigames/restaurant/kitchen/FireExtinguisher.h"

#include <algorithm>

#include "engine/object/Clock.h"
#include "engine/object/Register.h"
#include "engine/physics/Collider.h"
#include "game/minigames/restaurant/RestaurantGameController.h"
#include "game/minigames/restaurant/kitchen/HeatingSlot.h"
#include "game/minigames/restaurant/kitchen/ReceipeController.h"

namespace game::restaurant {

REGISTER(FireExtinguisher)

void FireExtinguisher::OnCreate() {
    // Must be noted before anybody takes it, since the parent is then the player.
    stand = object().parent();
    origPos = object().position();
    origRot = object().rotation();
}

// A player who has held it for a minute while a fire burned just as long is not on the way to that fire.
bool FireExtinguisher::isFree() const {
    constexpr float LONG = 60;  // seconds
    // Also guards the lines below: the game controller is set whenever there is a holder, but may
    // be null without one.
    if (holder.empty()) return true;
    const auto isLeftToBurn = [](const Ref<HeatingSlot>& p_station) { return p_station->isBurning && p_station->NextBurnInitTime > LONG; };
    const auto stations = gameController->receipeController->object().GetAllInChildren<HeatingSlot>();
    // Both must hold. Taken at 100 s, it is free at 161 s if some station has burned for more than
    // 60 s; without such a fire its holder keeps it.
    return Clock::time() > holdTime + LONG && std::ranges::any_of(stations, isLeftToBurn);
}

void FireExtinguisher::GetFireExtinguisher(const std::string& p_userName, RestaurantGameController& p_gameController) {
    const auto player = p_gameController.GetPlayer(p_userName);
    // If the player is not found, nothing has changed yet and it stays where it is.
    if (!player) return;
    gameController = &p_gameController;
    holder = p_userName;
    holdTime = Clock::time();
    // It must not collide while it is carried. ReturntoOrigPos turns the collider on again.
    object().Get<Collider>()->enabled = false;
    object().SetParent(&player->object());
    object().SetLocalPlace({0.1f, 1, 0.3f}, Quaternion::FromEuler({0, -90, 0}), Vector3::ONE);
    p_gameController.SetHoldFireExtinugisher(object(), p_userName);
}

void FireExtinguisher::ReturntoOrigPos() {
    StopFireExt();
    holder.clear();
    object().Get<Collider>()->enabled = true;
    object().SetParent(stand);
    object().SetPlace(origPos, origRot);
}

void FireExtinguisher::FireFighter() {
    // A repeated call would start a second sound and lose the first one, which StopFireExt could
    // then no longer stop.
    if (particle->isPlaying()) return;
    particle->Play();
    sprayAudio = Audio::Play(gameController->Sound("cooking_fireextinguisher"), &object());
}

// Runs after the animation, which moves the hand that holds the extinguisher.
void FireExtinguisher::OnConstraint() {
    if (particle->isPlaying()) Aim();
}

void FireExtinguisher::Aim() {
    constexpr float RANGE = 4;
    const auto player = gameController->GetPlayer(holder);
    if (!player) return;
    Vector3 direction = player->object().forward();
    const Vector3 nozzle = player->object().position() + direction * 0.35f + Vector3::UP * 1.2f;  // higher than the worktops
    // Starts at the range, so fires further away are passed over. With fires at 3 and 2 metres it
    // goes from 4 to 3 to 2, and the last one sets the direction. Without a fire the spray keeps
    // the player's own direction.
    float nearest = RANGE;
    for (const Ref<HeatingSlot>& station : gameController->receipeController->object().GetAllInChildren<HeatingSlot>()) {
        const Vector3 offset = station->hintPosition() - nozzle;
        if (!station->isBurning || offset.length() > nearest) continue;
        nearest = offset.length();
        direction = offset;
    }
    particle->object().SetPosition(nozzle);
    particle->object().SetForward(direction);
}

void FireExtinguisher::StopFireExt() {
    particle->Stop();
    // Null if it has never sprayed, as when it is taken and put straight back.
    if (sprayAudio) sprayAudio->Stop(0.2f);
}

void FireExtinguisher::RetreiveOnDestroy() {
    // On its stand it needs no replacement, and after the game or without a stand there is no
    // place for one.
    if (holder.empty() || !gameController || gameController->isGameOver || !stand) return;
    SceneObject& copy = Templates::Find(gameController->FireExtTemplate)->Instantiate(origPos, origRot, *stand);
    copy.name = object().name;
    FireExtinguisher& replacement = *copy.Get<FireExtinguisher>();
    replacement.fireToolIndex = fireToolIndex;
    // The list must point to the copy, which keeps the same index so that it can be replaced
    // again.
    gameController->fireExtinguishers.at(fireToolIndex) = &replacement;
}

}  // namespace game::restaurant
