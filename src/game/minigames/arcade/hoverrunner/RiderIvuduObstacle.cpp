#include "game/minigames/arcade/hoverrunner/RiderIvuduObstacle.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "game/minigames/arcade/hoverrunner/EaseType.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduSoundConfig.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduObstacle)

using Sounds = RiderIvuduSoundConfig;

void RiderIvuduObstacle::Setup(SceneObject& p_player) {
    player = &p_player;
    const auto& parts = object().children();
    if (boxPlaces.empty())
        for (const auto& part : parts) boxPlaces.push_back(part->localPosition());
    for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->SetLocalPosition(boxPlaces[i]);
    object().SetLocalScale(obstacleType == Obstacle_Type::PYRAMID ? Vector3{1, 0.01f, 1} : Vector3::ONE);
    sinking.clear();
    checkingDistance = Random::Float(30, 40);
    handlingTime = Random::Float(0.8f, 1.1f);
    passed = turned = 0;
    isActing = false;
}

void RiderIvuduObstacle::OnFrame() {
    if (!isActing && player && Distance(player->position(), object().position()) <= checkingDistance) Act();
    if (!isActing) return;
    passed += Clock::delta();
    const float part = std::min(passed / handlingTime, 1.f);
    switch (obstacleType) {
        case Obstacle_Type::BOXES: Sink(); break;
        case Obstacle_Type::PYRAMID: object().SetLocalScale({1, EaseType::EaseOutQuart(part), 1}); break;
        case Obstacle_Type::SPINDLE:
        case Obstacle_Type::BOMB: {
            constexpr float DEGREES_PER_SECOND = 120;
            object().SetRotation(Quaternion::About(Vector3::UP, direction * DEGREES_PER_SECOND * passed));
            break;
        }
        case Obstacle_Type::ROLLING_BALL: Roll(); break;
        default: Turn(part);
    }
}

// ---- What each kind does

// To the left or to the right, wherever the ship is; by chance when it is straight ahead.
float RiderIvuduObstacle::SideOfPlayer() const {
    const float place = std::round(object().position().z), distance = std::round(player->position().z - object().position().z);
    if (std::abs(place) >= EDGE) return place > 0 ? -1.f : 1.f;
    return distance != 0 ? std::copysign(1.f, distance) : Random::Chance(0.5f) ? 1.f : -1.f;
}

void RiderIvuduObstacle::Act() {
    const Vector3 place = object().position();
    isActing = true;
    switch (obstacleType) {
        case Obstacle_Type::BOXES: {
            constexpr float SECOND_CHANCE = 0.7f;
            for (const auto& box : object().children()) sinking.push_back(box.get());
            Random::Shuffle(sinking);
            sinking.resize(Random::Chance(SECOND_CHANCE) ? 2 : 1);
            Audio::Play(Sounds::BOX_SINK);
            break;
        }
        case Obstacle_Type::ROLLING_ROCK:
            direction = SideOfPlayer();
            StartTurn(place + Vector3{0, -height / 2, direction * height / 2}, Vector3::RIGHT * direction);
            break;
        case Obstacle_Type::LEFT_BARRIER: StartTurn(place, -Vector3::RIGHT); break;
        case Obstacle_Type::RIGHT_BARRIER: StartTurn(place, Vector3::RIGHT); break;
        case Obstacle_Type::PYRAMID: Audio::Play(Sounds::ROCKET_APPEAR); break;
        case Obstacle_Type::ROTATING_WALL: StartTurn(place, Vector3::UP * -SideOfPlayer()); break;
        case Obstacle_Type::SPINDLE:
            direction = Random::Chance(0.5f) ? 1.f : -1.f;
            Audio::Play(Sounds::SATELLITE_SPIN);
            break;
        case Obstacle_Type::HINGE:
            StartTurn(place, Vector3::FORWARD);
            Audio::Play(Sounds::DOOR_APPEAR);
            break;
        case Obstacle_Type::ROLLING_BALL:
            direction = place.z > 0 ? -1.f : 1.f;
            Audio::Play(Sounds::ROLLING_BALL);
            break;
        default: break;
    }
}

void RiderIvuduObstacle::StartTurn(const Vector3& p_pivot, const Vector3& p_axis) {
    pivot = p_pivot;
    axis = p_axis;
}

void RiderIvuduObstacle::Turn(float p_part) {
    constexpr float QUARTER = 90;
    if (turned == QUARTER) return;
    const float goal = QUARTER * p_part;
    object().OrbitAround(pivot, axis, goal - turned);
    turned = goal;
    if (turned < QUARTER) return;
    if (obstacleType == Obstacle_Type::ROLLING_ROCK) Audio::Play(Sounds::ROLLING_BOX);
    if (obstacleType == Obstacle_Type::LEFT_BARRIER || obstacleType == Obstacle_Type::RIGHT_BARRIER) Audio::Play(Sounds::BARRIER_FALL);
}

void RiderIvuduObstacle::Sink() const {
    constexpr float SPEED = 6, SECONDS = 1;
    if (passed > SECONDS) return;
    for (const Ref<SceneObject>& box : sinking) box->SetLocalPosition(box->localPosition() - Vector3{0, SPEED * Clock::delta(), 0});
}

void RiderIvuduObstacle::Roll() {
    const float speed = 2 * EDGE / handlingTime;
    Vector3 place = object().position();
    if (place.z * direction >= EDGE) return;
    place.z += direction * speed * Clock::delta();
    object().SetPlace(place, Quaternion::About(Vector3::RIGHT, speed * 12 * passed * direction));
}

}  // namespace game::arcade::hoverrunner
