/*
 * Takes a pickup from its hidden start to its destruction and works out when each location should
 * ask for a new one. A pickup becomes active through one of the ShowUp overloads, and Collect
 * hides its visible part and destroys it after a delay. The handler holds a timer for each
 * location, at the same index, and checks them every frame between Ready and the end of the game.
 * A request ends in a virtual overload with an empty body; an override that creates a pickup must
 * store it in the holder, or the location keeps asking.
 */
#include "game/minigames/restaurant/RestaurantItemSpawner.h"

#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/ParticleSystem.h"
#include "game/minigames/restaurant/RestaurantGameController.h"

namespace game::restaurant {

REGISTER(RestaurantItemPickupController)
REGISTER(RestaurantItemsHandler)
REGISTER(RestaurantLevelController)

void RestaurantItemPickupController::Init() {
    // OnCreate calls this too, so a pickup that was set up and shown earlier is not hidden again.
    if (std::exchange(isInit, true)) return;
    if (!collider) collider = object().Get<Collider>();
    Reset();
}

void RestaurantItemPickupController::Reset() {
    CancelCalls();
    isCollected = false;
    for (const Ref<SceneObject>& part : {main, showVFX, Ref<SceneObject>(&object())})
        if (part) part->SetActive(false);
}

void RestaurantItemPickupController::ShowUp() {
    if (isCollected) return;
    object().SetActive(true);
    main->SetActive(true);
}

void RestaurantItemPickupController::ShowUp(const Vector3& p_position) {
    ShowUp();
    object().SetPosition(p_position);
}

void RestaurantItemPickupController::ShowUp(const Ref<SceneObject>& p_place) {
    if (p_place) ShowUp(p_place->position());
    else ShowUp();
}

void RestaurantItemPickupController::Collect() {
    isCollected = true;
    main->SetActive(false);
    // The length of the effect is the delay, so the object is not destroyed while its effect still
    // plays.
    RemoveThis(ActiveCollectEffect());
}

float RestaurantItemPickupController::ActiveCollectEffect() {
    // Without an effect the object goes after one second. An effect needs a ParticleSystem on it
    // or below it, whose duration is used.
    if (!collectVFX) return 1;
    collectVFX->SetActive(true);
    return collectVFX->GetInChildren<ParticleSystem>()->duration;
}

void RestaurantItemPickupController::RemoveThis(float p_delay) { CallLater(p_delay, Call<&RestaurantItemPickupController::CallDestroy>(this)); }

void RestaurantItemPickupController::SetTag(const std::string& p_tag) {
    object().tag = p_tag;
    for (const Ref<Collider>& below : object().GetAllInChildren<Collider>()) below->object().tag = p_tag;
}

// ---- The spawner

double RestaurantItemsHandler::FindNextTime() const { return Clock::time() + Random::Float(spawnTimeMin, spawnTimeMax); }

void RestaurantItemsHandler::OnCreate() {
    for (std::size_t i = 0; i < locations.size(); ++i) allItems.push_back({.timerNextSpawn = FindNextTime()});
}

void RestaurantItemsHandler::OnFrame() {
    if (!isReady || gameController->isGameOver) return;
    for (std::size_t i = 0; i < allItems.size(); ++i) {
        // The timer of an occupied location stands still. If it was due at 20 s and the pickup
        // goes at 40 s, the next frame asks for another at once.
        if (allItems[i].item || Clock::time() < allItems[i].timerNextSpawn) continue;
        // Set before the request, so that a request without a result is repeated after a new
        // random wait and not in the next frame.
        allItems[i].timerNextSpawn = FindNextTime();
        RequestSpawnItem(static_cast<int>(i));
    }
}

void RestaurantItemsHandler::SpawnInitItems() {
    constexpr float PROBABILITY = 0.3f;
    for (std::size_t i = 0; i < allItems.size(); ++i)
        if (Random::Float(0, 1) < PROBABILITY) RequestSpawnItem(static_cast<int>(i));
}

void RestaurantItemsHandler::RequestSpawnItem(int p_location) {
    RequestSpawnItem(p_location, Random::Int(0, static_cast<int>(itemTemplates.size())));
}

}  // namespace game::restaurant
