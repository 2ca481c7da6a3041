#pragma once

#include <string>
#include <vector>

#include "engine/physics/RigidBody.h"
#include "engine/ui/Sprite.h"
#include "game/minigames/arcade/common/PausePanelControl.h"

namespace game::arcade::dizavurod {

// Shows a copy of an effect, if there is one, where something is.
void ShowEffect(const Ref<SceneObject>& p_effect, const SceneObject& p_place);

// The pause of robot rush. Whoever holds its button for five seconds repairs the robot.
class PausePanelControl : public arcade::PausePanelControl {
    EXPOSE(PausePanelControl, arcade::PausePanelControl, OnPausePress, OnPauseRelease)
public:
    void OnPausePress() { isPress = true; }
    void OnPauseRelease();

    void OnFrame() override;

private:
    bool isPress = false;
    float pressCount = 0;  // seconds
};

// A row of icons, of which the first ones are lit: lives, stars.
class IconRow : public Component {
    EXPOSE(IconRow, Component, icon)
public:
    Ref<Sprite> icon;  // the first one, of which the others are copies

    void Show(int p_lit, int p_all);
};

// Faces an object, or something that has a tag, when it appears or all the time.
class ZODLookAt : public Component {
    EXPOSE(ZODLookAt, Component, lookAtObject, lookAtTag, lookAtPosition, alwaysLookAtTarget, lookAwayFromTarget)
public:
    Ref<SceneObject> lookAtObject;
    std::string lookAtTag = "MainCamera";  // without such an object
    Vector3 lookAtPosition;                // as long as nothing has the tag
    bool alwaysLookAtTarget = false;
    bool lookAwayFromTarget = false;

    void OnCreate() override { Look(); }
    void OnFrame() override;

private:
    void Look();
};

// Ends its object after some time, of which the last part is that of its closing clip.
class ZODRemoveAfterTime : public Component {
    EXPOSE(ZODRemoveAfterTime, Component, removeAfterTime, removeAnimation, removeEffect)
public:
    float removeAfterTime = 10;   // seconds
    std::string removeAnimation;  // optional
    Ref<SceneObject> removeEffect;

    void OnStart() override;

private:
    void Remove();
};

// Throws the pieces of something apart.
class ZODExplodeGibs : public Component {
    EXPOSE(ZODExplodeGibs, Component, gibObjects, explosionCenter, explosionPower)
public:
    std::vector<Ref<RigidBody>> gibObjects;
    Vector3 explosionCenter;  // from its object
    float explosionPower = 10;

    void OnStart() override;
};

// Lets return and the gamepad press the most important button of a screen, unless something lies over it.
class ZODSelectButton : public Component {
    EXPOSE(ZODSelectButton, Component, selectedButton)
public:
    static constexpr int ORDER = -1;  // before whatever lies over it closes

    Ref<SceneObject> selectedButton;

    void OnFrame() override;
};

// Plays a piece of music that goes on from scene to scene.
class ZODGlobalMusic : public Component {
    EXPOSE(ZODGlobalMusic, Component, music)
public:
    std::string music;

    void OnStart() override;
};

}  // namespace game::arcade::dizavurod
