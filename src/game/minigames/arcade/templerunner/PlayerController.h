#pragma once

#include "engine/animation/ClipPlayer.h"
#include "game/minigames/arcade/common/Carousel.h"
#include "game/minigames/arcade/templerunner/PathGenerator.h"

namespace game::arcade::templerunner {

// The looks that the runner can have, and the chosen one.
class CharacterManager : public Component {
    EXPOSE(CharacterManager, Component, characters)
public:
    static constexpr const char* KEY = "KOVRA_CURRENT_CHARACTER";
    std::vector<Ref<CarouselItem>> characters;

    int CurrentCharacterIndex() const { return StoredNumber{.key = KEY}.GetIndex(characters.size()); }
    SceneObject& CurrentCharacter() const { return characters.at(static_cast<std::size_t>(CurrentCharacterIndex()))->object(); }
};

// The runner. It runs by itself along the path. One button turns it at corners and makes it jump anywhere else, once more in the air.
class PlayerController : public Component {
    EXPOSE(PlayerController, Component, path, scoreManager, characterManager, body, anim, pools, freezingParticle, firedParticle, pushParticle,
           maxMovingSpeed, minMovingSpeed, maxJumpForce, minJumpForce, gravity, smoothFixedPosTime)
public:
    Signal<> PlayerDied;

    Ref<PathGenerator> path;
    Ref<ScoreManager> scoreManager;
    Ref<CharacterManager> characterManager;
    Ref<SceneObject> body;  // of five parts, which take the meshes of the chosen character
    Ref<ClipPlayer> anim;
    Ref<ObjectPools> pools;
    Ref<SceneObject> freezingParticle, firedParticle, pushParticle;
    float maxMovingSpeed = 5, minMovingSpeed = 1;  // units a second; the minimum applies in a speed-down trap
    float maxJumpForce = 10, minJumpForce = 2;     // upwards, likewise
    float gravity = 14;
    float smoothFixedPosTime = 0.5f;  // seconds to the middle of the new leg after a turn

    bool isMoving = false;    // the game is on
    bool isFollowed = false;  // by the camera; until then it cannot jump
    bool isDead = false;
    Vector3 movingDirection = Vector3::FORWARD;

    static bool IsFire();  // the button has just been pressed
    float groundHeight() const { return groundY; }
    const PathPiece* WaitingCorner() const;               // where it could turn now
    const PathPiece* PieceAhead(float p_distance) const;  // none over gaps and in the air
    bool IsGoodToJump() const { return lastItemHit != ItemType::LastGround; }

    void Turn();  // at the corner that waits
    void GameOver(const Vector3& p_velocity = {});
    void PushPlayerAway();  // with the effect; it is lost

    void OnStart() override;
    void OnFrame() override;
    void OnContactBegin(SceneObject& p_other) override;

private:
    void Jump();
    void Move();
    void Stand(const PathPiece& p_ground);
    void Tumble();
    Routine Squash();
    void SetColor(int p_rgb) const;

    float movingSpeed = 0, jumpForce = 0, verticalVelocity = 0;
    Vector3 lane;         // a point in the middle of the present leg
    float laneSpeed = 0;  // at which it moves to that line
    float groundY = 0;    // of what it has stood on last
    ItemType lastItemHit = ItemType::Ground;
    int jumpCount = 0;
    bool isGrounded = true;
    Vector3 tumbling;  // its velocity once it is dead
};

}  // namespace game::arcade::templerunner
