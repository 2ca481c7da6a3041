#pragma once

#include "engine/animation/ClipPlayer.h"
#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/templerunner/PathGenerator.h"

namespace game::arcade::templerunner {

// The models of the runner, and the chosen one.
class CharacterManager : public Component {
    EXPOSE(CharacterManager, Component, characters)
public:
    static constexpr const char* KEY = "KOVRA_CURRENT_CHARACTER";
    std::vector<Ref<CarouselItem>> characters;

    int CurrentCharacterIndex() const { return StoredNumber{.key = KEY}.GetIndex(characters.size()); }
    SceneObject& CurrentCharacter() const { return characters.at(static_cast<std::size_t>(CurrentCharacterIndex()))->object(); }
};

// The runner, which runs along the path by itself. One button turns it at corners, and lets it jump anywhere else, once more in the air.
class PlayerController : public Component {
    EXPOSE(PlayerController, Component, path, scoreManager, characterManager, body, anim, pools, freezingParticle, firedParticle, pushParticle,
           maxMovingSpeed, minMovingSpeed, maxJumpForce, minJumpForce, gravity, smoothFixedPosTime)
public:
    Signal<> PlayerDied;

    Ref<PathGenerator> path;
    Ref<ScoreManager> scoreManager;
    Ref<CharacterManager> characterManager;
    Ref<SceneObject> body;  // has five parts, which get the meshes of the chosen character
    Ref<ClipPlayer> anim;
    Ref<ObjectPools> pools;
    Ref<SceneObject> freezingParticle, firedParticle, pushParticle;
    float maxMovingSpeed = 5, minMovingSpeed = 1;  // units per second; the minimum applies in a speed-down trap
    float maxJumpForce = 10, minJumpForce = 2;     // the upward speed of a jump; the minimum applies in a speed-down trap
    float gravity = 14;
    float smoothFixedPosTime = 0.5f;  // seconds until the runner is in the middle of the new leg after a turn

    bool isMoving = false;    // whether the game is running
    bool isFollowed = false;  // whether the camera follows it; before that, it cannot jump
    bool isDead = false;
    Vector3 movingDirection = Vector3::FORWARD;

    static bool IsFire();  // whether the button has just been pressed
    float groundHeight() const { return groundY; }
    const PathPiece* WaitingCorner() const;               // the corner at which the runner can turn now
    const PathPiece* PieceAhead(float p_distance) const;  // null over gaps and in the air
    bool IsGoodToJump() const { return lastItemHit != ItemType::LastGround; }

    void Turn();  // turns at the corner that WaitingCorner returns
    void GameOver(const Vector3& p_velocity = {});
    void PushPlayerAway();  // pushes the runner off the path, which ends the run

    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    void Jump();
    void Move();
    void Stand(const PathPiece& p_ground);
    void Fall();  // into a gap, or off a corner
    void Tumble();
    Routine Squash();
    void SetColor(int p_rgb) const;

    float movingSpeed = 0, jumpForce = 0, verticalVelocity = 0;
    Vector3 lane;         // a point in the middle of the present leg
    float laneSpeed = 0;  // the speed at which it moves to the middle of the leg
    float groundY = 0;    // the height of the ground on which it last stood
    ItemType lastItemHit = ItemType::Ground;
    int jumpCount = 0;
    bool isGrounded = true;
    Vector3 tumbling;       // the velocity of the dead runner
    bool isPushed = false;  // off the path; only then does gravity act on the dead runner
};

}  // namespace game::arcade::templerunner
