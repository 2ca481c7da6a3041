/*
 * Runs the space realm's content: the exhaust of the player's ship, the cursor, and a field of
 * asteroids. OnFrame tops the field up one asteroid at a time; ProcessBulletHit damages them, and
 * OnAsteroidBlowUp swaps a large one for smaller pieces. Whole asteroids and pieces share
 * trackAsteroids, which sets the refill and is emptied on teardown. Nothing spawns before the
 * controller is ready, because new asteroids are placed around the main player.
 */
#include "game/world/space/SpaceRoomProcess.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Clock.h"
#include "engine/object/LiveList.h"
#include "engine/object/Register.h"
#include "game/combat/weapons/BulletManager.h"
#include "game/core/LayerHelper.h"
#include "game/data/WorldRoomManager.h"
#include "game/minigames/framework/GameGateway.h"
#include "game/ui/CursorManager.h"
#include "game/world/objects/actions/WorldActionEntrances.h"
#include "game/world/space/ShipControllers.h"
#include "game/world/space/ShipLocomotion.h"
#include "game/world/space/SpaceAsteroidController.h"
#include "game/world/space/SpaceWorldController.h"

namespace game {

REGISTER(SpaceAsteroidConfig)
REGISTER(ParticleFollowShip)
REGISTER(SpaceRoomProcess)

Ref<SceneObject> SpaceAsteroidConfig::GetRandomAsteroid() const { return Random::Of(asteroidPrefabs); }

void ParticleFollowShip::OnLateFrame() {
    if (!m_target) return;
    const SceneObject& ship = m_target->object();
    const ShipLocomotion& motor = *m_target->locomotion;
    // The smoothing values are shares per second, so the step grows with the frame time: 20 *
    // 0.016 s moves 0.32 of the remaining way. The cap at 1 keeps a slow frame, here one over 0.05
    // s, from overshooting the ship.
    object().SetPlace(Lerp(object().position(), ship.position(), std::min(m_positionSmooth * Clock::delta(), 1.f)),
                      Lerp(object().rotation(), ship.rotation(), std::min(m_rotationSmooth * Clock::delta(), 1.f)));
    const bool isOn = motor.moveSpeed > 0.001f;
    // The held sound doubles as the "is playing" mark, so it starts once per flight. Emptying it
    // on stop lets the next start play a new one.
    if (isOn && !engine) engine = Audio::Play("spacefight_spaceship_moving");
    else if (!isOn && engine) std::exchange(engine, nullptr)->Stop(0.4f);
    for (const Ref<ParticleSystem>& exhaust : object().GetAllInChildren<ParticleSystem>()) {
        // With the default range of 0.05 to 0.2, half power gives a stretch of 0.125.
        exhaust->stretch = Lerp(m_particleScaleRange.x, m_particleScaleRange.y, motor.movePower);
        // Called on a change only, so a running exhaust isn't started again each frame.
        if (isOn != exhaust->isPlaying()) isOn ? exhaust->Play() : exhaust->Stop();
    }
}

// ---- The realm

void SpaceRoomProcess::Init(SpaceWorldController& p_controller) {
    worldController = &p_controller;
    Init();
    HideMissingGames();
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_DEFAULT, LayerHelper::LAYER_IGNORE_RAYCAST);  // asteroids pass through the edge
    Physics::IgnoreLayersInScene(LayerHelper::LAYER_PLAYER, LayerHelper::LAYER_PLAYER);           // nobody pushes others into a beacon
    // Hidden until OnWorldReady can give it a ship to follow.
    if (particleFollowShip) particleFollowShip->object().SetActive(false);
    if (customCursor) CursorManager::SetCursor(customCursor);
}

// Hides the beacons of games that do not exist yet.
void SpaceRoomProcess::HideMissingGames() const {
    for (const Ref<WorldActionTriggerGame>& beacon : object().GetAllInChildren<WorldActionTriggerGame>())
        if (!beacon->data.GetGameVO()) beacon->object().SetActive(false);
}

void SpaceRoomProcess::OnWorldReady() {
    // The controller sets its main player before it calls this, so the ship exists here.
    const Ref<SpaceBasePlayerController> player = worldController->mainPlayer();
    player->ship->modelController->SwitchLayer(LayerHelper::LAYER_MAIN_PLAYER);
    if (!particleFollowShip) return;
    particleFollowShip->object().SetActive(true);
    particleFollowShip->SetShip(player->ship);
}

void SpaceRoomProcess::CallDestroy() {
    if (customCursor) CursorManager::ResetCursor();
    // Stopped by name, because ParticleFollowShip itself stops the sound only in a later frame in
    // which the ship stands still.
    Audio::StopAll("spacefight_spaceship_moving");
    BulletManager::RemoveAllBullets();
    for (SpaceAsteroidController& asteroid : LiveList(trackAsteroids)) asteroid.CallDestroy();
    trackAsteroids.clear();
    // Without a controller OnFrame returns at once, so the emptied field isn't filled again.
    worldController = nullptr;
    WorldRoomInfo::CallDestroy();
}

void SpaceRoomProcess::AddPlayer(SpaceBasePlayerController& p_player) {
    // Ships without a weapon are skipped. The callback points at this object, so RemovePlayer has
    // to clear it again.
    if (p_player.weapon) p_player.weapon->EventBulletHit = Call<&SpaceRoomProcess::ProcessBulletHit>(this);
}

void SpaceRoomProcess::RemovePlayer(SpaceBasePlayerController& p_player) {
    if (p_player.weapon) p_player.weapon->EventBulletHit = nullptr;
}

// ---- The asteroids

void SpaceRoomProcess::OnFrame() {
    if (!worldController || !worldController->isReady || !asteroidConfig.isTriggerAsteroid) return;
    // One asteroid a frame spreads the cost of filling the field. Pieces count too: with
    // numAsteroid at 10, a burst into 3 pieces leaves 12 tracked, and new ones come only after the
    // count drops below 10. The signed comparison makes a negative number spawn none.
    if (std::cmp_less(trackAsteroids.size(), asteroidConfig.numAsteroid)) SpawnAsteroid();
}

// Creates an asteroid at a random place around the player. One outside of the realm soon comes back at the other side.
void SpaceRoomProcess::SpawnAsteroid() {
    constexpr float REACH = 1000;  // metres
    SpawnAsteroid(5, 12, worldController->mainPlayer()->object().position() + Random::InSphere() * REACH, true);
}

// Builds both whole asteroids and pieces. The result is returned so that SpawnSmallerAsteroids can
// replace the random movement with an outward one.
SpaceAsteroidController& SpaceRoomProcess::SpawnAsteroid(float p_sizeMin, float p_sizeMax, const Vector3& p_position, bool p_showUp) {
    constexpr float FASTEST = 20, HEALTH_FOR_SIZE = 2;
    SpaceAsteroidController& asteroid = *asteroidConfig.GetRandomAsteroid()->Instantiate(object()).Get<SpaceAsteroidController>();
    // The upper limit is raised by one, so a call with 5 and 12 gives sizes from 5 up to 13, and
    // health from 10 up to 26.
    asteroid.SetSize(Random::Float(p_sizeMin, p_sizeMax + 1));
    asteroid.SetMaxHealth(HEALTH_FOR_SIZE * asteroid.size);
    asteroid.SetPosition(p_position);
    asteroid.SetMovement(Random::InSphere() * FASTEST);
    asteroid.SetWorldBounds(WorldRoomManager::currentRoom->bounds());
    asteroid.SetLockY(true, 0);
    if (p_showUp) asteroid.ShowUp();
    asteroid.EventBlowUp = Call<&SpaceRoomProcess::OnAsteroidBlowUp>(this);
    trackAsteroids.push_back(&asteroid);
    return asteroid;
}

void SpaceRoomProcess::OnAsteroidBlowUp(SpaceAsteroidController& p_asteroid) {
    // Taken off the list first, so the list doesn't keep an asteroid that is destroyed below. The
    // object itself must live until the end, since the explosion, the sound and the pieces read
    // its position or size.
    std::erase(trackAsteroids, Ref<SpaceAsteroidController>(&p_asteroid));
    if (explosion) explosion->Instantiate(p_asteroid.object().position(), {}).SetLocalScale(Vector3::ONE * (p_asteroid.size / 3));
    Audio::Play("space_asteroid_burst", {.position = p_asteroid.object().position()});
    SpawnSmallerAsteroids(p_asteroid);
    p_asteroid.CallDestroy();
}

void SpaceRoomProcess::SpawnSmallerAsteroids(const SpaceAsteroidController& p_asteroid) {
    constexpr float SMALLEST_TO_SPLIT = 5, BURST_SPEED = 30;
    if (p_asteroid.size < SMALLEST_TO_SPLIT) return;
    // Size 12 gives 3.6, rounded down to 3; small ones get 3 from the lower limit. The pieces are
    // then between 2 and 4, below SMALLEST_TO_SPLIT, so they don't split again.
    const float largest = std::floor(std::max(3.f, 0.3f * p_asteroid.size));
    for (int left = Random::Int(2, 5); left > 0; --left) {
        const Vector2 offset = Random::InCircle();
        // The flat offset becomes x and z, so pieces fly apart level. Start and speed use the same
        // direction, which sends each piece away from the centre, faster the longer its offset.
        const Vector3 direction{offset.x, 0, offset.y};
        SpawnAsteroid(2, largest, p_asteroid.object().position() + direction * 0.2f, false).SetMovement(direction * BURST_SPEED);
    }
}

BulletHitResponse SpaceRoomProcess::ProcessBulletHit(Ref<RangeWeaponController>, BulletController& p_bullet, const Vector3&, Collider& p_collider,
                                                     const Collision*) {
    // The collider may sit on a child of the asteroid, hence the search through the parents.
    // Whatever else is struck takes no damage here but still counts as a hit.
    if (const auto asteroid = p_collider.object().GetInParents<SpaceAsteroidController>()) asteroid->GetDamage(p_bullet.move.damage);
    return BulletHitResponse::HIT;
}

}  // namespace game
