#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "game/character/PlayerBaseController.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerProgress.h"

namespace game::waterslide {

// The tags of a track's colliders.
struct TrackTag {
    static constexpr const char* SLIDE = "Pickup";           // a racer who comes down on it rides on
    static constexpr const char* FINISH = "Finish";          // the finish line
    static constexpr const char* POOL = "Bullet";            // the air over the pool
    static constexpr const char* BLOCK = "BLOCK";            // water, or solid ground
    static constexpr const char* LANDING_ZONE = "SaveZone";  // behind the finish line of a sled run
};

// Plays the state machine WaterPark.
class WaterParkCharacterController : public CharacterBaseController {
    EXPOSE(WaterParkCharacterController, CharacterBaseController)
public:
    void FlyAnim(bool p_isFlying) { Set("isFlying", p_isFlying); }
    void SwimAnim() { Set("Swim", true); }
    void DiveAnim() { Set("Dive", true); }
    void GameoverAnim() { Set("Gameover", true); }

private:
    void Set(NameHash p_parameter, bool p_value);
};

// Shows the name and the place in the race over a racer's head.
class WaterParkUIHandler : public CharacterUIHandler {
    EXPOSE(WaterParkUIHandler, CharacterUIHandler, rankingTxt)
public:
    Ref<Label> rankingTxt;

    void SetPlayerRank(int p_rank);
    void ShowRank() { rankingTxt->object().SetActive(true); }
    void HideRank() { rankingTxt->object().SetActive(false); }
};

// A racer, local or remote: the state that the race needs, and the visual effects.
class WaterParkPlayerBaseController : public PlayerBaseController {
    EXPOSE(WaterParkPlayerBaseController, PlayerBaseController, bubbleParticles, boostParticles, landSuccess, landFail)
public:
    Ref<WaterParkSplineFollower> marker;
    bool hasFinished = false;  // whether the racer is at the goal, or out of the race
    bool isIdle = false;
    Vector3 lastPosition;  // at the last test of CheckPosition
    double idleTime = 0;   // the game time from which on the racer is idle

    Ref<ParticleSystem> bubbleParticles, boostParticles;  // the trail, and that of a boost
    Ref<ParticleSystem> landSuccess, landFail;            // a splash, and a crash
    bool onBoost = false;

    Ref<WaterParkUIHandler> rankUIHandler() const { return uiHandler.As<WaterParkUIHandler>(); }
    WaterParkCharacterController& animator() const { return dynamic_cast<WaterParkCharacterController&>(*character); }

    virtual void Init() {}
    void CheckPosition();  // marks a racer in the race as idle who has hardly moved for a while

    // ---- Obstacles
    virtual void BoostSpeed();
    virtual void ReduceSpeed() {}
    virtual void LaunchUp() { StopTrailEffects(); }

    virtual void StopBoost() { onBoost = false; }
    void StopTrailEffects() { ShowTrail(Trail::NONE); }

    void OnTriggerBegin(Collider& p_other) override { TouchTrigger(p_other); }

protected:
    static constexpr float BOOST_SECONDS = 5;

    virtual void TouchTrigger(Collider& /*p_other*/) {}
    void FollowSyncTransform(bool p_follow) override;
    bool IsOverSlide() const;
    void ShowTrailFor(float p_roll);  // a racer who has rolled far leaves no trail of water
    void Splash();                    // the effect does not follow the racer

    double boostEnd = 0;  // in game time

private:
    enum class Trail { NONE, WATER, BOOST };
    void ShowTrail(Trail p_trail);

    Trail trail = Trail::NONE;
};

}  // namespace game::waterslide
