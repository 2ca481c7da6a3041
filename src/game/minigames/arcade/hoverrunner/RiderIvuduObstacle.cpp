/*
 * Keeps an obstacle waiting until the player is near, then runs one movement frame by frame.
 * SetupObstacle must come first: it restores the waiting state and draws the distance and duration
 * anew. OnFrame measures the distance and calls Act, which picks a Do method by type; that method
 * sets its values and hands a step method to Start. From then on OnFrame calls this step through
 * the movement pointer, and the steps work from the shared time in passed.
 */
#include "game/minigames/arcade/hoverrunner/RiderIvuduObstacle.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/Audio.h"
#include "engine/maths/Random.h"
#include "engine/object/Register.h"
#include "engine/render/Renderer.h"
#include "game/minigames/arcade/hoverrunner/EaseType.h"
#include "game/minigames/arcade/hoverrunner/RiderIvuduSoundConfig.h"

namespace game::arcade::hoverrunner {

REGISTER(RiderIvuduObstacle)

using Sounds = RiderIvuduSoundConfig;

static constexpr float QUARTER = 90;  // degrees

void RiderIvuduObstacle::SetupObstacle(SceneObject& p_player) {
    player = &p_player;
    const auto& parts = object().children();
    // The places are noted at the first setup only, before any box has sunk, and later setups put
    // the boxes back there. The object must not gain children after that, since boxPlaces is read
    // by their index.
    if (boxPlaces.empty())
        for (const auto& part : parts) boxPlaces.push_back(part->localPosition());
    for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->SetLocalPosition(boxPlaces[i]);
    // A pyramid starts almost flat, and GrowUp raises it to full height.
    object().SetLocalScale(obstacleType == Obstacle_Type::PYRAMID ? Vector3{1, 0.01f, 1} : Vector3::ONE);
    // A zero size means that it hasn't been measured yet. DoRoll needs it to find the edge to
    // tumble over.
    if (const auto renderer = object().GetInChildren<MeshRenderer>(); renderer && size == Vector3()) size = renderer->bounds().size();
    sinking.clear();
    checkingDistance = Random::Float(minCheckingDistance, maxCheckingDistance);
    handlingTime = Random::Float(minObstacleHandlingTime, maxObstacleHandlingTime);
    // Back to waiting: without this, OnFrame would go on with the old movement and never test the
    // distance.
    movement = nullptr;
}

void RiderIvuduObstacle::OnFrame() {
    // Once a movement is set, the distance no longer counts, so the obstacle goes on even if the
    // player moves away.
    if (!movement && player && Distance(player->position(), object().position()) <= checkingDistance) Act();
    if (!movement) return;
    passed += Clock::delta();
    (this->*movement)();
}

void RiderIvuduObstacle::Act() {
    switch (obstacleType) {
        // Sets no movement, so such an obstacle stays in the waiting state.
        case Obstacle_Type::NONE: break;
        case Obstacle_Type::BOXES: return DoHide();
        case Obstacle_Type::ROLLING_ROCK: return DoRoll();
        case Obstacle_Type::LEFT_BARRIER: return DoRotateRight();
        case Obstacle_Type::RIGHT_BARRIER: return DoRotateLeft();
        case Obstacle_Type::PYRAMID: return DoGrow();
        case Obstacle_Type::ROTATING_WALL: return DoRotating();
        case Obstacle_Type::SPINDLE: return DoSpin();
        case Obstacle_Type::HINGE: return DoRotate();
        case Obstacle_Type::BOMB: return Bouncing();
        case Obstacle_Type::ROLLING_BALL: return RollTheBall();
    }
}

void RiderIvuduObstacle::Start(void (RiderIvuduObstacle::*p_movement)()) {
    movement = p_movement;
    passed = 0;
}

// Stops at exactly 1, however late the frame. With a handling time of 1 second, 0.4 seconds give
// 0.4, and 1.3 seconds give 1.
float RiderIvuduObstacle::part() const { return std::min(passed / handlingTime, 1.f); }

// ---- Turning

void RiderIvuduObstacle::Rotating(const Vector3& p_pivot, const Vector3& p_axis, float p_angle) {
    pivot = p_pivot;
    axis = p_axis;
    angle = p_angle;
    // Turn adds up the degrees from here, so it must start at 0 for each turn.
    turned = 0;
    Start(&RiderIvuduObstacle::Turn);
}

void RiderIvuduObstacle::Turn() {
    if (turned == angle) return;
    // OrbitAround is given only the difference from the last frame. For 90 degrees, at a part of
    // 0.4 the goal is 36; if 27 are already done, it turns by 9 more.
    const float goal = angle * part();
    object().OrbitAround(pivot, axis, goal - turned);
    turned = goal;
    // Comparing floats for equality works here, because part() ends at exactly 1 and the goal is
    // then the angle itself. The test at the top stops later frames, so the sound is heard once.
    if (turned != angle) return;
    if (obstacleType == Obstacle_Type::ROLLING_ROCK) Audio::Play(Sounds::ROLLING_BOX);
    if (obstacleType == Obstacle_Type::LEFT_BARRIER) Audio::Play(Sounds::BARRIER_FALL);
}

// The side on which the player is: the sign of their distance along z, at random when it is 0. At the edge of the track it points inwards.
float RiderIvuduObstacle::SideOfPlayer(float p_distance) const {
    // With EDGE at 6, an obstacle at z = 5.8 rounds to 6 and gets -1, wherever the player is.
    const float place = std::round(object().position().z);
    if (std::abs(place) >= EDGE) return place > 0 ? -1.f : 1.f;
    return p_distance != 0 ? std::copysign(1.f, p_distance) : Random::Chance(0.5f) ? 1.f : -1.f;
}

void RiderIvuduObstacle::DoRoll() {
    // The whole difference is rounded, so a player less than half a unit aside counts as straight
    // ahead and the side is drawn at random.
    const float side = SideOfPlayer(std::round(player->position().z - object().position().z));
    // The pivot is the lower edge on the chosen side, taking the position as the middle of the
    // rock. With a size of 2 and side 1, it lies 1 below and 1 along z. The axis changes sign with
    // the side, so that the rock tips over that edge.
    Rotating(object().position() + Vector3{0, -size.y / 2, side * size.z / 2}, Vector3::RIGHT * side, QUARTER);
}

void RiderIvuduObstacle::DoRotateRight() { Rotating(object().position(), -Vector3::RIGHT, QUARTER); }
void RiderIvuduObstacle::DoRotateLeft() { Rotating(object().position(), Vector3::RIGHT, QUARTER); }

void RiderIvuduObstacle::DoRotating() {
    // Only the wall's own place is rounded, so even a small offset decides: a player at 0.2 beside
    // a wall at 0 gives side 1.
    const float side = SideOfPlayer(player->position().z - std::round(object().position().z));
    Rotating(object().position(), Vector3::UP * -side, QUARTER);
}

void RiderIvuduObstacle::DoRotate() {
    Rotating(object().position(), Vector3::FORWARD, QUARTER);
    Audio::Play(Sounds::DOOR_APPEAR);
}

// ---- Other movements

void RiderIvuduObstacle::DoHide() {
    constexpr float SECOND_CHANCE = 0.7f;
    std::vector<SceneObject*> boxes;
    for (const auto& box : object().children()) boxes.push_back(box.get());
    // Shuffles a separate list of pointers, since the order of the children must go on matching
    // boxPlaces.
    Random::Shuffle(boxes);
    // Two boxes in seven cases out of ten, otherwise one, and no more than there are.
    boxes.resize(std::min<std::size_t>(boxes.size(), Random::Chance(SECOND_CHANCE) ? 2 : 1));
    for (SceneObject* box : boxes) RollOut(*box);
    Audio::Play(Sounds::BOX_SINK);
}

void RiderIvuduObstacle::RollOut(SceneObject& p_box) {
    sinking.push_back(&p_box);
    // For a second box this merely sets passed to 0 again within the same frame, so both sink
    // together.
    Start(&RiderIvuduObstacle::Sink);
}

void RiderIvuduObstacle::Sink() {
    constexpr float SPEED = 6, SECONDS = 1;
    // The boxes sink by about 6 units in all, and stay down until the next setup.
    if (passed > SECONDS) return;
    for (const Ref<SceneObject>& box : sinking) box->SetLocalPosition(box->localPosition() - Vector3{0, SPEED * Clock::delta(), 0});
}

void RiderIvuduObstacle::DoGrow() {
    Start(&RiderIvuduObstacle::GrowUp);
    Audio::Play(Sounds::ROCKET_APPEAR);
}

// Goes on being called after the growth has ended, but the height then stays the same, as part()
// stays at 1.
void RiderIvuduObstacle::GrowUp() { object().SetLocalScale({1, EaseType::EaseOutQuart(part()), 1}); }

void RiderIvuduObstacle::DoSpin() {
    Bouncing();
    Audio::Play(Sounds::SATELLITE_SPIN);
}

void RiderIvuduObstacle::Bouncing() {
    direction = Random::Chance(0.5f) ? 1.f : -1.f;
    Start(&RiderIvuduObstacle::Spinning);
}

void RiderIvuduObstacle::Spinning() {
    constexpr float DEGREES_PER_SECOND = 120;
    // The rotation is set from the whole time, not added to: 0.5 seconds give 60 degrees. It has
    // no end and goes on until the next setup.
    object().SetRotation(Quaternion::About(Vector3::UP, direction * DEGREES_PER_SECOND * passed));
}

void RiderIvuduObstacle::RollTheBall() {
    // Away from its own side; from the exact middle, towards positive z.
    direction = object().position().z > 0 ? -1.f : 1.f;
    Start(&RiderIvuduObstacle::Rolling);
    Audio::Play(Sounds::ROLLING_BALL);
}

void RiderIvuduObstacle::Rolling() {
    // Fast enough to cross the whole 12 units in the handling time.
    const float speed = 2 * EDGE / handlingTime;
    Vector3 place = object().position();
    // Multiplying by the direction lets one test serve both ways: rolling towards negative z, the
    // ball stops once z is -6 or less.
    if (place.z * direction >= EDGE) return;
    place.z += direction * speed * Clock::delta();
    // The ball turns by 12 degrees for each unit that it rolls.
    object().SetPlace(place, Quaternion::About(Vector3::RIGHT, speed * 12 * passed * direction));
}

}  // namespace game::arcade::hoverrunner
