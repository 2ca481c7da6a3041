#pragma once

#include <map>

#include "engine/animation/NameHash.h"
#include "engine/animation/Skeleton.h"
#include "engine/animation/StateMachine.h"
#include "engine/object/Component.h"

namespace engine {

class Animator;
class LayerPlayer;

// What an animator plays on one layer.
struct StateInfo {
    NameHash name{0};
    float played = 0;   // how often its clip has been played through
    float seconds = 0;  // since the state was entered

    bool IsName(NameHash p_name) const { return name == p_name; }
};

// A script attached to an animator state, which names its class and fields in "behaviours". Each animator has its own instance, which keeps its
// fields between visits of the state.
class StateBehaviour : public Record {
    EXPOSE(StateBehaviour, Record)
public:
    virtual void OnStateEnter(Animator&, const StateInfo&, int /*p_layer*/) {}
    virtual void OnStateUpdate(Animator&, const StateInfo&, int /*p_layer*/) {}  // in each frame between OnStateEnter and OnStateExit
    virtual void OnStateExit(Animator&, const StateInfo&, int /*p_layer*/) {}
    virtual void OnStateMove(Animator&, const StateInfo&, int /*p_layer*/) {}  // after OnStateUpdate, before the bones are placed
    virtual void OnStateIK(Animator&, const StateInfo&, int /*p_layer*/) {}    // after the bones have been placed, to correct them
};

// The human bones that code asks for. All other objects of a rig are found by name.
enum class HumanBone {
    HIPS,
    SPINE,
    CHEST,
    NECK,
    HEAD,
    LEFT_SHOULDER,
    LEFT_ARM,
    LEFT_FOREARM,
    LEFT_HAND,
    LEFT_THIGH,
    LEFT_SHIN,
    LEFT_FOOT,
    RIGHT_SHOULDER,
    RIGHT_ARM,
    RIGHT_FOREARM,
    RIGHT_HAND,
    RIGHT_THIGH,
    RIGHT_SHIN,
    RIGHT_FOOT,
};

// Animates the objects below its own from a state machine (docs/animation.md). The game sets parameters; unknown names are ignored, so that the
// same code serves many kinds of creatures.
class Animator final : public Component {
    EXPOSE(Animator, Component, controller, speed, parameters)
public:
    Watched<Shared<StateMachine>> controller{this};  // may change at any time; parameters of the same names keep their values
    float speed = 1;
    std::map<std::string, float, std::less<>> parameters;  // initial values that override those of the controller

    Animator();
    ~Animator() override;

    void SetFloat(NameHash p_parameter, float p_value);
    void SetInt(NameHash p_parameter, int p_value) { SetFloat(p_parameter, static_cast<float>(p_value)); }
    void SetBool(NameHash p_parameter, bool p_value) { SetFloat(p_parameter, p_value ? 1.f : 0.f); }
    void SetTrigger(NameHash p_parameter) { SetFloat(p_parameter, 1); }
    float GetFloat(NameHash p_parameter) const;  // 0 for an unknown one
    int GetInt(NameHash p_parameter) const { return static_cast<int>(Round(GetFloat(p_parameter))); }
    bool GetBool(NameHash p_parameter) const { return GetFloat(p_parameter) != 0; }

    // Switches to a state without a transition, starting at that fraction of its clip. Without a layer, the first one that has the state is used.
    void Play(NameHash p_state, int p_layer = -1, float p_from = 0);
    StateInfo GetState(int p_layer = 0) const;

    int layerCount() const;
    float GetLayerWeight(int p_layer) const;
    void SetLayerWeight(int p_layer, float p_weight);

    // Resets parameters and states, and binds the bones again. Call it after changing the model below this object.
    void Rebind();

    Ref<SceneObject> GetBone(HumanBone p_bone) const;

    void OnCreate() override;
    void OnAnimation() override;
    void OnChange() override;

private:
    friend class LayerPlayer;
    void Start(bool p_keepsStates);
    void FollowParameters(float p_seconds);
    void MeasurePace(float p_seconds);

    Shared<StateMachine> machine;  // the one that is bound
    Skeleton skeleton;
    std::vector<float> values, softValues;                      // of the machine's parameters; blends use the smoothed ones
    std::vector<std::unique_ptr<LayerPlayer>> layers, retired;  // retired players are kept until the next frame, since they may be running
    Vector3 lastPosition;
    float pace = 0;  // metres per second over the ground, as measured
    bool hasPlace = false, isCreated = false;
};

}  // namespace engine
