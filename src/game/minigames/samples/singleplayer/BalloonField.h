#pragma once

#include <vector>

#include "engine/ui/Action.h"
#include "game/character/input/InputController.h"

namespace game::sample_singleplayer {

// Lets balloons rise while it is enabled, smaller and faster with each one that the player pops.
class BalloonField : public Component {
    EXPOSE(BalloonField, Component, input, balloonTemplates, popEffect, width, height, interval, speed, popped)
public:
    Ref<InputController> input;
    std::vector<Ref<SceneObject>> balloonTemplates;
    Ref<SceneObject> popEffect;
    float width = 12, height = 10;  // metres
    float interval = 1;             // seconds between two balloons
    float speed = 2;                // of the first one, in metres a second
    Action popped;

    int escapedCount = 0;

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    struct Balloon {
        Ref<SceneObject> object;
        float speed, swayPhase;
    };

    void Release();
    void Rise(const Balloon& p_balloon);
    void Pop(SceneObject& p_balloon);

    std::vector<Balloon> balloons;
    int poppedCount = 0;
};

}  // namespace game::sample_singleplayer
