#pragma once

#include "engine/render/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "game/character/PlayerBaseController.h"
#include "game/minigames/goalmatch/waterslide/WaterParkPlayerProgress.h"

namespace game::waterslide {

// What the colliders of a track are tagged with.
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

// Over a racer's head: the name, and the place in the race.
class WaterParkUIHandler : public CharacterUIHandler {
    EXPOSE(WaterParkUIHandler, CharacterUIHandler, rankingTxt)
public:
    Ref<Label> rankingTxt;

    void SetPlayerRank(int p_rank);
    void ShowRank() { rankingTxt->object().SetActive(true); }
    void HideRank() { rankingTxt->object().SetActive(false); }
};

// A racer, here or elsewhere: what the race has to know of them, and what they leave behind.
class WaterParkPlayerBaseController : public PlayerBaseController {
    EXPOSE(WaterParkPlayerBaseController, PlayerBaseController, bubbleParticles, boostParticles, landSuccess, landFail)
public:
    Ref<WaterParkSplineFollower> marker;
    bool hasFinished = false;  // at the goal, or out of the race
    bool isIdle = false;
    Vector3 lastPosition;  // at the last test

    Ref<ParticleSystem> bubbleParticles, boostParticles;  // the trail, and that of a boost
    Ref<ParticleSystem> landSuccess, landFail;            // a splash, and a crash
    bool onBoost = false;

    Ref<WaterParkUIHandler> rankUIHandler() const { return uiHandler.As<WaterParkUIHandler>(); }
    WaterParkCharacterController& animator() const { return dynamic_cast<WaterParkCharacterController&>(*character); }

    virtual void Init() {}
    void CheckPosition();  // who has hardly moved since the last test, and is still in the race, is idle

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
    void ShowTrailFor(float p_roll);  // a steep racer leaves no water behind
    void Splash();                    // stays where it is

    double boostEnd = 0;  // in game time

private:
    enum class Trail { NONE, WATER, BOOST };
    void ShowTrail(Trail p_trail);

    Trail trail = Trail::NONE;
};

}  // namespace game::waterslide
